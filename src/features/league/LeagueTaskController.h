#pragma once
#include "ui/BaseController.h"

// The league's tasks, and the way to where each is done.
struct LeagueTaskController : EasyBaseController<class LeagueTaskView> {
  // Whom the window of league mates has chosen: the battle begins when this screen shows again.
  int64_t pvpFriendId = 0;
  bool isPvp = false;
  void DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) override;
};
