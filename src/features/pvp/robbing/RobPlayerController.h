#pragma once
#include "net/List.h"
#include "ui/BaseController.h"

struct PvpFightInfo;

// The players from whom a fragment can be robbed; the robbery starts here.
struct RobPlayerController : EasyBaseController<class RobPlayerView> {
  List<PvpFightInfo> playerList;
  bool isOpen = true;  // robbing is open for the player
  int goodsId = 0;
  int index = 0, type = 0;  // where the compound screen below stands

  void DoinitBack(Rec<BaseModel> back) override;
};
