/*
 * Maps a task's key word to an action that opens the matching screen. The helpers at the top each
 * return such an action without running it, and GoToTask keeps them in two tables that are built
 * on its first call. Whatever depends on the player or the interface, such as the level, is
 * therefore looked up inside the actions, at the time of the jump.
 */
#include "features/tasks/TaskJumps.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/ChallengeDefine.h"
#include "entities/Combine.h"
#include "features/challenges/GoldBattleController.h"
#include "features/characters/RoleController.h"
#include "features/collection/CompoundController.h"
#include "features/pve/GateRules.h"
#include "features/shop/ChargeAndVIPController.h"
#include "features/social/mail/EmailController.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/Jumps.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/ScreenHooks.h"
#include "ui/UIManager.h"

namespace {
using Way = std::function<void()>;

// Wraps a method of GotoHelper. The helper is made anew for each jump, so it gets the UIManager of
// that moment and not the one from when the table was built.
Way By(void (GotoHelper::*go)() const) {
  return [go] { (GotoHelper(UIManager::instance().get()).*go)(); };
}

// Opens with the level that the challenge's row tells; one without a row never does.
Way From(const char* challenge, std::function<void(const Rec<ChallengeDefine>&)> open) {
  // Keeps the bare pointer to the name, so pass a literal or something else that lives as long as
  // the tables.
  return [challenge, open] {
    const auto row = XmlSysConfig::ChallengeDefineList().Find([&](auto& c) { return c->module == challenge; });
    if (!row) return;
    // The limit itself is enough: with enterLimit 20, level 20 opens and level 19 gets the
    // message.
    if (UserInstance::UserData()->level >= row->enterLimit) return open(row);
    Toast("该功能" + std::to_string(row->enterLimit) + "级开放");
  };
}
// For screens that need nothing from the challenge's row but its level.
Way From(const char* challenge, const char* screen) {
  return From(challenge, [screen](auto&) { ScreenNamed(screen).Open(); });
}
// Both battles share one screen; the row handed over tells it which of them to show.
Way GotoGoldOrExpBattle(const char* moduleName) {
  return From(moduleName, [](const Rec<ChallengeDefine>& row) {
    Open<GoldBattleController>([&](auto& battle) { battle.challengeDefine = row; });
  });
}

// Opens the screen at the given category, where the plain "COMBINE" leaves the choice to the
// screen.
Way Compound(int category) {
  return [=] { Open<CompoundController>([=](auto& recipes) { recipes.At(category); }); };
}
Way RolePage(RoleController::GotoType page) {
  return [=] { Open<RoleController>([=](auto& roles) { roles.At(page); }); };
}
// Sets clickType while the screen is being opened, so that it starts with the ROB mails.
void GoToReports() {
  Open<EmailController>([](auto& mail) { mail.clickType = mail.ROB; });
}
}  // namespace

void GoToTask(const std::string& jumpModule, TasksOf whose) {
  // Words that work for the tasks of the day alone. Add a word here if it must do nothing for
  // TasksOf::Pass.
  static const Jumps ofTheDay{
      {"DOLLHOUSE", By(&GotoHelper::OnClickDollHouse)},
      {"PACK", By(&GotoHelper::OnClickPack)},
      {"HOUSEITEM", Way([] { GotoHelper(UIManager::instance().get()).OnClickHouseItem(); })},
      {"RADAR", ScreenNamed("PetRadarController")},
  };
  // Words for both kinds of tasks. The hooks for buying are wrapped in lambdas, so they are read
  // at the jump and may be set after this table was built.
  static const Jumps ways{
      {"PVE", Way([] { ChapterHelper::GoToGates(false); })},
      {"PVEELITE", Way([] { ChapterHelper::GoToGates(true); })},
      {"COMBINE", ScreenNamed("CompoundController")},
      {"COMBINE-R", ScreenNamed("CompoundController")},
      {"COMBINE-S", Compound(Combine::CATEGORY_STAR)},
      {"COMBINE-TH", Compound(Combine::CATEGORY_ORNAMENT)},
      {"ROB", Way([] { GotoHelper(UIManager::instance().get()).OnClickCompound(); })},
      {"GOLD", GotoGoldOrExpBattle("Gold")},
      {"EXPERIENCE", GotoGoldOrExpBattle("Exp")},
      {"ARENA", From("Pk", "ArenaController")},
      {"SUPERARENA", From("SuperPvp", "SuperPvpController")},
      {"STARPVE", From("Starpve", "StarpveController")},
      {"MAIL-ROB", &GoToReports},
      {"ROLE", ScreenNamed("RoleController")},
      {"ROLESKILL", RolePage(RoleController::SKILL)},
      {"ROLESOPH", RolePage(RoleController::SOPHI)},
      {"ROLEEQUIP", RolePage(RoleController::EQUIP)},
      {"ROLEEXP", RolePage(RoleController::LEVELUP)},
      {"ARMY", ScreenNamed("ArmyInformationController")},
      {"FRIENDS", ScreenNamed("FriendsController")},
      {"MAGICSHOP", ScreenNamed("TenLuckyDrawController")},
      {"SHOP", ScreenNamed("ShopMallController")},
      {"RANK", ScreenNamed("RankListController")},
      {"CHARGE", &ChargeAndVIPController::ToCharge},
      {"BUYGOLD", Way([] { ScreenHooks::buyGold(); })},
      {"BUYMANUAL", Way([] { ScreenHooks::buyEnergy(); })},
  };
  // The shared table goes first; a word found there never reaches the second one.
  if (!ways.Go(jumpModule) && whose == TasksOf::Day) ofTheDay.Go(jumpModule);
}
