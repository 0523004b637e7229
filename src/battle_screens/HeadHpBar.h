#pragma once
#include "battle/Charactor.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

// One of the two large bars on top of a battle: it follows one unit of its side, and blinks when that one is in danger. For
// a boss, arrows tell what has been raised and lowered.
class HeadHpBar : public Component {
 public:
  FIELD(ProgressBar, hpBar);  // carries the blinking
  FIELD(Label, label_name);
  FIELD(UITexture, headIco);
  FIELD(Label, hplabel);
  FIELD(Grid, grid);
  FIELD(Sprite, state);

  void ChangeChara(Charactor& unit);
  void Shake();

 private:
  void Release();
  void ChangeHpBar();
  void AddState(const Rec<RoleBuffEffectSnap>& buff);
  void RemoveState(int effectType);
  Ref<Charactor> chara_;
};
