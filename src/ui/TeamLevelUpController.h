#pragma once
#include "ui/EasySmallController.h"

struct Player;
class TeamLevelUpView;

// The pop-up of a new player level: what it was and is, the energy that came with it, and what opens now or soon.
class TeamLevelUpController : public EasySmallController<TeamLevelUpView> {
 public:
  // `player` becomes the player's state. The callback comes once the pop-up stands, not when it has closed.
  void Show(const Rec<Player>& old, const Rec<Player>& player, Callback<> callBack = {});
};
