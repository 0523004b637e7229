/*
 * Runs the two stages of a fight for a mine: first the guardian with its strip of health, then the
 * list of defenders. Both views read one shared mine record, and who may attack follows from the
 * player's role in it. When the guardian's health reaches 0, its view moves the mine's attackType
 * on. The list puts the defenders in order and gives each row the number of attacks the player has
 * left. From either stage an attack goes out as a request whose reply starts the battle of the
 * matching kind.
 */
#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/PetConfig.h"
#include "features/league/mines/LeagueSnatchMineView.h"
#include "requests/ReqLeagueMonsterBattle.h"
#include "ui/ModelAnchor.h"
#include "ui/View.h"

// Both phases of the fight for a mine, and how the fights begin.
namespace {
constexpr int kFights = LeagueMine::LEAGUE_MINE_DEFENED_TIMES;  // that a defender can take
// Neither the manager nor its mine is checked for null, so both must be set before one of these
// views is filled or tapped.
LeagueMine& Mine() { return *LeagueMineInfoMgr::leagueMineInfoMgr->LeagueMine; }
LeagueMineInfoMgr::Role MyRole() { return LeagueMineInfoMgr::RoleIn(Mine()); }
}  // namespace

// --- The guardian

void LeagueMineBattleMonster::init(int monsterId, const Rec<LeagueMineBossRecord>& boss,
                                   const LeagueMineUiInfo& counts) {
  // The record must be in place before the strip is drawn, since initBloodStrip works on this
  // member. A blow of 0 just draws the present health, and moves the phase on if that is already
  // 0.
  leagueMineBossRecord = boss;
  initBloodStrip(0);
  if (auto row = XmlSysConfig::FindLeagueMonsterById(monsterId)) {
    // The zoom is a percentage: a zoomRate of 150 gives a scale of 1.5. A model without a pet row
    // keeps scale 1.
    const auto pet = XmlSysConfig::PetConfig().Find([&](auto& p) { return p->modelId == row->modelId; });
    ModelAnchor::Show(bossPos->Place(), {.path = GameTool::GetRoleModelPath(fmt::format("M{}", row->modelId)),
                                         .fallbacks = {GameTool::GetRoleModelPath("M2")},
                                         .scale = pet ? static_cast<float>(pet->zoomRate) / 100 : 1,
                                         .angles = {0, 150, 0}});
  }
  // attackTimes counts what is left, so the label shows what is used: with 5 at most and 2 left it
  // reads 3/5.
  numLabel->SetText(fmt::format("攻击{}/{}", counts.maxTimes - counts.attackTimes, counts.maxTimes));
  if (auto screen = LeagueSnatchMineView::instance())
    screen->CountPhase(countDownStatusLabel, countDownLabel, "神兽战斗倒计时：", counts.minutes);
  attackObj->SetActive(MyRole() == LeagueMineInfoMgr::Attacker);
}

// At 0 the defenders' phase begins, also when a blow was stronger than what was left.
void LeagueMineBattleMonster::initBloodStrip(int64_t reduceHpValue) {
  // Without a boss record there is nothing to draw, and the phase stays as it is.
  if (!leagueMineBossRecord) return;
  LeagueMineBossRecord& boss = *leagueMineBossRecord;
  // With 500 health left, a blow of 800 gives -300, which is clamped to 0. The result is written
  // into the record, so blows add up from call to call.
  boss.hp = std::clamp<int64_t>(boss.hp - reduceHpValue, 0, boss.maxHp);
  // The division is done in double because large 64-bit values would lose digits as floats. The
  // lower bound of 1 keeps a maxHp of 0 from dividing by zero.
  progressbar->SetValue(
      static_cast<float>(static_cast<double>(boss.hp) / static_cast<double>(std::max<int64_t>(boss.maxHp, 1))));
  hpLabel->SetText(fmt::format("{}/{}", boss.hp, boss.maxHp));
  // The phase moves on from the idle guardian alone; a mine that is already in a later phase is
  // left there.
  if (boss.hp == 0 && Mine().attackType == LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE)
    Mine().attackType = LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL;
}

void LeagueMineBattleMonster::onClickAttackBtn() {
  ReqLeagueMonsterBattle().StartFight(On(this, BattleStart::As(RoleExecuteType::PVE_LEAGUE_MINE_MONSTER)),
                                      Mine().mineId, Mine().leagueId);
}

// --- The defenders

class MineDefendPlayer : public Component {
 public:
  FIELD(UITexture, headIconTexture);
  FIELD(Label, name);
  FIELD(Label, level);
  FIELD(Sprite, attack);
  FIELD(SceneObject, attackOver);
  FIELD(Label, winTimes);
  FIELD(Label, failTimes);
  HANDLER(onClickAttack);
  void init(const Rec<LeagueDefendInfor>& defender, int64_t attackTimes);

 private:
  // Takes the base look, so that a real player and a configured default defender are drawn by the
  // same code.
  void Look(const LeagueDefaultArmy& look);
  Rec<LeagueDefendInfor> leagueDefendInfor;
  int64_t attackTimes_ = 0;  // that the player has left
};

namespace {
COMPONENT(LeagueMineBattleMonster);
COMPONENT(LeagueMineBattleTeam);
COMPONENT(MineDefendPlayer);
// defendTimes counts won and lost fights together, so a defender who won them all is tired too.
bool IsTired(const LeagueDefendInfor& defender) { return defender.defendTimes >= kFights; }
}  // namespace

void LeagueMineBattleTeam::init(const List<LeagueDefendInfor>& defenders, const LeagueMineUiInfo& counts) {
  const auto& rules = UserInstance::instance->leagueDyamicInfo;
  // The rules may not have arrived yet; the goal then reads 0.
  battleNumbers->SetText(fmt::format("进攻胜利 : {}/{}", Mine().defendFailTimes, rules ? rules->armyWinTimes : 0));
  if (auto screen = LeagueSnatchMineView::instance()) {
    if (MyRole() == LeagueMineInfoMgr::Attacker)
      screen->sanchStatusLabel->SetText(fmt::format("剩余战斗次数 : {}", counts.attackTimes));
    screen->CountPhase(countDownStatusLabel, countDownLabel, "军团战斗倒计时：", counts.minutes);
  }
  FillGrid<MineDefendPlayer>(
      grid, teamMemberItem, classfiyTeamMember(defenders),
      [&](MineDefendPlayer& row, const Rec<LeagueDefendInfor>& d) { row.init(d, counts.attackTimes); });
}

// The highest first; whoever can still be fought takes the place of one who cannot.
List<LeagueDefendInfor> LeagueMineBattleTeam::classfiyTeamMember(List<LeagueDefendInfor> all) {
  // The swaps below rely on this order: the first fit defender found is also the strongest one
  // left.
  std::ranges::sort(all, std::greater(), [](auto& d) { return d->level; });
  for (auto i = all.begin(); i != all.end(); ++i) {
    if (!IsTired(**i)) continue;
    // With tired 50, tired 40 and fit 30, the first step swaps 50 with 30 and the result is 30,
    // 40, 50. The fit ones keep their order by level, while the tired ones may lose theirs.
    auto fit = std::find_if(i, all.end(), [](auto& d) { return !IsTired(*d); });
    if (fit != all.end()) std::iter_swap(i, fit);
  }
  return all;
}

void MineDefendPlayer::init(const Rec<LeagueDefendInfor>& defender, int64_t attackTimes) {
  // attackTimes_ has to be set before Look, which picks the attack sprite by it.
  leagueDefendInfor = defender, attackTimes_ = attackTimes;
  const LeagueDefendInfor& d = *defender;
  // A negative id belongs to a default defender, whose name, icon and level come from the
  // configuration. If no row matches, the look is left untouched.
  if (d.playerId >= 0) Look(d);
  else if (auto row = XmlSysConfig::LeagueDefaultArmys().Find([&](auto& r) { return r->playerId == d.playerId; }))
    Look(*row);

  attackOver->SetActive(IsTired(d));
  // Without the collider a tired defender takes no taps, so onClickAttack isn't reached from his
  // row.
  Get<TapArea>()->SetCollider(!IsTired(d));
  if (!IsTired(d)) return;
  // Of 3 fights with 2 won, the row shows 2 and 1; for an attacker the swap makes it 1 and 2.
  int64_t won = d.defendWinTimes, lost = d.defendTimes - d.defendWinTimes;
  if (MyRole() == LeagueMineInfoMgr::Attacker) std::swap(won, lost);  // as the attackers see it
  winTimes->SetText(won), failTimes->SetText(lost);
}
void MineDefendPlayer::Look(const LeagueDefaultArmy& look) {
  headIconTexture->mainTextureLater(GameTool::GetBigHeadIconByItemId(look.headIcon));
  name->SetText(look.name);
  level->SetText(fmt::format("Lv.{}", look.level));
  attack->SetName(attackTimes_ ? "attack" : "attack_finish");
}

void MineDefendPlayer::onClickAttack() {
  const LeagueMine& mine = Mine();
  // The refusals go from role to phase to attacks left, and each returns before a request is sent,
  // so the player reads the first reason that applies.
  if (MyRole() == LeagueMineInfoMgr::Defender) return Toast("您是军团守护成员！");
  if (MyRole() != LeagueMineInfoMgr::Attacker) return Toast("您不是进攻军团成员！");
  if (mine.attackType == LeagueMine::LEAGUE_MINE_DEFAULT_ARMY_FAIL)
    return Toast("今日军团已防守成功,请明日再来抢夺!!!");
  if (!attackTimes_) return Toast("您已没有攻击次数！");
  const int64_t id = leagueDefendInfor->playerId;
  // Default defenders are asked for by id alone, while a player's army also needs the mine.
  if (id < 1)
    ReqLeagueMonsterBattle().StartFightDefaultArmy(
        On(this, BattleStart::As(RoleExecuteType::PVP_LEAGUE_MINE_DEFAULT_TEAM)), id);
  else
    ReqLeagueMonsterBattle().StartFightPlayerArmy(On(this, BattleStart::As(RoleExecuteType::PVP_LEAGUE_MINE_TEAM)),
                                                  mine.mineId, id);
}
