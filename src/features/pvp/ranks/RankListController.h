#pragma once
#include "ui/BaseController.h"

// The ranking boards. Whoever opens them says which one shows first.
struct RankListController : EasyBaseController<class RankListView> {
  enum RankType { SUPERPVP, LEVEl, ROLE, FACE, LEAGUE, PVP, DREAM };
  int tabIndex = SUPERPVP;
  bool greeted = false;  // the first of all has shown itself: not again after a visit to somebody
};
