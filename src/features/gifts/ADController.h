#pragma once
#include "ui/BaseController.h"

// What advertisements give: a calendar, gifts of the day and a board of who watched most.
struct ADController : EasyBaseController<class ADView> {
  enum TabType { SIGNIN, DALIY, RANK };
  int tabType = SIGNIN;  // the first one
};
