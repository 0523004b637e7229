#include "Fight.h"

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
}  // namespace
