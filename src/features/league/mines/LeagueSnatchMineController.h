#pragma once
#include "ui/BaseController.h"

// The fight for the mine that LeagueMineInfoMgr names: first for its guardian, then for its defenders.
struct LeagueSnatchMineController : EasyBaseController<class LeagueSnatchMineView> {};
