#pragma once
#include "ui/BaseController.h"

// The activity centre: what the server gives away for a while.
struct ActivityCenterController : EasyBaseController<class ActivityCenterView> {
  int id = -1;          // the activity whose tab comes first
  Callback<> callback;  // after the player has left by the back button
};
