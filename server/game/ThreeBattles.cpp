/*
 * Runs a match as three separate RunningBattles, numbered 0 to 2, and carries its state from one
 * request to the next. The match and the number of the battle that comes next lie in the player's
 * kept values, so a new ThreeBattles object goes on where the last one stopped. Start checks the
 * order and lines both sides up. Next plays the battle on, and at its end counts the result, keeps
 * the replay and lets the following battle begin.
 */
#include "server/game/ThreeBattles.h"

#include "engine/Texts.h"
#include "requests/ReqSuperPvpRecord.h"
#include "server/game/Feature.h"
#include "server/game/Replays.h"
#include "server/game/SuperTeams.h"
#include "server/game/Tables.h"

namespace server {
namespace {
constexpr int kNoEnemy = 30015, kNotNow = 30006, kNobody = 30009;

// The characters of a team that nobody plays.
Rec<TeamPosInfo> NobodysTeam(const SuperPvpNpcTeamConf& row, int part) {
  const std::string texts[] = {row.heroDefendA, row.heroDefendB, row.heroDefendC};
  const std::vector<int> ids = Texts::Ints(texts[part]);
  List<NpcRole> monsters;
  // The place in the list becomes the position, so an id without a role leaves a gap and does not
  // move the others up: of the ids 5, 0, 7, with no role 0, the monsters stand at 0 and 2.
  for (size_t pos = 0; pos < ids.size(); ++pos) {
    const auto role = XmlSysConfig::SuperPvpNpcRoles().Find([&](auto& r) { return r->roleId == ids[pos]; });
    if (!role) continue;
    auto monster = New<NpcRole>();
    monster->roleId = role->roleId, monster->modelId = role->modelId, monster->name = role->name;
    monster->roleClass = role->roleClass, monster->element = role->element, monster->skillId = role->skillId;
    monster->level = row.level, monster->rebirth = role->rebirth, monster->pos = static_cast<int>(pos);
    monsters.push_back(monster);
  }
  return Battle::LineUp(monsters);
}

// The second battle's replay also names the third.
const Feature replays([](Functions& f) {
  f.On(&ReqSuperPvpRecord::PlayBack, [](Account& me, int64_t id) { return Replays::Of(me, id); });
  f.On(&ReqSuperPvpRecord::PlayBackSecond,
       [](Account& me, int64_t, int64_t id) { return std::tuple(Replays::Of(me, id), Replays::After(me, id)); });
});
}  // namespace

// Both references point into the player's kept values, so assigning to them changes the stored
// state itself. The kind keeps matches apart: "super" uses "match.super" and "match.super.part".
ThreeBattles::ThreeBattles(Account& me, const std::string& kind)
    : me_(me),
      kind_(kind),
      match_(me.kept.Get<Rec<SuperPvpBattleInfo>>("match." + kind)),
      part_(me.kept.Get<int32_t>("match." + kind + ".part")) {}

Rec<BattlePosInfo> ThreeBattles::Start(int part, int64_t enemyId, const RunningBattle::Boost& boost,
                                       const RunningBattle::Boost& enemyBoost) {
  // Battle 0 opens a new match and drops what was left of an old one. A later battle must name the
  // same enemy and be the one whose turn it is: while part_ is 1, a Start with 2 is refused.
  if (part == 0) match_ = New<SuperPvpBattleInfo>(), match_->enemyPlayerId = enemyId, part_ = 0;
  if (!match_ || match_->enemyPlayerId != enemyId || part_ != part) throw Refused{kNotNow, ""};
  RunningBattle::Setup battle{.kind = kind_ + std::to_string(part)};
  battle.boost = boost, battle.enemyBoost = enemyBoost;
  battle.own = Battle::LineUp(me_, SuperTeams::Heroes(me_, SuperTeams::Attack, part), true);
  // Looks at this team and those still to come, so that nobody begins with a full team A while his
  // team C is empty.
  for (int team = part; team < SuperTeams::kTeams; ++team)  // before a fight is used up
    if (Battle::LineUp(me_, SuperTeams::Heroes(me_, SuperTeams::Attack, team), true)->attackers.empty())
      throw Refused{kNobody, ""};
  if (enemyId < 0) {
    const auto npc = XmlSysConfig::SuperPvpNpcTeamConfs().Find([&](auto& row) { return row->playerId == enemyId; });
    if (!npc) throw Refused{kNoEnemy, ""};
    match_->enemyName = npc->name;
    battle.waves = {NobodysTeam(*npc, part)};
    return RunningBattle::Begin(me_, battle);
  }
  Account* enemy = me_.world.Find(enemyId);
  if (!enemy || !enemy->player || enemy == &me_) throw Refused{kNoEnemy, ""};
  match_->enemyName = enemy->player->name;
  battle.enemy = enemy, battle.enemyPet = SuperTeams::Pet(*enemy, SuperTeams::Defence, part);
  battle.waves = {Battle::LineUp(*enemy, SuperTeams::Heroes(*enemy, SuperTeams::Defence, part), false)};
  return RunningBattle::Begin(me_, battle);
}

std::tuple<Rec<BattleField>, Rec<SuperPvpBattleInfo>> ThreeBattles::Next(int part, int64_t progressId,
                                                                         const Ended& ended) {
  // The name must be built as in Start, "super1" for the second battle of "super", for both to
  // mean the same battle.
  RunningBattle battle(me_, kind_ + std::to_string(part), progressId);
  auto over = [&](BattleField& last) {
    last.result->star = last.record->leftWin ? Battle::Stars(battle.Own()) : 0;
    ++(last.record->leftWin ? match_->winTimes : match_->failTimes);
    // The replay id of the second battle waits as text in extral until the third is over, whose
    // replay is then kept together with it. Text that is no number counts as 0.
    const int64_t second = part == 2 ? Texts::ParseOr<int64_t>(match_->extral, 0) : 0;
    const int64_t id = Replays::Keep(me_, last, second);
    if (part == 0) match_->progressIdA = id;
    if (part == 1) match_->extral = std::to_string(id);
    // Moved on only when a battle has ended: after battle 0 it is 1, and only then does Start
    // accept battle 1.
    part_ = part + 1;
    if (part == 2 && ended) ended(last, *match_);
  };
  Rec<BattleField> field = battle.Next(1, SuperTeams::Pet(me_, SuperTeams::Attack, part), over);
  return {field, match_};
}
}  // namespace server
