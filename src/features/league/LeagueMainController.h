#pragma once
#include "ui/BaseController.h"

// For players without a league: to the list of leagues, or to founding one.
struct LeagueMainController : EasyBaseController<class LeagueMainView> {
  static void EnterLeague(const std::string& news);  // from these screens into the league that the player has now
};
struct LeagueListController : EasyBaseController<class LeagueListView> {};
struct CreateLeagueController : EasyBaseController<class CreateLeagueView> {};
