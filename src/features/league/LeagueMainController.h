#pragma once
#include "ui/BaseController.h"

// For players without a league: to the list of leagues, or to founding one.
struct LeagueMainController : EasyBaseController<class LeagueMainView> {};
struct LeagueListController : EasyBaseController<class LeagueListView> {};
struct CreateLeagueController : EasyBaseController<class CreateLeagueView> {};
