#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/Records.h"
#include "features/formation/DragItem.h"

// A free character in the list of the line-up.
class PreFightItem : public DragItem {
 public:
  FIELD(Sprite, sprite_frame);
  FIELD(Sprite, sprite_bg);
  FIELD(Sprite, sprite_star);  // her element
  FIELD(Sprite, sprite_class);
  FIELD(Label, label_level);
  FIELD(Label, label_name);
  OPTIONAL(UITexture, texture_icon);

  int RoleId = 0;
  int sigleNum = 0;  // her index among the characters

  void Init(const PlayerRole& role, int index);
  HANDLER(OnClickCurRole);

 protected:
  int Model() const override { return RoleId; }
  bool MayStart() override;
  bool FarEnough(const Pointer& pointer) const override;
  void Dropped(int place) override;
  void NotPulled() override;
};
