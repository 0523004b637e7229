#pragma once
#include "net/List.h"
#include "ui/UIManager.h"

struct DollHouse;
class DollHouseInfo;
struct PlayerFriendInfo;
struct PlayerRoleGarment;

// The doll house as one looks at it: the player's own, or the one of a friend whom he visits. It runs in the house's scene;
// Hooks::VisitDollHouse leads there.
struct MainDollHouseController : EasyBaseController<class MainDollHouseView> {
  bool isMyself = true;
  int64_t playerId = 0;                       // whose house it is
  List<DollHouse> dollhouseList;              // of the one who is visited; the own rooms are the player's state
  List<PlayerRoleGarment> playerRoleGarment;  // what his characters wear
  Rec<PlayerFriendInfo> friend_;
  bool isIntoSuit = false;  // goes on to the charm of the furniture
  Ref<DollHouseInfo> dollHouseInfo;
  glm::vec3 targerPos{0};  // what the camera looks at, unless it was moved

  bool CheckModuleEnable() override;  // opened in another scene, it leads to the own house
};
