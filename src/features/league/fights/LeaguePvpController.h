#pragma once
#include "engine/Callback.h"
#include "ui/BaseController.h"

// Which member of the league the player spars with. The screen of the tasks, which opens it, begins the fight.
struct LeaguePvpController : EasyBaseController<class LeaguePvpView> {
  int64_t leagueId = 0;
  Rec<struct LeagueTaskController> leagueTaskController;  // gets the choice
};
