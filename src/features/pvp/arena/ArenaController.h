#pragma once
#include "ui/BaseController.h"

// The arena: one team against the saved team of another player, for a place on the ladder.
struct ArenaController : EasyBaseController<class ArenaView> {
  bool goToShop = false;  // opens on its shop
};
