#pragma once
#include "ui/BaseController.h"

// The welfare screen: what the server gives to everybody.
struct ActivityController : EasyBaseController<class ActivityView> {
  bool isShowSevenDaysFirst = false;
};
