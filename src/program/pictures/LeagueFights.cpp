#include "features/league/fights/LeagueBossBattleController.h"
#include "features/league/fights/LeagueCounterPartController.h"
#include "features/league/fights/LeagueDiplomacyController.h"
#include "features/league/fights/LeagueTrialController.h"
#include "features/league/LeagueInfoMgr.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "requests/ReqLeague.h"
#include "state/UserInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// What members of a league fight for.
PICTURE(league_dungeons, "league", 3) {
  auto open = [](const Rec<League>& mine) {
    LeagueInfoMgr::Instacne->League = mine;
    UIManager::NextMoudle(New<LeagueCounterPartController>());
  };
  ReqLeague().QueryPlayerIsLeagueMember(open, UserInstance::UserData()->playerId);
}
PICTURE(league_boss, "league", 4) { UIManager::NextMoudle(New<LeagueBossBattleController>()); }
PICTURE(league_trial, "league", 3) { UIManager::NextMoudle(New<LeagueTrialController>()); }
static void OverTheHub(const char* window) {
  UIManager::NextMoudle(New<MainGameController>());
  ScreenNamed(window).With("leagueId", UserInstance::UserData()->leagueId).AsWindow().Open();
}
PICTURE(league_mates, "league", 3) { OverTheHub("LeaguePvpController"); }
PICTURE(league_diplomacy, "league", 3) { OverTheHub("LeagueDiplomacyController"); }
