#pragma once
#include "ui/BaseController.h"

// The list of all characters. Other features open it straight on one of them:
//   Open<RoleController>([](auto& roles) { roles.goToDetailRole = true, roles.RoleId = 4; });
//   Open<RoleController>([](auto& roles) { roles.At(roles.FASHION); });
struct RoleController : EasyBaseController<class RoleView> {
  enum GotoType { NON, SKILL, SOPHI, EQUIP, LEVELUP, FASHION, SHIFT, GRADE, RELATION, STRONG };

  bool goToDetailRole = false;  // the character RoleId,
  int RoleId = 0;
  bool goToSophi = false;         // on her ring
  bool isAutoSelectRole = false;  // the first one of the list, at this place:
  GotoType gotoType = NON;
  void At(GotoType place) { isAutoSelectRole = true, gotoType = place; }
};
