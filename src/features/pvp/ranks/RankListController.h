#pragma once
#include "ui/BaseController.h"

// The ranking boards. Whoever opens them says which one shows first.
struct RankListController : EasyBaseController<class RankListView> {
  enum RankType { SUPERPVP, LEVEl, ROLE, FACE, LEAGUE, PVP, DREAM };
  int tabIndex = SUPERPVP;
};
