/*
 * Plays whole battles in the stepped loop and checks what can be seen on the way. Each test writes
 * a script with BattleSketch, enters it, and waits with RunUntil for a moment it can recognise,
 * such as the next roundIndex or an open victory screen, before it looks at units, cameras and
 * bars. The script must be complete before Enter, since the fixture sends its waves from there as
 * they are asked for. Leave ends a battle and compares the number of objects with that of the
 * first Leave in the same test.
 */
#include "battle/CharactorState_Shift.h"
#include "battle/CloseCamera.h"
#include "battle/ReactionStates.h"
#include "battle/Runner.h"
#include "engine/Layers.h"
#include "engine/ui/UIRoot.h"
#include "Fight.h"
#include "Showcase.h"
#include "ui/MessageController.h"

namespace {
TEST_F(Fight, TheSmallestBattle) {
  BattleSketch battle;
  battle.Left(1);
  // The three blows add up to exactly these hit points: 500 - 200 - 200 - 100 = 0.
  battle.Right(1001, 500);
  battle.Act(1, 1, {1001}, -200);
  battle.Act(1, 101, {1001}, -200);
  battle.Act(1, 1, {1001}, -100);
  Enter(battle);
  ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(Replay().bf); }));
  EXPECT_EQ(Replay().GetChara(1001, false)->hp, 500);
  ASSERT_TRUE(RunUntil([&] { return Replay().roundIndex == 1; }));
  EXPECT_EQ(Replay().GetChara(1001, false)->hp, 300);
  ASSERT_TRUE(RunUntil([&] { return Open<BattleVictoryController>(); }));
  EXPECT_FALSE(Replay().GetChara(1001, false)) << "a beaten enemy is gone";
  EXPECT_EQ(*TestHud::said, "round1 round2 round3 ");
}

// Who acts next is seen by all, whatever the last skill's close-up still had to show.
TEST_F(Fight, ACloseupEndsWithItsLine) {
  BattleSketch battle;
  battle.Left(1);
  battle.Left(3);
  battle.Right(1001);
  battle.Act(1, 101, {1001}, -200);
  battle.Act(3, 1, {1001}, -200);
  battle.Act(3, 1, {1001}, -200);
  Enter(battle);
  // Opened before the close-up begins, to show that hiding the rest of the interface does not take
  // an open question away.
  Dialog().Show("提示", "是否退出", {}, {});
  const CloseCamera& cameras = *ScenceInit::instance()->closeCamera;
  ASSERT_TRUE(RunUntil([&] { return cameras.Playing(); }));
  EXPECT_TRUE(UIRoot::Current()->Pick({0, 0})) << "a question stays, to be answered";
  EXPECT_FALSE(cameras.mainCamera->Enabled());
  EXPECT_NE(Replay().GetChara(3, true)->Object().Layer(), Layers::Default) << "only the caster is shown";
  ASSERT_TRUE(RunUntil([&] { return Replay().roundIndex == 1; }));
  // One more frame, in which the cameras and layers may be set back after the line has changed.
  Loop::Step(0.02);
  EXPECT_FALSE(cameras.Playing());
  EXPECT_TRUE(cameras.mainCamera->Enabled());
  EXPECT_EQ(Replay().GetChara(3, true)->Object().Layer(), Layers::Default);
}

// She runs there, is struck in the other's place, and returns.
TEST_F(Fight, AProtectorStandsOnTheGroundBeforeWhomSheProtects) {
  BattleSketch battle;
  battle.Left(2);
  battle.Left(3);
  battle.Right(1001);
  BattleLine& line = battle.Act(1001, 1, {2, 3}, -30);
  // The effects stand in the order of the targets, so 2 is the one protected and 3 the one who
  // protects.
  line.list[0]->attackType = AttackEffect::TYPE_BE_PROTECT;
  line.list[1]->attackType = AttackEffect::TYPE_PROTECT;
  // A second line, so that roundIndex can reach 1 and show that the first is over.
  battle.Act(1001, 1, {2}, -30);
  Enter(battle);
  // Between lines there may be no runner, so it is tested before it is asked.
  ASSERT_TRUE(RunUntil([&] { return Replay().currentRunner && Replay().currentRunner->isIntervene; }));
  const Ref<Charactor> guarded = Replay().GetChara(2, true), protector = Replay().GetChara(3, true);
  ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(protector->Get<CharactorState_Protect>()); }));
  // In the space of the one she protects, y is the height above that unit's feet and z the
  // distance in front.
  const glm::vec3 place = guarded->Object().ToLocal(protector->Object().Position());
  EXPECT_NEAR(place.y, 0, 1e-4);
  EXPECT_GT(place.z, 0.2f);
  ASSERT_TRUE(RunUntil([&] { return Replay().roundIndex == 1; }));
  EXPECT_LT(glm::distance(protector->Object().Position(), protector->stagePosition->Position()), 0.01f);
}

// At both ends of the speeds. No line may wait for something that does not come.
TEST_F(Fight, EverythingOnceToTheEnd) {
  // The rows must be in the tables before the battle is entered, for its lines use skills that
  // only they define.
  Showcase::AddRows();
  const BattleSketch battle = Showcase::Make();
  for (float speed : {1.f, 2.f}) {
    UserInstance::instance->battleSpeed = speed;
    Enter(battle);
    int line = -1, wave = 0;
    double since = 0;
    // Serves as the end test and as a stopwatch: each change of line or wave checks how long the
    // last one took and starts anew. While wave is still 0 nothing is checked, so loading does not
    // count as a line.
    auto ended = [&] {
      const Live& live = Replay();
      if (live.roundIndex != line || live.currBattleFieldWave != wave) {
        if (wave > 0) EXPECT_LT(Clock::Game() - since, 12) << "wave " << wave << " line " << line;
        line = live.roundIndex, wave = live.currBattleFieldWave, since = Clock::Game();
      }
      return Open<BattleVictoryController>();
    };
    ASSERT_TRUE(RunUntil(ended, 400)) << "stands in wave " << wave << " at line " << line;
    // The second speed is also held against the object count of the first, which shows what a
    // whole battle leaves behind.
    Leave();
  }
}

TEST_F(Fight, LeftWhileABossComesOn) {
  BattleSketch battle;
  battle.Left(1);
  battle.Right(1010).roleInfo->npcType = 1;
  Enter(battle);
  // Leaving at this moment must not strand the boss's close-up, and Leave checks the scene for
  // leftovers.
  ASSERT_TRUE(RunUntil([] { return ScenceInit::instance()->closeCamera->bossCloseup->Object().Active(); }));
  Leave();
}

TEST_F(Fight, LeftWhileSomebodyTransforms) {
  BattleSketch battle;
  battle.Left(1).anger = 100;
  battle.Right(1001);
  battle.Act(1, 900, {}, 0);
  Enter(battle);
  // The unit may not be there yet in the first frames, hence the test before its state is read.
  ASSERT_TRUE(RunUntil([&] {
    return Replay().roundIndex == 0 && Replay().GetChara(1, true) &&
           Replay().GetChara(1, true)->Get<CharactorState_Shift>();
  }));
  ASSERT_TRUE(RunUntil([] { return ScenceInit::instance()->closeCamera->Playing(); }));
  Leave();
}

TEST_F(Fight, WhoWasSkippedIsAsWoundedAsTheServerSays) {
  BattleSketch battle;
  battle.Left(1), battle.Left(3, 100);
  battle.Right(1001);
  battle.Act(1001, 1, {1}, -300);
  battle.Act(1001, 1, {3}, -100);
  battle.Act(1, 1, {1001}, -1000);
  battle.NextWave();
  battle.Right(1002);
  battle.Act(1, 1, {1002}, -1000);
  Enter(battle);
  ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(Replay().bf); }));
  // No line has been played yet, so the hit points can only come from the records: 1000 - 300 =
  // 700 for the first, and 100 - 100 = 0 for the other.
  Replay().SkipBattle();
  auto hp = [&] { return std::pair(Replay().GetChara(1, true)->hp, Replay().GetChara(3, true)->hp); };
  EXPECT_EQ(hp(), std::pair(700.f, 0.f));
  // The skip ends only the first wave. The wounds have to be carried into the second.
  ASSERT_TRUE(RunUntil([&] { return Replay().currBattleFieldWave == 2; }));
  EXPECT_EQ(hp(), std::pair(700.f, 0.f));
}

TEST_F(Fight, BarsThatWereSwitchedOffStayOff) {
  BattleSketch battle;
  battle.Left(1), battle.Left(14);
  battle.Right(1001);
  battle.Act(1001, 1, {1}, -300);
  battle.Act(14, 114, {1}, 200);  // heals
  battle.Act(1, 1, {1001}, -10);
  Enter(battle);
  ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(Replay().bf); }));
  BattleHud::ins().SetShowsHp(false);
  ScenceInit::instance()->ShowBars(false);
  // By now one line has wounded and one has healed, and each could have brought a bar back: 1000 -
  // 300 + 200 = 900. The third line is there so that index 2 is reached.
  ASSERT_TRUE(RunUntil([&] { return Replay().roundIndex == 2; }));
  EXPECT_EQ(Replay().GetChara(1, true)->hp, 900);
  EXPECT_FALSE(BattleHud::ins().ShowsHp());
  EXPECT_FALSE(ScenceInit::instance()->hpBarPanel->ActiveSelf());
}

// Wherever a wave is skipped, nothing of what was going on stays behind.
TEST_F(Fight, SkippedAtAnyMoment) {
  Showcase::AddRows();
  const BattleSketch battle = Showcase::Make();
  for (int moment = 0; moment < 20; ++moment) {
    SCOPED_TRACE(moment);
    UserInstance::instance->battleSpeed = moment % 2 ? 2 : 1;
    Enter(battle);
    // From 5 seconds to 5 + 2.37 * 19 = 50.03, so the skips fall into different lines and into
    // different parts of them.
    Loop::StepFor(5 + 2.37 * moment, 0.02);
    // A field that equals lastBf is not to be skipped, so this waits for one that differs.
    ASSERT_TRUE(RunUntil([&] { return Replay().bf && Replay().bf != Replay().lastBf; }));
    Replay().SkipBattle();
    const CloseCamera& cameras = *ScenceInit::instance()->closeCamera;
    EXPECT_TRUE(cameras.mainCamera->Enabled());
    EXPECT_FALSE(cameras.Playing());
    EXPECT_FALSE(cameras.summonCamera->Object().Active());
    EXPECT_FALSE(Replay().summonChara);
    // Whatever had slowed or halted the clock must have given it back.
    EXPECT_EQ(Clock::Scale(), BattleHud::ins().CurrSpeed());
    // Units caught in a run or a leap, or hidden by a close-up, have to be back in their places
    // and visible.
    for (const Ref<Charactor>& unit : Replay().TeamOf(true).charactors) {
      EXPECT_TRUE(unit->Object().Active());
      EXPECT_LT(glm::distance(unit->Object().Position(), unit->stagePosition->Position()), 0.01f);
    }
    ASSERT_TRUE(RunUntil([&] {
      // Later waves are skipped as soon as they stand at their first line, so each round gets to
      // the victory screen quickly.
      if (Replay().bf != Replay().lastBf && Replay().roundIndex == 0) Replay().SkipBattle();
      return Open<BattleVictoryController>();
    })) << "wave "
        << Replay().currBattleFieldWave;
    Leave();
  }
}
}  // namespace
