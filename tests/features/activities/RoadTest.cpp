#include "hub/Road.h"
#include "server/game/Days.h"
#include "ui/ScreenNamed.h"

using ActivityRoad = Road;

TEST_F(ActivityRoad, ADayIsSignedAndStaysSo) {
  person.Tap("活动");
  ASSERT_TRUE(person.Sees("签到[ff4e00]12[-]天", 5)) << Texts();  // the 15th; two days were missed
  person.Tap("第15天");
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  person.Tap("确定");
  ASSERT_TRUE(person.Sees("签到[ff4e00]13[-]天", 5)) << Texts();
  person.Wait(1);  // the pop-up has gone
  person.Tap("第6天");
  person.Tap("确定");
  ASSERT_TRUE(person.Sees("签到[ff4e00]14[-]天", 5)) << Texts();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 20), 51);

  Restart();
  TapAt(38, 28);
  person.Tap("活动");
  EXPECT_TRUE(person.Sees("签到[ff4e00]14[-]天", 5)) << Texts();
}

TEST_F(ActivityRoad, WhoStaysPastMidnightHasANewDay) {
  const PlayerExtra& extra = *UserInstance::instance->playerExtra;
  UserInstance::instance->playerExtra->canAns = false;  // the quiz is done
  me().extra->sevenDays->dayMax = extra.sevenDays->dayMax = 2;
  person.Tap("活动");
  person.Tap("第15天");
  Confirm();
  ASSERT_TRUE(person.Sees("签到[ff4e00]13[-]天", 5)) << Texts();

  Clock::SetDevice(Clock::DeviceMs() + server::Days::kDay, 0);
  person.Wait(5);
  person.Tap("第16天");
  Confirm();
  EXPECT_TRUE(person.Sees("签到[ff4e00]14[-]天", 5)) << Texts();
  Back();
  person.Wait(3);
  EXPECT_TRUE(extra.canAns);
  EXPECT_EQ(extra.sevenDays->dayMax, 3);
}

TEST_F(ActivityRoad, TheFundIsBoughtAndPays) {
  person.Tap("福利");
  person.Tap("开服基金");
  person.Tap("马上购买");
  ASSERT_TRUE(person.Sees("已购买", 5)) << Texts();
  TapAt(248, 467);  // the first card: level 10
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  person.Tap("确定");
  EXPECT_TRUE(person.Sees("已经领取了[ff4e00]500钻石", 5)) << Texts();
  EXPECT_EQ(UserInstance::UserData()->diamond, 30000 - 1000 + 500);

  Back();
  Restart();
  person.Tap("福利");
  person.Tap("开服基金");
  EXPECT_TRUE(person.Sees("已经领取了[ff4e00]500钻石", 5)) << Texts();
  EXPECT_TRUE(person.Sees("已购买", 1));
}

TEST_F(ActivityRoad, TheThirdDayBringsSomebody) {
  me().extra->sevenDays->dayMax = 3, me().extra->sevenDays->status = 3;
  UserInstance::instance->playerExtra->sevenDays = New<SevenDays>(*me().extra->sevenDays);
  ScreenNamed("ActivityController").With("isShowSevenDaysFirst", true).AsWindow().Open();
  person.Tap("可领取");
  ASSERT_TRUE(person.WaitFor([] { return UIManager::getCurrUIController()->Name() == "GetSingleRoleConroller"; }, 5));
  person.Wait(6);
  person.TapAt({480, 60});
  ASSERT_TRUE(person.WaitFor([] { return UIManager::getCurrUIController()->Name() == "ActivityController"; }, 5));
  person.Wait(1);
  EXPECT_FALSE(Person::Find("可领取")) << Texts();
  EXPECT_EQ(me().extra->sevenDays->status, 7);
}
