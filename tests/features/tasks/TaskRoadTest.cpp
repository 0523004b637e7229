#include "hub/Road.h"
#include "requests/ReqQuest.h"
#include "session/Declined.h"

// From the hub to the day's tasks: what was claimed and opened stays so when the server has started anew.
namespace {
using TaskRoad = Road;

TEST_F(TaskRoad, GatesAreWonTheTaskPaysAndAChestOpens) {
  person.TapThing("TASK");
  ASSERT_TRUE(person.Sees("30/", 5)) << Texts();  // activity
  EXPECT_TRUE(person.Sees("3/5", 1)) << Texts();
  me().Did(server::Deed::WonGate, 4);
  ASSERT_TRUE(person.Sees("5/5", 5)) << Texts();

  const int64_t gold = me().player->gold;
  Claim("全部领取");
  EXPECT_TRUE(person.Sees("65/", 2)) << Texts();
  EXPECT_EQ(me().player->gold, gold + 5000);
  Claim("领取");  // the chest for 50
  EXPECT_EQ(me().player->gold, gold + 25000);
  EXPECT_FALSE(Person::Find("领取")) << Texts();

  Restart();
  Back();
  person.TapThing("TASK");
  EXPECT_TRUE(person.Sees("65/", 5)) << Texts();
  EXPECT_FALSE(Person::Find("领取")) << Texts();
}

TEST_F(TaskRoad, AnAchievementGivesWayToItsNextStage) {
  me().kept.Drop("quests.achievements");  // he has claimed nothing yet
  person.TapThing("TASK");
  person.Tap("成就");
  ASSERT_TRUE(person.Sees("队伍等级达到5级", 5)) << Texts();
  Claim("全部领取");
  EXPECT_TRUE(person.Sees("副本获得300颗星星", 5)) << Texts();  // the first stage that he has not reached
  EXPECT_FALSE(Person::Find("队伍等级达到")) << Texts();
}

TEST_F(Journey, WhatHeDidBeforeATaskShowedCountsForIt) {
  Play("new");
  DeclineGuide();
  OpenHub();
  const auto& points = me().extra->lastingInfo->redPointInfo;
  ReqQuest().ReceiveAllDailyQuestAward({}, 0);  // for the login
  ASSERT_TRUE(person.WaitFor([&] { return !points->hasQuestDailyAward; }, 5));
  me().Did(server::Deed::Drew);
  person.Wait(2);
  EXPECT_FALSE(points->hasQuestDailyAward) << "he can't see it yet";
  me().GainExp(me().player->levelMaxExp);
  EXPECT_TRUE(person.WaitFor([&] { return points->hasQuestDailyAward; }, 5));
  person.Tap("点击任意位置继续");
  person.Wait(1);
  person.TapThing("TASK");
  ASSERT_TRUE(person.Sees("完成一次契约", 5)) << Texts();
  EXPECT_TRUE(person.Sees("1/1", 1)) << Texts();
}
}  // namespace
