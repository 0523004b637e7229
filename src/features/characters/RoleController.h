#pragma once
#include "ui/BaseController.h"

// The list of all characters. Other features open it straight on one of them:
//   ScreenNamed("RoleController").With("goToDetailRole", true).With("RoleId", 4).Open();
//   ScreenNamed("RoleController").With("isAutoSelectRole", true).With("gotoType", RoleController::FASHION).Open();
struct RoleController : EasyBaseController<class RoleView> {
  enum GotoType { NON, SKILL, SOPHI, EQUIP, LEVELUP, FASHION, SHIFT, GRADE, RELATION, STRONG };

  bool goToDetailRole = false;  // the character RoleId,
  int RoleId = 0;
  bool goToSophi = false;         // on her ring
  bool isAutoSelectRole = false;  // the first one of the list, at this place:
  GotoType gotoType = NON;
};
