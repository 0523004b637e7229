/*
 * Opens arena, team, ranking and robbing screens, and the result screens between matches. Plain
 * entries push a controller, while others set its fields first so that it opens on a given page or
 * with given data. Where a panel is reached only by a tap, a routine pushes the screen, waits two
 * seconds and calls the view's click handler directly.
 */
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "entities/PvpFightInfo.h"
#include "entities/PvpSearch.h"
#include "features/pvp/arena/ArenaController.h"
#include "features/pvp/arena/ArenaPage.h"
#include "features/pvp/arena/SuperPvpController.h"
#include "features/pvp/arena/SuperPvpInfoController.h"
#include "features/pvp/legion/SuperPvpLegionController.h"
#include "features/pvp/legion/SuperPvpLegionView.h"
#include "features/pvp/ranks/RankListController.h"
#include "features/pvp/robbing/PVPSearchController.h"
#include "features/pvp/robbing/RobPlayerController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "requests/ReqPvpSearch.h"
#include "state/PersistInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// Arenas, boards and robbing.
PICTURE(arena, "level60", 3) { UIManager::NextMoudle(New<ArenaController>()); }
PICTURE(arena_shop, "level60", 3) {
  auto arena = New<ArenaController>();
  // Set before the push, so the controller already carries the request when it opens.
  arena->goToShop = true;
  UIManager::NextMoudle(arena);
}
PICTURE(super_arena, "level60", 3) { UIManager::NextMoudle(New<SuperPvpController>()); }
PICTURE(super_arena_teams, "level60", 3) {
  // The hub is pushed first, and the info panel is then shown through the global manager.
  UIManager::NextMoudle(New<MainGameController>());
  GlobalManager::instance->superPvpInfoController->showOtherPlayer(42);
}
PICTURE(teams, "level60", 3) { UIManager::NextMoudle(New<SuperPvpLegionController>()); }
// Takes the handler as a member pointer, so one routine serves both the pets and the order entry.
static Routine ShowTeams(void (SuperPvpLegionView::*tap)()) {
  auto teams = New<SuperPvpLegionController>();
  UIManager::NextMoudle(teams);
  // The view is dereferenced only after this wait, which gives the pushed screen time to build it.
  co_await Seconds(2);
  ((*teams->view).*tap)();
}
PICTURE(team_pets, "level60", 4) {
  PersistInstance::Instance().StartRoutine(ShowTeams(&SuperPvpLegionView::onClickChangePanel));
}
PICTURE(team_order, "level60", 4) {
  PersistInstance::Instance().StartRoutine(ShowTeams(&SuperPvpLegionView::onClickChangeOrder));
}
PICTURE(number_one, "level60", 3) { UIManager::NextMoudle(New<RankListController>()); }
PICTURE(rob_search, "level60", 3) {
  auto search = New<PVPSearchController>();
  search->propId = 3021;
  UIManager::NextMoudle(search);
}
PICTURE(rob, "level60", 3) {
  constexpr int kFragment = 3021;
  UIManager::NextMoudle(New<MainGameController>());
  // The robbing window is built in the reply, since its player list comes from the search result.
  // The same id is used for the search and for the window's goods.
  ReqPvpSearch().Search(
      [](bool, const Rec<PvpSearch>& found) {
        // kFragment is a constexpr constant, so the lambda can read its value without capturing
        // it.
        auto rob = New<RobPlayerController>();
        rob->goodsId = kFragment, rob->playerList = found->fightInfo;
        UIManager::NextMoudleForNewWin(rob);
      },
      kFragment);
}
static Routine ShowReports() {
  auto arena = New<ArenaController>();
  UIManager::NextMoudle(arena);
  co_await Seconds(2);
  UIManager::getGameObject()->GetInChildren<ArenaPage>()->OnClickWarRecord();
}
PICTURE(arena_reports, "level60", 4) { PersistInstance::Instance().StartRoutine(ShowReports()); }
static void ShowBetween(bool won) {
  // The battle type is written to the shared battle instance before the result controller is
  // created and pushed. It stays set afterwards.
  BattleInstance::instance->BATTLE_TYPE = RoleExecuteType::SUPER_PVP_A;
  auto between = New<SuperPvPEndController>();
  between->isWin = won;
  UIManager::NextMoudle(between);
}
PICTURE(match_won, "level60", 2.6) { ShowBetween(true); }
PICTURE(match_lost, "level60", 2.6) { ShowBetween(false); }
