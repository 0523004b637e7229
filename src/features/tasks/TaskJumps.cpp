#include "features/tasks/TaskJumps.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/ChallengeDefine.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/Jumps.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/UIManager.h"

namespace {
using Way = std::function<void()>;

Way By(void (GotoHelper::*go)() const) {
  return [go] { (GotoHelper(UIManager::instance().get()).*go)(); };
}

// Opens with the level that the challenge's row tells; one without a row never does.
Way From(const char* challenge, std::function<void(const Rec<ChallengeDefine>&)> open) {
  return [challenge, open] {
    const auto row = XmlSysConfig::ChallengeDefineList().Find([&](auto& c) { return c->module == challenge; });
    if (!row) return;
    if (UserInstance::UserData()->level >= row->enterLimit) return open(row);
    Toast("该功能" + std::to_string(row->enterLimit) + "级开放");
  };
}
Way From(const char* challenge, const char* screen) {
  return From(challenge, [screen](auto&) { ScreenNamed(screen).Open(); });
}
Way GotoGoldOrExpBattle(const char* moduleName) {
  return From(moduleName, [](const Rec<ChallengeDefine>& row) {
    ScreenNamed("GoldBattleController").With("challengeDefine", row).Open();
  });
}

ScreenNamed Gates(bool elite, TasksOf whose) {
  return ScreenNamed("ChapterSelectController")
      .With("curSeaonID", 1)
      .With("isAutoSelectGate", true)
      .With("isElite", elite)
      .With(whose == TasksOf::Pass ? "navFromPassport" : "navFromTask", true);
}
ScreenNamed Compound(int type) { return ScreenNamed("CompoundController").With("isDefalut", false).With("type", type); }
ScreenNamed RolePage(int gotoType) {
  return ScreenNamed("RoleController").With("isAutoSelectRole", true).With("gotoType", gotoType);
}
enum { kSkill = 1, kSophi, kEquip, kLevelUp };  // the character screen's pages
}  // namespace

void GoToTask(const std::string& jumpModule, TasksOf whose) {
  static const Jumps ofTheDay{
      {"DOLLHOUSE", By(&GotoHelper::OnClickDollHouse)},
      {"PACK", By(&GotoHelper::OnClickPack)},
      {"HOUSEITEM", Way([] { GotoHelper(UIManager::instance().get()).OnClickHouseItem(); })},
      {"RADAR", ScreenNamed("PetRadarController").AsWindow()},
  };
  static const Jumps ways{
      {"COMBINE", ScreenNamed("CompoundController")},
      {"COMBINE-R", ScreenNamed("CompoundController")},
      {"COMBINE-S", Compound(3)},
      {"COMBINE-TH", Compound(8)},
      {"ROB", Way([] { GotoHelper(UIManager::instance().get()).OnClickCompound(); })},
      {"GOLD", GotoGoldOrExpBattle("Gold")},
      {"EXPERIENCE", GotoGoldOrExpBattle("Exp")},
      {"ARENA", From("Pk", "ArenaController")},
      {"SUPERARENA", From("SuperPvp", "SuperPvpController")},
      {"STARPVE", From("Starpve", "StarpveController")},
      {"MAIL-ROB", ScreenNamed("EmailController").With("clickType", 1)},
      {"ROLE", ScreenNamed("RoleController")},
      {"ROLESKILL", RolePage(kSkill)},
      {"ROLESOPH", RolePage(kSophi)},
      {"ROLEEQUIP", RolePage(kEquip)},
      {"ROLEEXP", RolePage(kLevelUp)},
      {"ARMY", ScreenNamed("ArmyInformationController")},
      {"FRIENDS", ScreenNamed("FriendsController")},
      {"MAGICSHOP", ScreenNamed("TenLuckyDrawController")},
      {"SHOP", ScreenNamed("ShopMallController")},
      {"RANK", ScreenNamed("RankListController").With("tabIndex", 0)},
      {"CHARGE", ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0)},
      {"BUYGOLD", Way([] { ScreenHooks::buyGold(); })},
      {"BUYMANUAL", Way([] { ScreenHooks::buyEnergy(); })},
  };
  if (jumpModule == "PVE" || jumpModule == "PVEELITE") Gates(jumpModule == "PVEELITE", whose).Open();
  else if (!ways.Go(jumpModule) && whose == TasksOf::Day) ofTheDay.Go(jumpModule);
}
