#include "features/pvp/arena/ArenaController.h"
#include "features/pvp/arena/SuperPvpController.h"
#include "features/pvp/arena/SuperPvpInfoController.h"
#include "features/pvp/legion/SuperPvpLegionController.h"
#include "features/pvp/legion/SuperPvpLegionView.h"
#include "features/pvp/ranks/RankListController.h"
#include "features/pvp/robbing/PVPSearchController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// Arenas, boards and robbing.
PICTURE(arena, "level60", 3) { UIManager::NextMoudle(New<ArenaController>()); }
PICTURE(arena_shop, "level60", 3) {
  auto arena = New<ArenaController>();
  arena->goToShop = true;
  UIManager::NextMoudle(arena);
}
PICTURE(super_arena, "level60", 3) { UIManager::NextMoudle(New<SuperPvpController>()); }
PICTURE(super_arena_teams, "level60", 3) {
  UIManager::NextMoudle(New<MainGameController>());
  GlobalManager::instance->superPvpInfoController->showOtherPlayer(42);
}
PICTURE(teams, "level60", 3) { UIManager::NextMoudle(New<SuperPvpLegionController>()); }
static Routine ShowTeams(void (SuperPvpLegionView::*tap)()) {
  auto teams = New<SuperPvpLegionController>();
  UIManager::NextMoudle(teams);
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
