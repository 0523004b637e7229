#include "entities/DollHouse.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFriendInfo.h"
#include "entities/PlayerRoleGarment.h"
#include "features/house/DollHouseView.h"
#include "features/house/MainDollHouseController.h"
#include "features/house/MainDollHouseView.h"
#include "program/Pictures.h"
#include "requests/ReqDollHouse.h"
#include "state/Hooks.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"

// The doll houses: at home, on a visit, and being furnished.
namespace {
void GoHome() { Hooks::VisitDollHouse(UserInstance::instance->playerExtra->dollHouseList, {}, nullptr, true); }
void Visit(int64_t playerId) {
  ReqDollHouse().QueryOthersHouses(
      [playerId](const List<DollHouse>& rooms, const List<PlayerRoleGarment>& garments) {
        auto friend_ = New<PlayerFriendInfo>();
        friend_->playerId = playerId, friend_->name = "星河酱";
        Hooks::VisitDollHouse(rooms, garments, friend_, false);
      },
      playerId);
}

// Does something in the decorate mode, once that is open.
Routine InDecorateMode(void (*show)(DollHouseView&)) {
  GoHome();
  co_await Until([] { return MainDollHouseView::OnTop(); });
  co_await Seconds(1.5);
  MainDollHouseView::Instance()->OnClicEiditButton();
  co_await Until([] { return static_cast<bool>(DollHouseView::Instance()); });
  co_await Seconds(1);
  show(*DollHouseView::Instance());
}
void Decorate(void (*show)(DollHouseView&)) { PersistInstance::Instance().StartRoutine(InDecorateMode(show)); }

PICTURE(home, "level60", 7) { GoHome(); }
PICTURE(visithouse, "level60", 7) { Visit(19); }
PICTURE(visithouse2, "level60", 7) { Visit(5); }
PICTURE(house_largest, "league", 7) { GoHome(); }
PICTURE(decorate_kinds, "level60", 9) {
  Decorate([](DollHouseView&) {});
}
PICTURE(decorate, "level60", 9) {
  Decorate([](DollHouseView& view) {
    view.InitSmallTypeByKey("sofa");
    view.PutIntoHouse(11031);
  });
}
PICTURE(decorate_covering, "league", 9) {
  Decorate([](DollHouseView& view) {
    view.PutIntoHouse(9101);
    view.UpdateWallOrFloorTexture(2);
  });
}
}  // namespace
