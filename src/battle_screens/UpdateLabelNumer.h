#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

// What a victory brings, as it grows: an amount that counts up, or a character's experience that fills her bar and wraps
// with every level.
class UpdateLabelNumer : public Component {
 public:
  OPTIONAL(Label, label_num);
  OPTIONAL(Sprite, sprite_icon);
  VALUE(bool, isStart_Exp, false);
  float nTotalCnt_Exp = 0, nCurCnt_Exp = 0;
  bool isFinish_Exp = false;

  OPTIONAL(ProgressBar, process_bar);
  float nCurValue_Proc = 0, nLastValue_Proc = 0;  // parts of a level
  int level_Proc = 0;                             // levels still to run through
  bool isStart_Proc = false;

  // A character's head
  OPTIONAL(UITexture, headIco);
  OPTIONAL(Sprite, star);
  OPTIONAL(Sprite, teyp);
  OPTIONAL(Sprite, frame);
  OPTIONAL(Sprite, bg);

  void Update() override;

 private:
  void Count();
  void Fill();
};
