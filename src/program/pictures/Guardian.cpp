/*
 * Shows the league's guardian, mall and mines by opening a screen and queuing taps on captions.
 * The delays of one picture are counted from the same moment, so a chain of taps needs rising
 * numbers. Two mine pictures also reach into the server's stored data through OfMine and change it
 * while the screen is open, then make the screen move on or open it again.
 */
#include "entities/LeagueMineConf.h"
#include "features/league/guardian/LeagueMagicalPowerController.h"
#include "features/league/guardian/LeagueMallController.h"
#include "features/league/guardian/LeagueMonsterShowController.h"
#include "features/league/mines/LeagueMineMainController.h"
#include "features/league/mines/LeagueSnatchMineView.h"
#include "program/Pictures.h"
#include "program/PlayAs.h"
#include "server/game/Days.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "ui/UIManager.h"

// The league's guardian, its mall and the mines, as their chief sees them.
namespace {
void Guardian(const char* tab = nullptr) {
  UIManager::NextMoudle(New<LeagueMonsterShowController>());
  if (tab) TapSoon(tab);
}
void Mine(const char* name, const char* tab = nullptr) {
  UIManager::NextMoudle(New<LeagueMineMainController>());
  TapSoon(name);
  // Waits until 2.4, as the caption belongs to the mine that the tap before it opens.
  if (tab) TapSoon(tab, 2.4f);
}
template <class T>
T& OfMine(const char* what) {  // what the server knows of a mine
  // "1002.army" becomes the key "mines.1002.army". The result is a reference into the store, so
  // callers change the server's data in place. T must be the type kept under that key.
  return PlayedAccount().world.kept.Get<T>(std::string("mines.") + what);
}
}  // namespace

PICTURE(guardian, "league", 3) { Guardian(); }
PICTURE(guardian_level, "league", 3) { Guardian("升级"); }
PICTURE(guardian_tips, "league", 3) { Guardian("说明"); }
// The caption looked for is the level itself, so this depends on the played account showing Lv.42.
PICTURE(guardian_equipment, "league", 3) { Guardian("Lv.42"); }
PICTURE(guardian_skills, "league", 3) { Guardian("技能"); }
PICTURE(guardian_grade, "league", 3) { Guardian("转生"); }
PICTURE(guardian_looks, "league", 4) { Guardian("形象"); }
PICTURE(guardian_powers, "league", 3) { Guardian("神通"); }
PICTURE(guardian_gives, "league", 3) { UIManager::NextMoudle(New<LeagueMagicalPowerController>()); }
PICTURE(league_mall, "league", 3) { GlobalManager::instance->leagueMallController->Show(); }
PICTURE(league_mall_count, "league", 4) {
  GlobalManager::instance->leagueMallController->Show();
  TapSoon("神兽果实");
}
PICTURE(mines, "league", 3) { UIManager::NextMoudle(New<LeagueMineMainController>()); }
PICTURE(mine_rules, "league", 4) {
  UIManager::NextMoudle(New<LeagueMineMainController>());
  TapSoon("规则");
}
PICTURE(mine, "league", 4) { Mine("果冻矿"); }
PICTURE(mine_guardian, "league", 5) { Mine("巧克力矿", "神兽"); }
PICTURE(mine_army, "league", 5) { Mine("巧克力矿", "军团"); }
PICTURE(mine_fight, "league", 6) {
  Mine("果冻矿", "抢夺矿产");
  TapSoon("确定", 3.6f);
}
PICTURE(mine_defenders, "league", 7) {  // two of them have fought three times
  Mine("果冻矿", "抢夺矿产");
  TapSoon("确定", 3.6f);
  // 4.8 lies after the confirming tap at 3.6, because the snatch view must be there when its
  // instance is used below.
  PersistInstance::DelayExecute(4.8f, [] {
    auto& army = OfMine<List<LeagueDefendInfor>>("1002.army");
    // Needs at least four defenders. The second and the fourth have fought three times, and the
    // fourth won two of these.
    army[1]->defendTimes = army[3]->defendTimes = 3, army[3]->defendWinTimes = 2;
    // Four agrees with the army if the second defender won nothing: 3 losses there and 3 - 2 = 1
    // for the fourth.
    OfMine<Rec<LeagueMine>>("1002.mine")->defendFailTimes = 4;
    OfMine<Rec<LeagueMine>>("1002.mine")->attackType = LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL;
    // Comes last, so that the next phase is entered with the changed numbers in place.
    LeagueSnatchMineView::instance()->GotoNextPhase();
  });
}
PICTURE(mine_raided, "league", 6) {  // another league comes for the player's mine
  UIManager::NextMoudle(New<LeagueMineMainController>());
  PersistInstance::DelayExecute(1, [] {
    const auto& mine = OfMine<Rec<LeagueMine>>("1003.mine");
    // The mine now belongs to the player's league, with league 1 as the attacker.
    mine->leagueId = PlayedAccount().player->leagueId, mine->attackLeagueId = 1;
    OfMine<int64_t>("1003.ends") = server::World::Now() + server::Days::kDay;
    // Opened a second time so that the screen is made anew after the changes.
    UIManager::NextMoudle(New<LeagueMineMainController>());
  });
  // Counted from the start, so it falls two seconds after the second opening.
  TapSoon("巧克力矿", 3);
}
