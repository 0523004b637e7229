#pragma once
#include "ui/BaseController.h"

// Packages for money that run out: what came with a new character, a fight or a growth step. `tabType` is the kind of
// package that shows first, −1 any.
struct LimitTimePackageController : EasyBaseController<class LimitTimePackageView> {
  int tabType = -1;
};
