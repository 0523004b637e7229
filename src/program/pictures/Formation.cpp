/*
 * Prepares the player's line-up, pets or radar finds in UserInstance and then opens the screen
 * that shows them. The data is set before the screen that reads it is made. Windows that need a
 * background go through OverHub, and the drag is played by timed input on top of the formation
 * picture.
 */
#include "engine/Input.h"
#include "engine/ui/UIRoot.h"
#include "entities/PetPlace.h"
#include "entities/PlaceInfo.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "features/formation/HelpBattleConroller.h"
#include "features/formation/LuakyChanceController.h"
#include "features/formation/PetPreFightController.h"
#include "features/formation/PetRadarController.h"
#include "features/formation/PreFightController.h"
#include "features/formation/SinglePetInfoController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

// Line-ups, pets and helpers.

namespace {
void OverHub(const Rec<BaseController>& window) {
  // The hub goes first, as the window is laid over whatever is already there.
  UIManager::NextMoudle(New<MainGameController>());
  UIManager::NextMoudleForNewWin(window);
}
}  // namespace

PICTURE(formation, "level60", 3) {
  // Six places in order; the 0 leaves the fourth one empty.
  UserInstance::instance->playerExtra->playerDefaultRole->rIds = {9, 4, 1, 0, 2, 6};
  UserInstance::instance->funcBtnList.push_back({.isShow = true, .iconName = "compound"});
  UIManager::NextMoudle(New<PreFightController>());
}
// Somebody is being dragged out of the list: she is in the hand, over everything else.
PICTURE(formation_drag, "level60", 4) {
  // Runs the function PICTURE makes for the formation picture, so the drag starts from the same
  // line-up.
  Picture_formation();
  auto finger = [](float after, void (*move)(int64_t, glm::vec2), glm::vec2 canvas) {
    // The point is turned into pixels when the delay ends, not now, so it follows the UIRoot that
    // is current at that time. The copies taken by [=] outlive this function.
    PersistInstance::DelayExecute(after, [=] { move(0, UIRoot::Current()->ToPixel(canvas)); });
  };
  finger(2, &Input::Down, {280, 130});
  finger(2.2f, &Input::Move, {180, 120});
  // The finger goes from (280, 130) over (180, 120) to (60, 60) and is not lifted, or the doll
  // would be dropped.
  finger(2.4f, &Input::Move, {60, 60});
}
PICTURE(bonds, "level60", 3) {
  auto bonds = New<LuakyChanceController>();
  bonds->joinRoles = UserInstance::instance->playerExtra->playerDefaultRole;
  OverHub(bonds);
}
PICTURE(pets, "level60", 3) {
  UserInstance::instance->playerExtra->playerDefaultRole->pIds = {7, 6, 21, 0};
  UIManager::NextMoudle(New<PetPreFightController>());
}
PICTURE(radar, "level60", 5) {
  auto found = New<PetPlace>();
  // One row for each find: its position, pet and quality. The qualities run from 0 to 5, each used
  // once.
  struct {
    int x, y, pet, quality;
  } places[] = {{-50, 50, 5, 2},   {-196, 72, 3, 1}, {96, 98, 6, 3},
                {-166, -62, 1, 0}, {214, 12, 22, 5}, {76, -40, 10, 4}};
  for (auto& p : places) {
    auto place = New<PlaceInfo>();
    place->x = p.x, place->y = p.y, place->petId = p.pet, place->quality = p.quality, place->gateId = 3;
    found->petInfoList.push_back(place);
  }
  found->refreshTime = UserInstance::GetServerTime();
  UserInstance::instance->playerExtra->petPlace = found;
  OverHub(New<PetRadarController>());
}
PICTURE(helpers, "level60", 3) {
  UIManager::NextMoudle(New<MainGameController>());
  // Leaves three places free, and must be set before ShowGuider is called.
  UserInstance::instance->playerExtra->playerDefaultRole->rIds = {1, 4, 2, 0, 0, 0};
  GlobalManager::instance->helpBattleConroller->ShowGuider(10, {});
}
PICTURE(pet_card, "level60", 2) {
  UIManager::NextMoudle(New<MainGameController>());
  SinglePetInfoController::Show(New<PetRoleData>(21));
}
PICTURE(pet_source, "level60", 2) {
  UIManager::NextMoudle(New<MainGameController>());
  SinglePetInfoController::Show(New<PetRoleData>(4), SinglePetInfoController::Source);
}
