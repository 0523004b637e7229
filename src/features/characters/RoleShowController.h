#pragma once
#include "features/characters/RoleController.h"
#include "features/characters/TempRole.h"

// One character and all ways to raise her. The arrows step through the list that she was opened from.
struct RoleShowController : EasyBaseController<class RoleShowView> {
  List<TempRole> myOwnRoleList, noMyOwnRoleList;  // of the character list,
  List<TempRole> tempList;                        // or those of the collection book
  Rec<RoleConfig> roleConfig;                     // who shows
  RoleController::GotoType gotoType = RoleController::NON;
  bool goToRoleSophis = false;
  int openTab = 0;  // the last one: there it opens again after another scene

  void reClickRebirthToggle();  // back to the grade tab, after its materials were looked for elsewhere
};
