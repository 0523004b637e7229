/*
 * Sends requests to the server and checks what a player is granted, refused or mailed; one test
 * looks at the order of the centre's tabs instead. Play comes first, as it provides the account
 * behind me(). Callbacks run while the loop is stepped, so results are read after Loop::Steps, and
 * locals captured by reference must live until then. Time passes by moving the device clock, and
 * server::Days::Begin is called by hand where the work of a new day is what is tested.
 */
#include <set>

#include "entities/AllRecords.h"
#include "features/activities/ActivityCenterController.h"
#include "features/activities/ActivityTabs.h"
#include "requests/ReqActivity.h"
#include "requests/ReqAd.h"
#include "requests/ReqInvitationCode.h"
#include "requests/ReqOrder.h"
#include "requests/ReqSignIn.h"
#include "server/features/pass/Pass.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"
#include "session/Session.h"
#include "SetTables.h"
#include "ui/Open.h"

// In which order activities stand, and what the server lets a player take.
namespace {
struct ActivityRules : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
  }
  // Joins the captions of the shown tabs in their order with a space after each, which is why the
  // expected texts end in a space.
  static std::string Tabs() {
    std::string names;
    for (auto& tabs : UIManager::getGameObject()->GetAllInChildren<ActivityTabs>())
      for (auto& tab : tabs->tabGrid->Shown()) names += tab->GetInChildren<Toggle>()->Caption()->Text() + " ";
    return names;
  }
  static void Run(std::initializer_list<std::pair<int, const char*>> rows) {
    List<ActivityControl>& list = UserInstance::instance->playerExtra->activityList;
    list.clear();
    for (auto& [id, name] : rows) {
      auto row = New<ActivityControl>();
      // The size is read before the row is added, so vorder runs 0, 1, 2 and so on, as the rows
      // are written.
      row->id = id, row->name = name, row->isActive = true, row->vtype = 2, row->vorder = list.size();
      list.push_back(row);
    }
  }
  // Pays for something, and gets it.
  static void Order(int mallId, const std::string& text) {
    // The second request needs the order's id from the first answer, so the ten steps have to
    // cover two answers in a row.
    ReqOrder().CreateOrder(
        [](const Rec<OrderInfo>& order) { ReqOrder().QueryOrderStatus([](bool, int) {}, order->orderId); }, 1, mallId,
        "", text);
    Loop::Steps(10);
  }
  // Steps until the server has answered; tells a refusal's text.
  std::string Said() {
    Loop::Steps(10);
    return Texts();
  }
};

TEST_F(ActivityRules, WhatCanBeTakenStandsFirstAndTheWantedOneBeforeIt) {
  Play("level60");
  using A = ActivityControl;
  Run({{A::TYPE_全民福利, "全民"},
       {A::TYPE_开服基金, "基金"},
       {A::TYPE_充值有礼, "充值"},
       {A::TYPE_消费返利, "消费"},
       {A::TYPE_节日活动, "兑换"}});
  struct {
    int wanted;
    const char* order;
  } cases[] = {{-1, "充值 基金 消费 兑换 "}, {A::TYPE_消费返利, "消费 充值 基金 兑换 "}, {77, "充值 基金 消费 兑换 "}};
  for (auto& c : cases) {
    RedPoint& red = UserInstance::instance->RedPoint;
    red = {};
    // These two have something to take and so stand before 消费 and 兑换. An id of -1 or 77 matches no
    // tab and leaves that order as it is, while 消费 moves to the front when it is wanted.
    red.hasFundAward = red.hasTotalChargeAward = 1;
    ::Open<ActivityCenterController>([&](auto& centre) { centre.id = c.wanted; });
    Loop::StepFor(0.5);
    EXPECT_EQ(Tabs(), c.order);
    // Tabs() gathers from whatever centre is open, so this one has to be gone before the next case
    // opens another.
    UIManager::BackMoudle(UIManager::getCurrUIController());
    Loop::StepFor(1);
  }
}

TEST_F(ActivityRules, APoolGivesEachThingOnceAndThenBeginsAnew) {
  Play("level60");
  me().player->diamond = 100000;
  std::multiset<std::pair<int, int>> won;
  bool more = true;
  for (int i = 0; i < 12; ++i) {
    ReqActivity().Draw(
        [&](const Rec<ActivityInfo>& draw) {
          // A later draw overwrites more, so after the loop it tells what the twelfth one
          // answered.
          won.emplace(draw->award->itemId, draw->award->num), more = draw->canDraw;
        },
        1);
    Loop::Steps(5);
  }
  EXPECT_EQ(won.size(), 12u);
  // The multiset keeps repeats and the set drops them: twelve in both means twelve different
  // things.
  EXPECT_EQ((std::set<std::pair<int, int>>(won.begin(), won.end())).size(), 12u);
  EXPECT_FALSE(more);
  int fresh = 0;
  ReqActivity().GetActivityDraw(
      [&](const Rec<ActivityInfo>& pool) {
        for (auto& award : pool->pool) fresh += award->num > 0;
      },
      1);
  Loop::Steps(5);
  // The pool is asked for again after its last draw, and twelve awards with a number above 0 show
  // that it was filled anew.
  EXPECT_EQ(fresh, 12);
  // Twelve draws at 50 would leave 99400. Less has to be left, so they cost more than 50 on
  // average.
  EXPECT_LT(me().player->diamond, 100000 - 12 * 50);
}

TEST_F(ActivityRules, AnAdvertisementSignsADayTwofold) {
  Play("level60");  // the 15th: a lock; the 6th and the 12th were missed
  auto watch = [](int day) {
    ReqAd().RecordPlayerAdRecord([day](int64_t record) { ReqSignIn().SignIn([](const Rec<Award>&) {}, day, record); });
    Loop::Steps(10);
  };
  watch(6);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 20), 50);
  watch(15);
  // Today's single lock, doubled: 50 becomes 52.
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 20), 52);
  watch(12);
  List<int> missed;
  ReqSignIn().QuerySignIn([&](const Rec<SignInConfig>&, bool today, int count, const List<int>& days) {
    EXPECT_TRUE(today);
    // Twelve days were signed before; the 6th, the 15th and the 12th make fifteen, so up to today
    // nothing is missed.
    EXPECT_EQ(count, 15);
    missed = days;
  });
  Loop::Steps(5);
  EXPECT_TRUE(missed.empty());

  Clock::SetDevice(Clock::DeviceMs() + 17 * server::Days::kDay, 0);  // the first of the next month
  // Starts at -1, so that the 0 expected below can come from nothing but the answer.
  int count = -1;
  ReqSignIn().QuerySignIn([&](const Rec<SignInConfig>& month, bool, int days, const List<int>&) {
    EXPECT_EQ(month->award.size(), 28);
    count = days;
  });
  Loop::Steps(5);
  EXPECT_EQ(count, 0);
}

TEST_F(ActivityRules, AStudentBindsOnceAndBothAreRewarded) {
  Play("new");
  server::Account& teacher = *local->world.Prepare("level60");
  const std::string code = "IV" + std::to_string(teacher.id);
  struct {
    const char *code, *said;
  } cases[] = {
      {"IV7777777", "邀请码不存在"}, {"x", "邀请码不存在"}, {code.c_str(), ""}, {code.c_str(), "已经拜过师父"}};
  for (auto& c : cases) {
    ReqInvitationCode().BindTeacher([](const std::string&) {}, "device", c.code);
    // The empty text is found in whatever is shown. That the third row did bind him is proved by
    // the fourth, where the same code is refused.
    EXPECT_NE(Said().find(c.said), std::string::npos) << c.code << ": " << Texts();
  }
  me().player->level = 12;
  int diamonds = me().player->diamond;
  // Level 12 is past the 10 asked for, so the first request pays 50 diamonds and the second adds
  // nothing.
  for (int i = 0; i < 2; ++i)
    ReqInvitationCode().GetFinishGraduationAwards([](const List<Award>&) {}, 10), Loop::Steps(5);
  EXPECT_EQ(me().player->diamond, diamonds + 50) << "once";
  EXPECT_EQ(teacher.kept.Get<List<int64_t>>("mentor.students").back(), id);
}

TEST_F(ActivityRules, APackForMoneyCountsEverywhere) {
  Play("level60");
  const int64_t tickets = me().Count(Award::TYPE_ITEM, 17);
  Order(10102, "2,1,102");
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 17), tickets + 1);
  // Three answers append to this one text, so it also depends on their coming in the order of the
  // requests.
  std::string told;
  ReqActivity().QueryGiftByRMB([&](const List<GiftConfigType>& types, const List<GameITN>& bought) {
    told += fmt::format("{}×{} of {}; ", bought[0]->id, bought[0]->times, types[0]->mallRmbConfigs[1]->times);
  });
  ReqActivity().GetChargeFeedback([&](const List<AwardPack>& packs) {
    told += fmt::format("{}:{} {}:{} ", packs[0]->extra, packs[0]->status, packs[1]->id, packs[1]->status);
  });
  ReqActivity().GetChargeLogin(
      [&](const List<AwardPack>& packs) { told += fmt::format("{}:{}", packs[0]->extra, packs[0]->status); });
  Loop::Steps(10);
  // Offer 102 was bought once of three times. The first feedback pack stands at status 1 and that
  // of 300 still at 0. For the login pack, 60 of the needed 60 are reached.
  EXPECT_EQ(told, "102×1 of 3; 1:1 300:0 60/60:1");
  const FullActivityInfo& info = *UserInstance::instance->playerExtra->fullActivityInfo;
  EXPECT_EQ(info.totalCharge, 60);
  for (int i = 0; i < 2; ++i)
    ReqActivity().ReceiveTotalChargeBounus([](const Rec<PlayerActivity>&, const List<Award>&) {}, 60), Loop::Steps(5);
  // One ticket came with the pack itself and one with the bonus for 60; asking for the bonus again
  // brings no third.
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 17), tickets + 2) << "once";
}

// A garment and a head frame count as diamonds do; the frame's id is also that of an offer for diamonds.
TEST_F(ActivityRules, MoneyCountsWhateverItBuys) {
  Play("new");
  constexpr struct {
    int mallId;
    const char* text;
    int diamonds;  // in all
  } kOrders[] = {{20012, "10,9,20012", 300}, {1005, "11,1005,5", 600}, {20042, "10,9,20042", 1280}};
  for (auto& c : kOrders) {
    Order(c.mallId, c.text);
    const FullActivityInfo& info = *UserInstance::instance->playerExtra->fullActivityInfo;
    EXPECT_EQ(info.totalCharge, c.diamonds) << c.text;
    EXPECT_EQ(me().player->sumCharge, c.diamonds) << c.text;
  }
  EXPECT_EQ(me().extra->vip->firstCharge, 1);
  std::string open;
  ReqActivity().GetChargeFeedback([&](const List<AwardPack>& packs) {
    for (auto& pack : packs) open += fmt::format("{}×{} ", pack->id, pack->extra);
  });
  Loop::Steps(10);
  // Feedback goes by the single order, not by the sum: two orders of 300 and one of 680 are
  // counted, while 1280 stays at 0 although the total is 1280.
  EXPECT_EQ(open, "60×0 300×2 680×1 1280×0 3280×0 6480×0 ");
}

// What was reached and not taken when a round ends comes by mail, once.
TEST_F(ActivityRules, ARoundThatEndsOwesNothing) {
  Play("level60");  // his pass: 21 and 23 of the levels wait, those of the magic track are not his
  for (int i = 0; i < 2; ++i) Order(10102, "2,1,102");  // sixty diamonds
  me().Take(Award::TYPE_DIAMOND, 0, 1100);
  // Of the 1100 diamonds spent, the award for 500 is taken now, so it must be absent from the mail
  // about spending.
  ReqActivity().ReceiveTotalCostBounus([](const Rec<PlayerActivity>&, const List<Award>&) {}, 500), Loop::Steps(5);
  const int petals = server::Pass::Of(me()).totalPetal;
  std::map<std::string, std::string> mails;
  // The first pass ends the round he played in. The second ends one in which he did nothing, and
  // shows that what was mailed once does not come again.
  for (int i = 0; i < 2; ++i) {
    server::Mails::Of(me()).clear();
    Clock::SetDevice(Clock::DeviceMs() + 50 * server::Days::kDay, 0);
    server::Days::Begin(me());
    mails.clear();
    for (const Rec<Mail>& mail : server::Mails::Of(me()))
      if (mail->content.find("已经结束") != std::string::npos) mails[mail->title] = mail->awards;
    if (i == 0)
      EXPECT_EQ(mails, (std::map<std::string, std::string>{{"充值有礼奖励", "0,12,10;0,17,1;3,0,20000"},
                                                           {"消费返利奖励", "0,14,5;0,17,2;0,89,5;3,0,100000"},
                                                           {"充值回馈奖励", "0,12,10;0,17,2"},
                                                           {"天天有礼奖励", "0,12,10;2,0,30"},
                                                           {"花园通行证奖励", "0,12,6;2,0,25"}}));
  }
  EXPECT_EQ(mails, (std::map<std::string, std::string>{{"花园通行证奖励", "0,12,5"},
                                                       {"七日奖励", "2,0,100;3,0,20000;4,0,30"}}))
      << "the first level and the first day are everybody's";
  EXPECT_EQ(server::Pass::Of(me()).totalPetal, petals);
  EXPECT_EQ(server::Pass::Of(me()).level, 1);
}

TEST_F(ActivityRules, OthersBuyTheFundToo) {
  Play("new");
  const int64_t begun = Clock::DeviceMs();
  // The first three fit 42 and two more for each day: 42 + 2 × 79 = 200. By day 500 that would be
  // 1042, but 250 is expected.
  for (auto [days, buyers] : {std::pair{0, 42}, {9, 60}, {79, 200}, {500, 250}}) {
    Clock::SetDevice(begun + days * server::Days::kDay, 0);
    ReqActivity().QueryFullActivity(
        [&](const Rec<FullActivityInfo>& info) { EXPECT_EQ(info->serverBaughtFundCount, buyers) << days; });
    Loop::Steps(5);
  }
}

TEST_F(ActivityRules, ANewRoundCountsItsFirstDayOnce) {
  Play("new");
  Clock::SetDevice(Clock::DeviceMs() + 50 * server::Days::kDay, 0);
  server::Days::Begin(me());
  // If the new round and the new day both counted it, this would be 2.
  EXPECT_EQ(me().extra->sevenDays->dayMax, 1);
  EXPECT_EQ(server::Pass::Of(me()).exp, 20) << "for being there";
}

// By mail, as nobody asks for it: what cards promise for each day, and the places on the boards.
TEST_F(ActivityRules, WhatIsPromisedForEachDayComesByMail) {
  Play("level60");
  for (int card : {MallConst::ID_MONTH_CARD, MallConst::ID_EXTREME_CARD}) Order(card, "");
  // One card pays 100 a day for thirty days: 1, 3 and then 26 of the next 40, which makes 2600,
  // and nothing after that. The other pays 50 for all 40 days, 2000, and goes on. The days add up
  // from case to case, as the clock moves on from where it stands.
  struct {
    int days;
    const char* awards;
  } cases[] = {{1, "2,0,100 2,0,50 "}, {3, "2,0,300 2,0,150 "}, {40, "2,0,2600 2,0,2000 "}, {1, "2,0,50 "}};
  for (auto& c : cases) {
    List<Mail>& mails = server::Mails::Of(me());
    mails.clear();
    Clock::SetDevice(Clock::DeviceMs() + c.days * server::Days::kDay, 0);
    server::Days::Begin(me());
    std::string awards;
    bool boards = false;
    for (const Rec<Mail>& mail : mails)
      if (mail->title.find("每日奖励") != std::string::npos) awards += mail->awards + " ";
      else boards = boards || mail->title == "排行奖励";
    EXPECT_EQ(awards, c.awards) << c.days;
    EXPECT_TRUE(boards);
  }
}
}  // namespace
