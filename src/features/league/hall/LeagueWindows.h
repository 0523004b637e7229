/*
 * Carries what the opener of each window hands over, to be set before the window reads it.
 */
#pragma once
#include "entities/LeagueMemberConfig.h"
#include "entities/LeaguePlayer.h"
#include "ui/BaseController.h"

// The windows of the league's hall. refreshCallBack runs when something has changed.

struct AppointLeaguePositionController : EasyBaseController<class AppointLeaguePositionView> {
  int64_t playerId = 0;
  List<LeaguePlayer> leaguePlayers;
  // Held reads its caps for each office above the ordinary member, so it must not be empty.
  Rec<LeagueMemberConfig> lmc;
  Callback<> refreshCallBack;
};
struct ChangeLeagueNameController : EasyBaseController<class ChangeLeagueNameView> {
  Callback<> refreshCallBack;
};
struct ChangeLeagueSloganController : EasyBaseController<class ChangeLeagueSloganView> {
  Callback<> refreshCallBack;
};
struct UpgradeLeagueController : EasyBaseController<class UpgradeLeagueLevelView> {
  Callback<> refreshCallBack;
};
// Needs no callback: the notice is shared through the cache in UserInstance.
struct LeagueNoticeController : EasyBaseController<class LeagueNoticeView> {};
