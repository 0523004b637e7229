#include "battle/CloseCamera.h"
#include "Fight.h"
#include "Showcase.h"

namespace {
TEST_F(Fight, TheSmallestBattle) {
  BattleSketch battle;
  battle.Left(1);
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

// At both ends of the speeds. No line may wait for something that does not come.
TEST_F(Fight, EverythingOnceToTheEnd) {
  Showcase::AddRows();
  const BattleSketch battle = Showcase::Make();
  for (float speed : {1.f, 2.f}) {
    UserInstance::instance->battleSpeed = speed;
    Enter(battle);
    int line = -1, wave = 0;
    double since = 0;
    auto ended = [&] {
      const Live& live = Replay();
      if (live.roundIndex != line || live.currBattleFieldWave != wave) {
        if (wave > 0) EXPECT_LT(Clock::Game() - since, 12) << "wave " << wave << " line " << line;
        line = live.roundIndex, wave = live.currBattleFieldWave, since = Clock::Game();
      }
      return Open<BattleVictoryController>();
    };
    ASSERT_TRUE(RunUntil(ended, 400)) << "stands in wave " << wave << " at line " << line;
    Leave();
  }
}

// Wherever a wave is skipped, nothing of what was going on stays behind.
TEST_F(Fight, SkippedAtAnyMoment) {
  Showcase::AddRows();
  const BattleSketch battle = Showcase::Make();
  for (int moment = 0; moment < 20; ++moment) {
    SCOPED_TRACE(moment);
    UserInstance::instance->battleSpeed = moment % 2 ? 2 : 1;
    Enter(battle);
    Loop::StepFor(5 + 2.37 * moment, 0.02);
    ASSERT_TRUE(RunUntil([&] { return Replay().bf && Replay().bf != Replay().lastBf; }));
    Replay().SkipBattle();
    const CloseCamera& cameras = *ScenceInit::instance()->closeCamera;
    EXPECT_TRUE(cameras.mainCamera->Enabled());
    EXPECT_FALSE(cameras.Playing());
    EXPECT_FALSE(cameras.summonCamera->Object().Active());
    EXPECT_FALSE(Replay().summonChara);
    EXPECT_EQ(Clock::Scale(), BattleHud::ins().CurrSpeed());
    for (const Ref<Charactor>& unit : Replay().TeamOf(true).charactors) {
      EXPECT_TRUE(unit->Object().Active());
      EXPECT_LT(glm::distance(unit->Object().Position(), unit->stagePosition->Position()), 0.01f);
    }
    ASSERT_TRUE(RunUntil([&] {
      if (Replay().bf != Replay().lastBf && Replay().roundIndex == 0) Replay().SkipBattle();
      return Open<BattleVictoryController>();
    })) << "wave "
        << Replay().currBattleFieldWave;
    Leave();
  }
}
}  // namespace
