/*
 * Enters a doll house and brings up one of its screens. Entering takes time, so coroutines wait
 * for the view to be on top, pause a little longer, and then call the function a picture handed
 * them. Decorate and Over start these coroutines for the decorate mode and for windows at home.
 * Press can follow with a handler on whatever has opened since.
 */
#include "entities/DollHouse.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFriendInfo.h"
#include "entities/PlayerRoleGarment.h"
#include "features/house/DollHouseView.h"
#include "features/house/Furniture.h"
#include "features/house/MainDollHouseController.h"
#include "features/house/MainDollHouseView.h"
#include "features/house/SweepLogController.h"
#include "features/house/SweepManager.h"
#include "features/house/UpgradeFurnitureController.h"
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
        // The host is made up here, so both visits show the same name whatever the player id. The
        // house opens only when the answer arrives.
        auto friend_ = New<PlayerFriendInfo>();
        friend_->playerId = playerId, friend_->name = "星河酱";
        Hooks::VisitDollHouse(rooms, garments, friend_, false);
      },
      playerId);
}

// Does something in the decorate mode, once that is open.
Routine InDecorateMode(void (*show)(DollHouseView&)) {
  GoHome();
  // Waits for the state itself, since the time it takes to enter is not fixed. The pause after it
  // lets the view settle before its button is pressed.
  co_await Until([] { return MainDollHouseView::OnTop(); });
  co_await Seconds(1.5);
  MainDollHouseView::Instance()->OnClicEiditButton();
  // The decorate view is made after the press above, so it needs a wait of its own before it can
  // be dereferenced.
  co_await Until([] { return static_cast<bool>(DollHouseView::Instance()); });
  co_await Seconds(1);
  show(*DollHouseView::Instance());
}
// Takes a plain function pointer, so only lambdas without captures fit. Nothing they refer to can
// be gone by the time the waits are over.
void Decorate(void (*show)(DollHouseView&)) { PersistInstance::Instance().StartRoutine(InDecorateMode(show)); }

// At home, with something open over it.
Routine AtHome(void (*show)(MainDollHouseView&)) {
  GoHome();
  co_await Until([] { return MainDollHouseView::OnTop(); });
  co_await Seconds(2);
  show(*MainDollHouseView::Instance());
}
void Over(void (*show)(MainDollHouseView&)) { PersistInstance::Instance().StartRoutine(AtHome(show)); }

// Presses something on what has opened, a moment later.
Routine PressSoon(std::string handler) {
  co_await Seconds(1.5);
  // Asks the views in turn and stops at the first that has the handler. If none does, nothing is
  // pressed.
  for (auto& view : UIManager::getGameObject()->GetAllInChildren<BaseView>())
    if (view->CallHandler(handler)) co_return;
}
void Press(const char* handler) { PersistInstance::Instance().StartRoutine(PressSoon(handler)); }

PICTURE(furniture_card, "level60", 2) {
  Furniture::Show({11030, 12, UserInstance::instance->playerExtra->houseItemList, true});
}
PICTURE(furniture, "level60", 4) {
  auto upgrade = New<UpgradeFurnitureController>();
  upgrade->itemId = 11030;
  UIManager::NextMoudle(upgrade);
  Press("OnClickQuickPutCardsMiddleButton");
}
PICTURE(charm_list, "level60", 9) {
  Over([](MainDollHouseView& home) { home.OnClickFace(); });
}
PICTURE(charm_suits, "level60", 9) {
  Over([](MainDollHouseView& home) {
    // Set before the click, so that the window finds the flag when it opens.
    home.GetController()->isIntoSuit = true;
    home.OnClickFace();
  });
}
PICTURE(sets, "level60", 9) {
  Over([](MainDollHouseView& home) {
    // Takes away furniture with even ids, so 11030 goes and 11031 stays. This leaves gaps in the
    // sets, where setsfull shows them as owned.
    UserInstance::instance->playerExtra->houseItemList.RemoveIf([](auto& own) { return own->itemId % 2 == 0; });
    home.OnClickCollection();
  });
}
PICTURE(setsfull, "level60", 9) {
  Over([](MainDollHouseView& home) { home.OnClickCollection(); });
}
PICTURE(houseshop, "level60", 9) {
  Over([](MainDollHouseView& home) { home.OnClickUpgrade(); });
}
PICTURE(cointree, "level60", 9) {
  Over([](MainDollHouseView&) { SweepManager::Ins()->GoToTreeView(); });
}
PICTURE(treepreview, "level60", 11) {
  Over([](MainDollHouseView&) {
    SweepManager::Ins()->GoToTreeView();
    // Started from inside the first coroutine, so its 1.5 seconds begin once the tree view has
    // been asked for.
    Press("OnClickPreviewButton");
  });
}
PICTURE(houselog, "level60", 9) {
  Over([](MainDollHouseView&) { GlobalManager::instance->SweepLogControler->Show(); });
}
PICTURE(housefriends, "level60", 9) {
  Over([](MainDollHouseView& home) { home.OnClickFriendButton(); });
}
PICTURE(home, "level60", 7) { GoHome(); }
PICTURE(visithouse, "level60", 7) { Visit(19); }
PICTURE(visithouse2, "level60", 7) { Visit(5); }
PICTURE(house_largest, "league", 7) { GoHome(); }
PICTURE(decorate_kinds, "level60", 9) {
  // The empty function leaves the mode as it opens, before a kind is chosen.
  Decorate([](DollHouseView&) {});
}
PICTURE(decorate, "level60", 9) {
  Decorate([](DollHouseView& view) {
    view.InitSmallTypeByKey("sofa");
    view.PutIntoHouse(11031);
  });
}
PICTURE(decorate_largest, "league", 9) {
  Decorate([](DollHouseView& view) { view.InitSmallTypeByKey("doll"); });
}
PICTURE(decorate_covering, "league", 9) {
  Decorate([](DollHouseView& view) {
    // The covering is put in first, and the texture is updated after it.
    view.PutIntoHouse(9101);
    view.UpdateWallOrFloorTexture(2);
  });
}
}  // namespace
