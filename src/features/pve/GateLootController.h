#pragma once
#include "entities/GateSimple.h"
#include "net/List.h"
#include "ui/BaseController.h"

// The gates that drop an item: a tap leads into the fight, and after it back to this list.
struct GateLootController : EasyBaseController<class GateLootView> {
  int propId = 0;
  List<GateSimple> gateList;  // asked for, unless whoever opens the list has it already
};
