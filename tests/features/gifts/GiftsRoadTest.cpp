/*
 * Claims gifts from the hub and checks the account that the server keeps, in some tests after a
 * restart. The first tests go through the windows by tapping; those about absence and festivals
 * move the device clock, then start the server's day by hand or send the request directly. The
 * clock is set to absolute milliseconds, and replies arrive while the loop steps.
 */
#include <chrono>

#include "boot/platform/LoginStrategy.h"
#include "hub/Road.h"
#include "requests/ReqFestivalGift.h"
#include "requests/ReqOrder.h"
#include "requests/ReqReback.h"
#include "server/game/Days.h"
#include "ui/ScreenNamed.h"

// What is given away beside the activity screens: pressed from the hub, and still there when the server has started anew.
namespace {
struct GiftsRoad : Road {
  void SetUp() override {
    Road::SetUp();
    LoginStrategy::Current().Init();  // pays, and shows advertisements
    person.Wait(1);
  }
  // Asks the server's bag, so a gift that is merely shown on the screen doesn't count.
  int64_t Has(int item) { return me().Count(Award::TYPE_ITEM, item); }
  static std::string Top() { return UIManager::getCurrUIController()->Name(); }
};

// The gift brings a role, whose own screen lies on top until it is tapped away, and then 300
// diamonds. Once it is taken the button itself must be gone from the hub after a restart.
TEST_F(GiftsRoad, TheFirstChargeBringsSomebodyAndThenAllElse) {
  const int diamonds = me().player->diamond;
  person.TapThing("FIRSTCHARGE");
  person.Tap("领取");
  ASSERT_TRUE(person.WaitFor([] { return Top() == "GetSingleRoleConroller"; }, 5)) << Texts();
  person.Wait(6);
  person.TapAt({480, 60});
  Confirm();
  EXPECT_EQ(me().player->diamond, diamonds + 300);
  EXPECT_TRUE(person.Sees("已领取", 3)) << Texts();
  Back();
  Restart();
  EXPECT_FALSE(Person::Find("首充")) << Texts();
}

TEST_F(GiftsRoad, AFestivalPaysOnceForEachDay) {
  person.Tap("签到");
  ASSERT_TRUE(person.Sees("糖果节签到", 5)) << Texts();
  const int64_t speakers = Has(46);
  // Two days are open, each worth one of item 46. After that no button to claim may be left.
  Claim("领取");
  Claim("领取");
  EXPECT_EQ(Has(46), speakers + 2) << Texts();
  EXPECT_FALSE(Person::Find("领取")) << Texts();
  Restart();
  EXPECT_EQ(me().kept.Get<List<int>>("festival.taken").size(), 3);
}

TEST_F(GiftsRoad, YesterdayIsMadeUpForInTwoParts) {
  person.TapThing("TASK");
  ASSERT_TRUE(person.Sees("每日任务", 5)) << Texts();
  person.Wait(0.5);
  TapAt(70, 262);  // 补领
  ASSERT_TRUE(person.Sees("奖励补领", 5)) << Texts();
  person.Wait(1);
  const int64_t gold = me().player->gold;
  Claim("领取"), Claim("领取");
  EXPECT_GT(me().player->gold, gold);
  person.Tap("￥18");
  ASSERT_TRUE(person.Sees("正在处理订单，请稍候", 3)) << Texts();
  person.Wait(1);
  // Closing the waiting box must not cancel the order: its success is still announced, within 15
  // seconds.
  person.Tap("确定");  // he does not wait for it
  ASSERT_TRUE(person.Sees("您已成功购买补领月卡", 15)) << Texts();
  person.Wait(1);
  person.Tap("确定");
  EXPECT_TRUE(person.Sees("特权剩余 30 天", 5)) << Texts();
}

TEST_F(GiftsRoad, AdvertisementsSignTurnTheWheelAndEarnGifts) {
  person.TapThing("FREEDIAMOND");
  ASSERT_TRUE(person.Sees("已签到4次，签到21次刷新奖励", 5)) << Texts();
  Claim("第5天");
  EXPECT_TRUE(person.Sees("已签到5次", 2)) << Texts();

  person.Tap("每日");
  person.Wait(1);
  TapAt(322, 266);  // the first gift is for one
  ASSERT_TRUE(person.Sees("1/1", 3)) << Texts();
  // Read before the claim and after the advertisement, so that the difference is this gift's 20
  // alone.
  const int diamonds = me().player->diamond;
  person.Wait(0.5);  // he sees that the button under his finger is another one now
  Claim("领取");
  EXPECT_EQ(me().player->diamond, diamonds + 20);

  person.TapThing("lottery");
  ASSERT_TRUE(person.Sees("今日剩余", 5)) << Texts();
  person.Tap("抽奖");
  ASSERT_TRUE(person.Sees("恭喜获得", 8)) << Texts();
  EXPECT_EQ(me().extra->dailyInfo->turnTableTimes, 2);
}

// Length of absence and level both count: six days are too few at level 60, and seven don't help
// at level 29. A type of -1 means no greeting.
TEST_F(GiftsRoad, WhoeverWasAwayForAWeekIsGreeted) {
  struct {
    int days, level, type;
  } cases[] = {{6, 60, -1}, {7, 29, -1}, {9, 60, 0}};
  for (auto& c : cases) {
    me().player->level = c.level;
    Clock::SetDevice(Clock::DeviceMs() + c.days * server::Days::kDay, 0);
    server::Days::Begin(me());
    EXPECT_EQ(me().extra->returnBackType, c.type) << c.days;
  }
}

TEST_F(GiftsRoad, TheGreetingTellsTheTrueDaysAndPaysForFifteen) {
  std::string told;
  for (int days : {15, 40}) {
    // The second absence is counted from the Begin of the first, so 40 is told and not 55. The
    // award is the same for 15 and 40 days, as payment stops at fifteen.
    Clock::SetDevice(Clock::DeviceMs() + days * server::Days::kDay, 0);
    server::Days::Begin(me());
    ReqReback().QueryRebackAwards([&](const Rec<PlayerRebackAwards>& back, int, const Rec<Mall>&) {
      // Keeps the first award, up to the semicolon. Without a semicolon `substr` would return the
      // whole text.
      told += fmt::format("{}: {}; ", back->freeDays, back->moreAwards.substr(0, back->moreAwards.find(';')));
    });
    Loop::Steps(10);
  }
  EXPECT_EQ(told, "15: 0,12,32; 40: 0,12,32; ");
}

TEST_F(GiftsRoad, AFestivalsGiftOpensOnItsDayAlsoByTheMoon) {
  // The dates for 2 are new year's days of the Chinese calendar, those for 8 fall on the fifteenth
  // of its eighth month, and the one for 6 on the fifth of its fifth. 25 December needs no moon.
  const struct {
    int year, month, day, festival;
  } cases[] = {{2026, 2, 17, 2}, {2027, 2, 6, 2},   {2028, 1, 26, 2}, {2029, 2, 13, 2},
               {2030, 2, 3, 2},  {2026, 9, 25, 8},  {2028, 10, 3, 8},  // behind a month that comes twice
               {2026, 6, 19, 6}, {2027, 12, 25, 11}};
  using namespace std::chrono;
  for (const auto& c : cases) {
    // 04:00 UTC is 12:00 at UTC+8, far enough from midnight on both sides for whole days to be
    // added without touching the edge of a day.
    const auto noon = sys_days(year(c.year) / c.month / c.day) + 4h;  // in UTC
    const auto opens = [&](hours later) {
      Clock::SetDevice(duration_cast<milliseconds>((noon + later).time_since_epoch()).count(), 0);
      bool open = false;
      ReqFestivalGift().Query([&](const List<AwardPack>& packs) {
        open = packs.Find([&](auto& pack) { return pack->id == c.festival; })->status == Award::CAN_GET;
      });
      Loop::Steps(10);
      return open;
    };
    // The gift is open for seven days: closed the day before, open from the day itself to six days
    // later, closed on the seventh. C++ doesn't fix the order in which the four arguments are
    // evaluated, which is harmless because each call sets the clock to its own absolute time.
    EXPECT_EQ(std::tuple(opens(-24h), opens(0h), opens(6 * 24h), opens(7 * 24h)), std::tuple(false, true, true, false))
        << c.year << "-" << c.month << "-" << c.day;
  }
}
}  // namespace
