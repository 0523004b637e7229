#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "hub/EnterHub.h"
#include "hub/GuiderAsideController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "state/UserInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// Three dolls on the stage, and news at some buttons.
PICTURE(hub, "level60") {
  UserInstance& me = *UserInstance::instance;
  me.playerExtra->playerDefaultRole->rIds = {1, 4, 2, 0, 0, 0};
  me.RedPoint.hasNewMail = me.RedPoint.hasTaskAwardReceive = 1;
  UIManager::NextMoudle(New<MainGameController>());
}

// What stands before it leaves it visible, and brings no bar of its own.
PICTURE(hub_window, "level60") {
  UIManager::NextMoudle(New<MainGameController>());
  UIManager::NextMoudle(ScreenNamed("ChooseRoleController").Make());
}

// Functions that have just opened are presented; half a second later their icons fly to their places.
PICTURE(hub_opens, "new") {
  FinishGuide();
  UserInstance::UserData()->level = 8;
  UIManager::NextMoudle(New<MainGameController>());
}

PICTURE(narration, "new", 6) { UIManager::NextMoudle(New<GuiderAsideController>()); }
