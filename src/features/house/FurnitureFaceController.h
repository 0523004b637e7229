#pragma once
#include "entities/DollHouse.h"
#include "entities/DollHouseItem.h"
#include "entities/PlayerFriendInfo.h"
#include "ui/BaseController.h"

// The charm of all the furniture and suits that somebody owns, and what of them stands in the house.
struct FurnitureFaceController : EasyBaseController<class FurnitureFaceView> {
  int64_t playerId = 0;
  List<DollHouse> dollhouseList;  // the rooms
  List<DollHouseItem> houseList;  // the furniture
  Rec<PlayerFriendInfo> friend_;  // whose it is; none at home
  int selectType = 0;             // 1: opens on the suits
};
