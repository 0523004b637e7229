#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

// Three dolls on the stage, and news at some buttons.
PICTURE(hub, "level60") {
  UserInstance& me = *UserInstance::instance;
  me.playerExtra->playerDefaultRole->rIds = {4, 1, 2, 0, 0, 0};
  me.RedPoint.hasNewMail = me.RedPoint.hasTaskAwardReceive = 1;
  UIManager::NextMoudle(New<MainGameController>());
}
