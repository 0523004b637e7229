#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "entities/LeagueMineConf.h"
#include "features/league/guardian/LeagueMagicalPowerController.h"
#include "features/league/guardian/LeagueMallController.h"
#include "features/league/guardian/LeagueMonsterShowController.h"
#include "features/league/mines/LeagueMineMainController.h"
#include "program/Pictures.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "ui/UIManager.h"

// The league's guardian, its mall and the mines, as their chief sees them.
namespace {
// Taps what has that text on it, or that name, once its screen is there.
void TapSoon(const std::string& what, float seconds = 1.2f) {
  PersistInstance::DelayExecute(seconds, [what] {
    auto areas = UIManager::getGameObject()->GetAllInChildren<TapArea>();
    for (size_t i = areas.size(); i-- > 0;) {
      auto label = areas[i]->Object().GetInChildren<Label>();
      if (areas[i]->Object().name != what && !(label && label->Text() == what)) continue;
      return areas[i]->Clicked({});
    }
  });
}
void Guardian(const char* tab = nullptr) {
  UIManager::NextMoudle(New<LeagueMonsterShowController>());
  if (tab) TapSoon(tab);
}
void Mine(const char* name, const char* tab = nullptr) {
  UIManager::NextMoudle(New<LeagueMineMainController>());
  TapSoon(name);
  if (tab) TapSoon(tab, 2.4f);
}
}  // namespace

PICTURE(guardian, "league", 3) { Guardian(); }
PICTURE(guardian_level, "league", 3) { Guardian("升级"); }
PICTURE(guardian_equipment, "league", 3) { Guardian("Lv.42"); }
PICTURE(guardian_skills, "league", 3) { Guardian("技能"); }
PICTURE(guardian_grade, "league", 3) { Guardian("转生"); }
PICTURE(guardian_looks, "league", 4) { Guardian("形象"); }
PICTURE(guardian_powers, "league", 3) { Guardian("魔力"); }
PICTURE(guardian_gives, "league", 3) { UIManager::NextMoudle(New<LeagueMagicalPowerController>()); }
PICTURE(league_mall, "league", 3) { GlobalManager::instance->leagueMallController->Show(); }
PICTURE(league_mall_count, "league", 4) {
  GlobalManager::instance->leagueMallController->Show();
  TapSoon("神兽果实");
}
PICTURE(mines, "league", 3) { UIManager::NextMoudle(New<LeagueMineMainController>()); }
PICTURE(mine, "league", 4) { Mine("果冻矿"); }
PICTURE(mine_guardian, "league", 5) { Mine("巧克力矿", "神兽"); }
PICTURE(mine_army, "league", 5) { Mine("巧克力矿", "军团"); }
PICTURE(mine_fight, "league", 6) {
  Mine("果冻矿", "抢夺矿产");
  TapSoon("确定", 3.6f);
}
