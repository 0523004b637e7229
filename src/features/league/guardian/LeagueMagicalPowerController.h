#pragma once
#include "ui/BaseController.h"

// What the league's guardian gives to its members in battle. The line-up screen opens it as a window.
struct LeagueMagicalPowerController : EasyBaseController<class LeagueMagicalPowerView> {
  static bool Exists();  // its view does, also covered
};
