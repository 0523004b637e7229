#pragma once
#include "entities/PlayerDefaultRole.h"
#include "ui/BaseController.h"

// The bonds of a team: those in force first.
struct LuakyChanceController : EasyBaseController<class LuckyChanceView> {
  static void Show(const List<int>& team);
  Rec<PlayerDefaultRole> joinRoles;  // only its rIds count
};
