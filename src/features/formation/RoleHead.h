#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

struct PlayerRole;

// One of the player's characters in a list from which teams are put together, 109 by 115 with her name:
//   <include template="UIPrefab/PreFight/Head" field="head"/>             head->Show(*role);
class RoleHead : public Component {
 public:
  FIELD(Sprite, sprite_frame);
  FIELD(Sprite, sprite_bg);
  FIELD(Sprite, sprite_star);  // her element
  FIELD(Sprite, sprite_class);
  FIELD(Label, label_level);
  FIELD(Label, label_name);
  FIELD(UITexture, texture_icon);

  void Show(const PlayerRole& role);
};
