#pragma once
#include "ui/BaseController.h"

// Looks for players who hold a fragment.
struct PVPSearchController : EasyBaseController<class PVPSearchView> {
  int propId = -1;  // the fragment; none: what was searched last
};
