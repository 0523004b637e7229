#pragma once
#include "ui/BaseController.h"

// The guardian that all members of the league raise together.
struct LeagueMonsterShowController : EasyBaseController<class LeagueMonsterShowView> {
  bool isFromMagicalBtn = false;  // opens on the magical powers
  Callback<> refreshCallBack;     // after the player has gone back from here
  Rec<BaseController> leagueTerritoryController;
};
