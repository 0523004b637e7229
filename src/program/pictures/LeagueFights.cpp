/*
 * Opens league screens, each from its own picture entry. Some only push a new controller; others
 * first fill in the controller or the shared league manager, because the screen is pushed straight
 * afterwards. The trial panels go through a routine that opens the screen, waits and then taps a
 * child by name. The partner screens are opened on top of the task screen and get the player's
 * league id in a callback.
 */
#include "engine/ui/TapArea.h"
#include "features/league/fights/LeagueBossBattleController.h"
#include "features/league/fights/LeagueCounterPartController.h"
#include "features/league/fights/LeagueDiplomacyController.h"
#include "features/league/fights/LeaguePvpController.h"
#include "features/league/fights/LeagueTrialController.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueTaskController.h"
#include "program/Pictures.h"
#include "requests/ReqLeague.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

// What members of a league fight for.
PICTURE(league_dungeons, "league", 3) {
  // Runs with the queried league and stores it in the shared manager before the controller is
  // created and pushed.
  auto open = [](const Rec<League>& mine) {
    LeagueInfoMgr::Instacne->League = mine;
    UIManager::NextMoudle(New<LeagueCounterPartController>());
  };
  ReqLeague().QueryPlayerIsLeagueMember(open, UserInstance::UserData()->playerId);
}
PICTURE(league_boss, "league", 4) {
  auto boss = New<LeagueBossBattleController>();
  boss->leagueCopyDefine = New<LeagueCopyDefine>();
  // Two rewards in the kind,item,count form: kind 15 with count 100, and five of item 113.
  boss->leagueCopyDefine->openTimes = "00:00-23:59", boss->leagueCopyDefine->reward = "15,0,100;0,113,5";
  UIManager::NextMoudle(boss);
}
PICTURE(league_boss_closed, "league", 4) { UIManager::NextMoudle(New<LeagueBossBattleController>()); }
PICTURE(league_trial, "league", 3) { UIManager::NextMoudle(New<LeagueTrialController>()); }
static Routine TapInTrial(std::string caption) {
  UIManager::NextMoudle(New<LeagueTrialController>());
  co_await Seconds(2);
  // Matches the object's name, not its visible text. Every match is clicked, and an unknown name
  // does nothing.
  for (auto& tap : UIManager::getGameObject()->GetAllInChildren<TapArea>())
    if (tap->Object().name == caption) tap->Clicked({});
}
PICTURE(league_trial_kits, "league", 4) { PersistInstance::Instance().StartRoutine(TapInTrial("kits")); }
PICTURE(league_trial_awards, "league", 4) { PersistInstance::Instance().StartRoutine(TapInTrial("awards")); }
PICTURE(league_trial_rules, "league", 4) { PersistInstance::Instance().StartRoutine(TapInTrial("rules")); }
template <class Partners>
static void OverTheTasks() {
  UIManager::NextMoudle(New<LeagueTaskController>());
  Open<Partners>([](auto& partners) { partners.leagueId = UserInstance::UserData()->leagueId; });
}
PICTURE(league_mates, "league", 3) { OverTheTasks<LeaguePvpController>(); }
PICTURE(league_diplomacy, "league", 3) { OverTheTasks<LeagueDiplomacyController>(); }
