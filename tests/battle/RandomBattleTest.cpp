/*
 * Builds battles from random numbers and lets them run, to show that no mixture of lines makes a
 * battle stand still or report an error. Each seed fixes the script, the speed, the kind of battle
 * and the moments of skipping or leaving, so a failure can be played again from the seed in its
 * trace. Make writes the script through AddLine and Summon, Watch steps until an end, and Leave
 * then compares what is left in the scene. The generator is shared, so one more or one fewer draw
 * changes all that follows for a seed.
 */
#include "config/XmlSysConfig.h"
#include "engine/Random.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "entities/BattleTeam.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/SkillConst.h"
#include "entities/TinyRole.h"
#include "Fight.h"
#include "Showcase.h"

// Battles that nobody has thought of: whoever acts, with whatever, on whomever; some are skipped or left. For many more:
//   SEED=1000 COUNT=400 build/checked/test_battle --gtest_filter=RandomBattles.*
namespace {
using Numbers = std::vector<int>;

struct RandomBattles : Fight {
  // The upper bound is not drawn: OneIn(3) picks from 0, 1 and 2, and is true in a third of the
  // cases.
  static bool OneIn(int n) { return Random::Int(0, n) == 0; }
  // The list must not be empty, as there would be no index to draw.
  static int Any(const Numbers& of) { return of[static_cast<size_t>(Random::Int(0, static_cast<int>(of.size())))]; }
  static int FromEnvironment(const char* name, int otherwise) {
    const char* value = getenv(name);
    return value ? atoi(value) : otherwise;
  }

  static void AddLine(BattleSketch& battle, const Numbers& units, const Numbers& skills) {
    // A type is drawn as often as it is listed: type 1 has four of the 21 places.
    const Numbers effects = {1, 1, 1, 1, 2, 3, 4, 5, 6, 7, 8, 11, 13, 50, 100, 112, 131, 141, 151, 200, 201};
    std::set<int> targets;
    // Up to four draws, and the set drops repeats, so a line may have fewer targets or none.
    for (int i = Random::Int(0, 5); i > 0; --i) targets.insert(Any(units));
    // The second draw happens only if the first fails: skill 1 in 1/3 of the lines, skill 2 in 2/3
    // * 1/8 = 1/12, and one from the list in the remaining 7/12.
    const int skill = OneIn(3) ? 1 : OneIn(8) ? 2 : Any(skills);
    BattleLine& line =
        battle.Act(OneIn(12) ? 0 : Any(units), skill, {targets.begin(), targets.end()}, Random::Int(-400, 150));
    line.round = Random::Int(0, 10);
    for (auto& effect : line.list) {
      effect->attackType = Any(effects);
      if (OneIn(6)) effect->magicId = Random::Int(1, 9999);
      // Together with the next line this gives effects with no number, with one, or with two.
      if (OneIn(6)) effect->hp.clear();
      if (OneIn(6)) effect->hp.push_back(-30);
    }
    if (OneIn(8) && !line.defencers.empty()) line.defencers[0]->buff = {New<RoleBuffEffectSnap>()};
    if (OneIn(20)) line.list.clear();
    if (OneIn(20)) line.defencers.clear();
    // Lines of attacker 0 may have no attacker, and Summon needs one to know the side.
    if (OneIn(15) && line.attacker) Summon(battle, line);
  }
  static void Summon(BattleSketch& battle, BattleLine& line) {
    line.round = 0, line.attacker->roleId = 9999;
    auto& side = line.attacker->isLeft ? battle.waves.back()->left : battle.waves.back()->right;
    if (OneIn(5)) return;  // there is no creature
    side->pet = New<Attacker>(*side->attackerSnap[0]);
    side->pet->roleId = 700;
    // The copied Attacker still points to the fighter's own roleInfo. Without a copy of that too,
    // the new model would be given to the fighter as well.
    side->pet->roleInfo = New<TinyRole>(*side->pet->roleInfo);
    side->pet->roleInfo->modelId = OneIn(5) ? 0 : 1009;
  }
  static BattleSketch Make() {
    // Besides the rows of the table, which must be loaded by now, these ids are always among the
    // choices.
    Numbers skills = {3, 900, 901, 31999}, left;
    for (const auto& row : XmlSysConfig::SkillList()) skills.push_back(row->id);
    BattleSketch battle;
    // Each step is at least 1, so no id comes twice on a side.
    for (int id = Random::Int(1, 4); left.size() < 5; id += Random::Int(1, 5)) {
      battle.Left(id, 1500).anger = OneIn(2) ? 100 : 0;
      left.push_back(id);
    }
    for (int wave = Random::Int(1, 4); wave > 0; --wave) {
      // The left side goes on through all waves, while each wave has four enemies of its own. The
      // fallen stay in the list, so lines may also name units that are dead.
      Numbers units = left;
      for (int id = 1000 + Random::Int(1, 8); units.size() < left.size() + 4; id += Random::Int(1, 4)) {
        battle.Right(id, 1500).roleInfo->npcType = OneIn(6);
        units.push_back(id);
      }
      for (int line = 0; line < 12; ++line) AddLine(battle, units, skills);
      if (wave > 1) battle.NextWave();
    }
    return battle;
  }

  // Until it ends, is left, or stands still for longer than any line takes.
  void Watch() {
    const double start = Clock::Game();
    // 1e9 lies beyond any run and means never.
    double skip = OneIn(3) ? start + Random::Int(5, 60) : 1e9;
    const double leave = OneIn(4) ? start + Random::Int(3, 60) : 1e9;
    std::pair<int, int> at;
    double since = start;
    ASSERT_TRUE(RunUntil(
        [&] {
          Live& live = Replay();
          if (auto now = std::pair(live.currBattleFieldWave, live.roundIndex); now != at)
            at = now, since = Clock::Game();
          // After a skip the next one is set 1 to 39 seconds ahead, so several waves of a battle
          // may be skipped.
          if (Clock::Game() > skip && live.bf && live.bf != live.lastBf) {
            live.SkipBattle();
            skip = Clock::Game() + Random::Int(1, 40);
          }
          // A standstill also ends the wait, after 30 seconds without a new line. The check below
          // then fails and names the place.
          return Clock::Game() > leave || Clock::Game() > since + 30 || Open<BattleVictoryController>() ||
                 Open<SuperPvPEndController>() || Open<BattleFailController>();
        },
        900));
    const Rec<BattleLine> line = Replay().Line();
    EXPECT_LE(Clock::Game(), since + 30) << "stands in wave " << at.first << " at line " << at.second << ", skill "
                                         << (line && line->attacker ? line->attacker->skillId : 0);
  }
};

TEST_F(RandomBattles, EndAllTheSame) {
  Showcase::AddRows();
  const int first = FromEnvironment("SEED", 1), end = first + FromEnvironment("COUNT", 12);
  // Stops at the first seed that fails, before a broken state can spoil the next ones.
  for (int seed = first; seed < end && !HasFailure(); ++seed) {
    SCOPED_TRACE("SEED=" + std::to_string(seed));
    // Must come before Make, which draws the whole script.
    Random::Seed(static_cast<uint64_t>(seed));
    const BattleSketch battle = Make();
    UserInstance::instance->battleSpeed = OneIn(2) ? 1 : 2;
    using enum RoleExecuteType;
    const RoleExecuteType kinds[] = {PVE_WAR, PVE_WAR,     PVE_CHALLENGE,     PVE_STARPVE,
                                     PVP_PK,  SUPER_PVP_A, LEAGUE_TRIAL_PVP_C};
    Enter(battle, kinds[Random::Int(0, std::size(kinds))]);
    Watch();
    EXPECT_EQ(ReportCount(), 0) << LastReport();
    Leave();
  }
}
}  // namespace
