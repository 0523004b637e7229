/*
 * Shows the beginner's guide at chosen steps over the hub. The step is set through StandAt before
 * the hub is opened, so that the hub starts with the guide already there; the closing words need
 * no step and are shown directly.
 */
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "features/guide/NewbieGuidePanelController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

namespace {
void StandAt(int big, int small) {
  PlayerGuide place;
  place.bigStep = big, place.smallStep = small;
  UserInstance::Guider().Init(place);
}
}  // namespace

PICTURE(guide, "new", 3) {
  UserInstance::instance->playerExtra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
  StandAt(3, 0);
  UIManager::NextMoudle(New<MainGameController>());
}
PICTURE(guide_speaks, "new", 3) {
  StandAt(1, 1);
  UIManager::NextMoudle(New<MainGameController>());
}
PICTURE(guide_ends, "new", 2) {
  UIManager::NextMoudle(New<MainGameController>());
  NewbieGuidePanelController::Show("接下来的路，你可以自己慢慢逛。想我的时候，吃一颗糖就好！");
}
