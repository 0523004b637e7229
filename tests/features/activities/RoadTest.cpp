/*
 * Plays the activity screens by tapping captions and positions, then compares what is shown with
 * the server's account in me() and the client's copy in UserInstance. Both can be reached from
 * here, so some tests alter one or both sides before they tap. Where a test restarts and opens the
 * screen again, it shows that the result was stored and not just displayed. The waits between taps
 * give windows time to open and to go.
 */
#include "boot/platform/LoginStrategy.h"
#include "features/activities/ActivityTabs.h"
#include "hub/Road.h"
#include "requests/ReqOrder.h"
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
  // Day 6 is one of the missed days. Making it up adds one to the 13 that today's signing reached.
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
  // Server and client start from the same 2, so the 3 at the end comes from the change of day and
  // not from a difference between them.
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
  // This was set to false on the client's record, so true shows that the new day was carried into
  // it.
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
  // He has 30000, pays 1000 for the fund and gets 500 from the first card, which leaves 29500.
  EXPECT_EQ(UserInstance::UserData()->diamond, 30000 - 1000 + 500);

  Back();
  Restart();
  person.Tap("福利");
  person.Tap("开服基金");
  EXPECT_TRUE(person.Sees("已经领取了[ff4e00]500钻石", 5)) << Texts();
  EXPECT_TRUE(person.Sees("已购买", 1));
}

// All pages of the centre, one after the other: each gives something, and shows the same after a restart.
TEST_F(ActivityRoad, WhatTheCentreGaveStaysTaken) {
  using A = ActivityControl;
  struct {
    int page;
    // Captions to press in turn. Each is looked up afresh, so one that is listed twice presses the
    // first button that can be picked by then.
    std::vector<const char*> presses;
  } const pages[] = {{A::TYPE_开服基金, {"马上购买", "兑换"}},
                     {A::TYPE_节日活动, {"兑换"}},
                     {A::TYPE_VIP福利, {"立即领取"}},
                     {A::TYPE_邀请奖励, {"领取", "领取"}},
                     {A::TYPE_充值有礼, {"领取"}},
                     {A::TYPE_充值回馈, {"领取"}},
                     {A::TYPE_充值登陆, {"领取"}},
                     {A::TYPE_仙境礼包, {"抽 取", "抽 取"}},
                     {A::TYPE_人间礼包, {"抽 取"}},
                     {A::TYPE_消费返利, {"领取", "领取"}}};
  auto open = [this](int page) {
    UIManager::getGameObject()->GetInChildren<ActivityTabs>()->Choose(page);
    person.Wait(0.5);
    Ref<ActivityPanel> shown;
    for (auto& panel : UIManager::getGameObject()->GetAllInChildren<ActivityPanel>())
      if (panel->id == page) shown = panel;
    return shown;
  };
  // The status is asked for inside the first callback because the order's id is not known before.
  // The payment comes before the pages are opened, so that those which reward charging have
  // something to give.
  ReqOrder().CreateOrder(
      [](const Rec<OrderInfo>& order) { ReqOrder().QueryOrderStatus([](bool, int) {}, order->orderId); }, 1, 10102, "",
      "2,1,102");  // sixty diamonds
  Confirm();
  person.Tap("福利");
  person.Wait(1);
  std::map<int, std::string> before;
  for (auto& [page, presses] : pages) {
    const Ref<ActivityPanel> panel = open(page);
    for (const std::string caption : presses) {
      Ref<Button> button;
      // Keeps the first match, and checks that there is a caption before its text is read.
      for (auto& one : panel->Object().GetAllInChildren<Button>())
        if (!button && one->CanBePicked() && one->Caption() && one->Caption()->Text() == caption) button = one;
      ASSERT_TRUE(button) << caption << " among " << Texts(&panel->Object());
      button->Clicked({});
      if (page == A::TYPE_节日活动) person.Tap("确定"), person.Wait(1);
      // Buying the fund opens no award window, so there is nothing to confirm.
      if (caption == "马上购买") person.Wait(1);
      else Confirm();
    }
    // Read after the presses, so it holds the taken state that must come back after the restart.
    before[page] = Texts(&panel->Object());
  }
  Back();
  Restart();
  person.Tap("福利");
  person.Wait(1);
  for (auto& [page, texts] : before) EXPECT_EQ(Texts(&open(page)->Object()), texts);
}

TEST_F(ActivityRoad, AnAdvertisementDoublesTheDayThatWasTapped) {
  LoginStrategy::Current().Init();  // shows them
  UserInstance::instance->playerExtra->isOpenAd = true;
  person.Wait(1);
  person.Tap("活动");
  const int64_t had = me().Count(Award::TYPE_ITEM, 89);
  person.Tap("第6天");
  ASSERT_TRUE(person.Sees("双倍领取", 5)) << Texts();
  person.Wait(1);
  person.Tap("双倍领取");
  Confirm();
  EXPECT_TRUE(person.Sees("签到[ff4e00]13[-]天", 5)) << Texts();
  // Twice the three that day 6 gives by itself.
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 89), had + 6);

  person.Tap("第12天");
  person.Wait(1);
  person.Tap("确定");
  EXPECT_TRUE(person.Sees("签到[ff4e00]14[-]天", 5)) << Texts();
}

TEST_F(ActivityRoad, TheThirdDayBringsSomebody) {
  me().extra->sevenDays->dayMax = 3, me().extra->sevenDays->status = 3;
  // The client gets a copy of its own. With one shared object, what the server changes would show
  // on the client without being sent.
  UserInstance::instance->playerExtra->sevenDays = New<SevenDays>(*me().extra->sevenDays);
  ScreenNamed("ActivityController").With("isShowSevenDaysFirst", true).Open();
  person.Tap("可领取");
  ASSERT_TRUE(person.WaitFor([] { return UIManager::getCurrUIController()->Name() == "GetSingleRoleConroller"; }, 5));
  person.Wait(6);
  person.TapAt({480, 60});
  ASSERT_TRUE(person.WaitFor([] { return UIManager::getCurrUIController()->Name() == "ActivityController"; }, 5));
  person.Wait(1);
  EXPECT_FALSE(Person::Find("可领取")) << Texts();
  // One bit for each day: 3 is binary 011, the first two days, and taking the third adds 100,
  // which makes 7.
  EXPECT_EQ(me().extra->sevenDays->status, 7);
}
