#pragma once
#include "ui/BaseController.h"

// Players of other leagues, one of whom the player spars with.
struct LeagueDiplomacyController : EasyBaseController<class LeagueDiplomacyView> {
  int64_t leagueId = 0;  // the player's own
};
