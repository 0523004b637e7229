#pragma once
#include "entities/MallRmbConfig.h"
#include "ui/BaseController.h"

// Announces a package that came with a new character, or that was sent to the player, and leads to it.
struct LimitTimeActivityTipsController : EasyBaseController<class LimitTimeActivityTipsView> {
  enum PackageType { LIMIT_TIME, ROLE_UPGRADE, GAME_PUSH };
  PackageType packageType = LIMIT_TIME;
  Rec<MallRmbConfig> mallRmbConfig;  // of a push; else the server is asked
  bool isWin = false;                // LIMIT_TIME: after a battle that was won
};
