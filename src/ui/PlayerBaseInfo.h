#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

struct OtherPlayer;
struct Player;

// The small card of a player: name, level, power, title, VIP level and head.
//   <include template="UIPrefab/Common/PlayerBaseInfo" field="card" at="-300,80"/>
class PlayerBaseInfo : public Component {
 public:
  OPTIONAL(Label, nameLabel);
  OPTIONAL(Label, levelLabel);
  OPTIONAL(Label, fightingLabel);
  OPTIONAL(UITexture, titleSprite);  // the title that the charm level earns
  OPTIONAL(Sprite, vipLevelSprite);
  OPTIONAL(UITexture, headIconlSprite);

  void init(const Rec<OtherPlayer>& otherPlayer);
  void initMyInfo();

 private:
  template <class Player>
  void Show(const Player& player, int fighting);
};
