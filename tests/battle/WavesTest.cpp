/*
 * Plays sketched battles on a test HUD and checks how a battle gets from wave to wave and to its
 * end screen. A test builds a BattleSketch, hands it to Enter, steps the game with RunUntil and
 * then looks at Replay, Hud or the screen that opened. Outgoing calls pile up in a list that Asked
 * turns into text and empties, so it has to be read at each stage to tell a new request from an
 * old one. Where a test plays several battles, Leave ends one before Enter begins the next.
 */
#include "battle/AutoClickController.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "Fight.h"

namespace {
struct Waves : Fight {
  // What was asked for since the last time: each function with its numbers.
  std::string Asked() {
    std::string all;
    for (const PendingCall& call : asked) {
      Message m;
      // The numbers are not read off the call itself: it writes them into a message, which is then
      // decoded like a received one.
      call.write(m);
      ReceiveMsg numbers(m.FormatLocal());
      // The name loses its first two characters. The first number is read as a long and the rest
      // as ints for as long as four bytes are left, so a long 77 followed by the ints 1 and 5
      // gives "77 1 5".
      all += (all.empty() ? "" : "; ") + std::string(call.name.substr(2)) + " " + std::to_string(numbers.ReceiveLong());
      while (numbers.Left() >= 4) all += " " + std::to_string(numbers.ReceiveInt());
    }
    asked.clear();
    return all;
  }
  // In each wave unit 1 takes 100 from an enemy that has 100, so a single action ends the wave.
  static BattleSketch TwoWaves() {
    BattleSketch battle;
    battle.Left(1);
    battle.Right(1001, 100);
    battle.Act(1, 1, {1001}, -100);
    battle.NextWave();
    battle.Right(1002, 100);
    battle.Act(1, 1, {1002}, -100);
    return battle;
  }
};

TEST_F(Waves, EachKindOfBattleAsksItsOwnFunction) {
  using enum RoleExecuteType;
  // An empty text means that nothing may be asked at that stage. PVE_DREAM_TOWER gets its first
  // wave unasked and requests only the second, while the PVP kinds request nothing after their
  // first.
  const std::tuple<RoleExecuteType, const char*, const char*> kinds[] = {
      // the first wave with pet 5, and the next one, where there is any
      {PVE_WAR, "BattleCareerHandler.pveNext 77 1 5", "BattleCareerHandler.pveNext 77 2 5"},
      {PVE_CHALLENGE, "PVEChallengeHandler.nextFight 77 1 5", "PVEChallengeHandler.nextFight 77 2 5"},
      {PVE_STARPVE, "PlayerStarHandler.nextFight 77 5", "PlayerStarHandler.nextFight 77 2"},
      {PVE_LEAGUE_PATROL, "LeagueTaskHandler.nextFight 77 5", "LeagueTaskHandler.nextFight 77 5"},
      {PVE_DREAM_TOWER, "", "BattleCareerHandler.pveNext 77 2 5"},
      {PVP_PK, "BattleArenaHandler.nextFight 77 5", ""},
      {PVP_ROB, "BattleRobHandler.nextFight 77 5", ""},
      {PVP_PK_REPLAY, "", ""},
      {SUPER_PVP_C, "SuperBattleArenaHandler.nextFightC 77", ""},
      {LEAGUE_TRIAL_PVP_A, "LeagueTrialHandler.nextFightA 77", ""}};
  const BattleSketch battle = TwoWaves();
  for (auto [type, first, next] : kinds) {
    SCOPED_TRACE(BattleType::Of(type).name);
    Enter(battle, type);
    Hud().pet = 5;
    // No request fetches the first wave here, so the count of delivered waves is moved on by hand
    // and the next request is answered with the second one.
    if (!*first) waves_ = 1;
    ASSERT_TRUE(RunUntil([&] { return Replay().bf; }));
    EXPECT_EQ(Asked(), first);
    // Which end screen opens depends on the kind of battle, so each of the three ends the wait.
    ASSERT_TRUE(RunUntil([&] {
      return Open<BattleVictoryController>() || Open<SuperPvPEndController>() || Open<BattleFailController>();
    }));
    EXPECT_EQ(Asked(), next);
    Leave();
  }
}

TEST_F(Waves, AWaveIsTakenOnceAndOnlyWhenItIsAwaited) {
  const BattleSketch battle = TwoWaves();
  Enter(battle);
  // Both sides stand by now, but no wave has been requested, so the record offered next must be
  // refused.
  RunUntil([&] { return Replay().teams[1]; });
  Replay().SetBattleField(battle.waves[0]);
  EXPECT_FALSE(Replay().bf) << "nobody has asked";
  Replay().Reconnection();
  EXPECT_EQ(Asked(), "") << "nor is there anything to ask again";
  waves_ = 9;  // the answer gets lost
  RunUntil([&] { return !asked.empty(); });
  // Empties the list, so that the check below sees the repeated request and not the first one.
  Asked();
  Replay().Reconnection();
  EXPECT_EQ(Asked(), "BattleCareerHandler.pveNext 77 1 0");
  Replay().SetBattleField(battle.waves[0]);
  const Rec<BattleField> first = Replay().bf;
  ASSERT_TRUE(first);
  // Now the second wave is awaited, which is the moment when a second copy of the first could be
  // mistaken for it.
  RunUntil([&] { return !asked.empty(); });  // the next one
  Replay().SetBattleField(battle.waves[0]);  // a late copy does not take its place
  EXPECT_EQ(Replay().bf, first);
  Replay().SetBattleField(battle.waves[1]);
  EXPECT_EQ(Replay().bf, battle.waves[1]);
  EXPECT_EQ(Replay().totalRound, 1);
}

TEST_F(Waves, ALessonThatNobodyShowsHoldsNothing) {
  const BattleSketch battle = TwoWaves();
  // Held by value, so the comparison at the end notices a change made to the guide in the
  // meantime.
  const PlayerGuiderInfo before = UserInstance::Guider().Current();
  Enter(battle, RoleExecuteType::PVE_WAR, 4);
  EXPECT_TRUE(RunUntil([&] { return Replay().bf; }));
  EXPECT_EQ(UserInstance::Guider().Current(), before);
}

TEST_F(Waves, RunByThemselvesTheyAreSkipped) {
  const BattleSketch battle = TwoWaves();
  *AutoClickController::isAutoClick = true;
  Enter(battle);
  ASSERT_TRUE(RunUntil([&] { return Open<BattleVictoryController>(); }, 20));
  // The count shows that both waves were gone through and the victory did not come from leaving
  // the second out.
  EXPECT_EQ(Replay().currBattleFieldWave, 2);
  EXPECT_EQ(TestHud::said->find("round1"), std::string::npos) << "no line was played";
  Leave();
  Enter(battle, RoleExecuteType::PVE_LEAGUE_PATROL);
  EXPECT_TRUE(RunUntil([&] { return TestHud::said->ends_with("round1 "); })) << "only the story goes on by itself";
}

TEST_F(Waves, AMatchOfThreeIsWonByTwo) {
  using enum RoleExecuteType;
  // The tally decides and not the last battle: 2 to 1 is a victory even though the last one was
  // lost. In a replay the last battle is added first, so 1 to 1 with a last win becomes 2 to 1,
  // and 0 to 2 with a last win stays a defeat at 1 to 2.
  struct {
    RoleExecuteType type;
    int won, lost;  // a replay counts its last battle by itself
    bool wonLast, victory;
  } cases[] = {{SUPER_PVP_C, 2, 1, false, true},        {SUPER_PVP_C, 1, 2, true, false},
               {SUPER_PVP_REPLAY_C, 2, 0, false, true}, {SUPER_PVP_REPLAY_C, 0, 2, true, false},
               {LEAGUE_TRIAL_PVP_C, 2, 1, false, true}, {LEAGUE_TRIAL_PVP_REPLAY_C, 1, 1, true, true}};
  for (auto& c : cases) {
    SCOPED_TRACE(BattleType::Of(c.type).name);
    BattleSketch last;
    last.Left(1), last.Right(1001, 100);
    last.Act(1, 1, {1001}, -100);
    last.leftWins = c.wonLast;
    match = New<SuperPvpBattleInfo>();
    match->winTimes = c.won, match->failTimes = c.lost;
    Enter(last, c.type);
    BattleInstance::instance->superPvpBattleInfo = match;
    ASSERT_TRUE(RunUntil([] { return Open<BattleVictoryController>() || Open<BattleFailController>(); }));
    // One of the two screens is known to be open, so false here stands for the defeat screen.
    EXPECT_EQ(Open<BattleVictoryController>(), c.victory);
    Leave();
  }
}

TEST_F(Waves, ALostBattleMayGoOnOnce) {
  BattleSketch battle;
  battle.Left(1, 100);
  // Unit 2 is never struck. The defeat comes from leftWins, not from an empty side.
  battle.Left(2, 100);
  battle.Right(1001);
  battle.Act(1001, 1, {1}, -100);
  battle.leftWins = false;
  battle.waves[0]->revive = true;
  Enter(battle);
  ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(Hud().revive); }));
  EXPECT_TRUE(Replay().GetChara(1, true)->IsDead());
  EXPECT_FALSE(Open<BattleFailController>());
  asked.clear();
  waves_ = 0;  // the same record again, where she now stands up to be struck once more
  // With the flag off, the second defeat makes no further offer and goes on to the defeat screen.
  battle.waves[0]->revive = false;
  Hud().revive();
  EXPECT_EQ(Asked(), "BattleCareerHandler.pveRevive 77");
  // Read before the game steps again, since the repeated record will strike her down once more.
  EXPECT_EQ(Replay().GetChara(1, true)->hp, 100);
  ASSERT_TRUE(RunUntil([&] { return Open<BattleFailController>(); }));
}

// What no server should send stops nothing.
TEST_F(Waves, OddLinesEndToo) {
  BattleSketch battle;
  battle.Left(1);
  battle.Left(2).pos = 99;
  battle.Right(1001);
  // A full strength of zero would be a divisor of zero wherever a share of it is worked out.
  battle.Right(1002).hpMax = 0;
  battle.Act(1, 101, {}, 0);                                // a skill without a target
  battle.Act(1, 105, {}, 0);                                // also one that runs there
  battle.Act(1, 1, {}, 0);                                  // an attack without one
  battle.Act(1, 31999, {1001}, -5);                         // an unknown skill
  battle.Act(1, 1, {1001}, 0);                              // no change
  battle.Act(1, 1, {1001}, -5).defencers[0]->roleId = 555;  // nobody
  battle.Act(77, 1, {1001}, -5);                            // by nobody
  battle.Act(1, 901, {}, 0);                                // back, without another form
  battle.Act(1, 1, {1}, -5);                                // herself
  battle.Act(1, 1, {2}, -5);                                // a friend
  battle.Act(1, 2, {}, 0);
  Enter(battle);
  // On failure the round index is printed, which tells at which of the odd lines the battle got
  // stuck.
  ASSERT_TRUE(RunUntil([&] { return Open<BattleVictoryController>(); }, 60)) << Replay().roundIndex;
}
}  // namespace
