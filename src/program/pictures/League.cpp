/*
 * Shows the league's screens for players with and without one. Pictures that act on a view first
 * run the loop for a second, so that it has been built by the time it is used. Hall does this for
 * the league's hall and switches to a tab by its index; windows are then opened over it. Some
 * pictures send a request first, or open their window from the answer.
 */
#include "engine/Loop.h"
#include "engine/ui/InputField.h"
#include "features/league/hall/LeagueWindows.h"
#include "features/league/hall/MyLeagueMgrController.h"
#include "features/league/hall/MyLeagueMgrView.h"
#include "features/league/JoinLeagueInfoController.h"
#include "features/league/LeagueMainController.h"
#include "features/league/LeagueTaskController.h"
#include "features/league/LeagueTerritoryController.h"
#include "program/Pictures.h"
#include "requests/ReqLeague.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

// The league: without one, its home, its hall and its tasks.
namespace {
void Hall(size_t tab) {
  UIManager::NextMoudle(New<MyLeagueMgrController>());
  // The view's instance is used on the next line and would not be there without this.
  Loop::StepFor(1);
  // The index is not checked, so it must be that of an existing tab; the pictures use 0 to 5.
  MyLeagueMgrView::ins()->tabButtons[tab]->Set(true);
}
void Home() {
  UserInstance::DoCacheLeagueNotice("");  // its notice does not open by itself
  UIManager::NextMoudle(New<LeagueTerritoryController>());
}
}  // namespace

PICTURE(league_main, "level60", 2) { UIManager::NextMoudle(New<LeagueMainController>()); }
PICTURE(league_list, "level60", 2) { UIManager::NextMoudle(New<LeagueListController>()); }
PICTURE(league_found, "level60", 2) {
  UIManager::NextMoudle(New<LeagueMainController>());
  Loop::StepFor(1);
  UIManager::NextMoudleForNewWin(New<CreateLeagueController>());
}
PICTURE(league, "league", 4) { Home(); }
// Leaves out Home and with it the call that keeps the notice shut, so here the notice comes up.
PICTURE(league_notice, "league", 3) { UIManager::NextMoudle(New<LeagueTerritoryController>()); }
PICTURE(league_hall, "league", 2) { Hall(0); }
PICTURE(league_ending, "league", 2) {
  // Sent before the hall is opened, so that the hall can show the league as disbanding. The answer
  // itself is not used.
  ReqLeague().DisbandLeagueOrChangeLeagueTitle([](int64_t) {}, UserInstance::UserData()->leagueId,
                                               League::LEAGUE_DISBAND_STATUS);
  Hall(0);
}
PICTURE(league_donate, "league", 2) {
  Hall(0);
  UIManager::NextMoudleForNewWin(New<UpgradeLeagueController>());
}
PICTURE(league_rename, "league", 2) {
  Hall(0);
  UIManager::NextMoudleForNewWin(New<ChangeLeagueNameController>());
}
PICTURE(league_declare, "league", 2) {
  Hall(0);
  UIManager::NextMoudleForNewWin(New<ChangeLeagueSloganController>());
}
PICTURE(league_members, "league", 2) { Hall(1); }
PICTURE(league_appoint, "league", 2) {
  Hall(1);
  // A second more for the tab just switched to, whose member list is needed below.
  Loop::StepFor(1);
  const auto& members = MyLeagueMgrView::ins()->memberPanel;
  // The member must be selected before the appoint button is pressed, since the click is given no
  // player. Here it is the player's own entry.
  members->Select(UserInstance::UserData()->playerId);
  members->OnClickAppoint();
}
PICTURE(league_invite, "league", 2) { Hall(2); }
PICTURE(league_check, "league", 2) { Hall(3); }
PICTURE(league_rules, "league", 2) { Hall(4); }
PICTURE(league_welfare, "league", 2) { Hall(5); }
PICTURE(league_tasks, "league", 2) { UIManager::NextMoudle(New<LeagueTaskController>()); }
PICTURE(league_guard, "league", 2) {
  UIManager::NextMoudle(New<LeagueTaskController>());
  Loop::StepFor(1);
  // The tab is found by its param, a text, and not by its place or caption.
  for (auto& tab : UIManager::getGameObject()->GetAllInChildren<Toggle>())
    if (tab->param == "3") tab->Set(true);
}
PICTURE(league_invited, "level60", 2) {
  // The window is made inside the callback because it needs the league that comes with the answer;
  // the 1 at the end is the id asked for.
  ReqLeague().QueryLeague(
      [](const Rec<League>& league) {
        auto invitation = New<JoinLeagueInfoController>();
        invitation->league = league;
        UIManager::NextMoudleForNewWin(invitation);
      },
      1);
}
PICTURE(league_guardians, "level60", 2) {
  UIManager::NextMoudleForNewWin(New<CreateLeagueController>());
  Loop::StepFor(1);
  // Every input gets the name before the button is pressed, so that the next step finds it filled
  // in.
  for (auto& input : UIManager::getGameObject()->GetAllInChildren<InputField>()) input->SetText("糖果小镇");
  // The button is matched by its handler, so the picture does not depend on the caption.
  for (auto& button : UIManager::getGameObject()->GetAllInChildren<Button>())
    if (button->click == "OnClickNext") button->Clicked({});
}
