/*
 * Plays the shop from both ends: some tests tap through the screens, others send requests and run
 * the loop until the answers are in. Begin comes first in each test that needs a player, since it
 * loads him and sets his diamonds. After that me() is the server's record, and Has and
 * UserInstance tell what the client knows, so a change made straight to the record needs Tell
 * before the client is asked.
 */
#include "boot/platform/LoginStrategy.h"
#include "features/shop/ChargeItem.h"
#include "features/shop/DisplayAwardPanel.h"
#include "features/shop/DrawPool.h"
#include "features/shop/GoodsAttributeController.h"
#include "features/shop/PropsController.h"
#include "features/shop/ShopMallController.h"
#include "hub/EnterHub.h"
#include "hub/Road.h"
#include "requests/ReqActivity.h"
#include "requests/ReqMagicShop.h"
#include "requests/ReqMall.h"
#include "requests/ReqOrder.h"
#include "requests/ReqPack.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"
#include "session/Declined.h"

// What players draw, buy and use, against the local server.
namespace {
struct Shop : Journey {
  void Begin(const std::string& as, int diamonds) {
    Play(as);
    LoginStrategy::Current().Init();
    // This changes the server's record only; without Tell the client would go on with the old sum.
    me().player->diamond = diamonds;
    Tell();
  }
  void OpenScreen(const Rec<BaseController>& screen) {
    UIManager::NextMoudle(screen);
    person.Wait(1);
  }
  void Tell() {
    me().PlayerChanged();
    me().PushChanges();
    Loop::Steps(5);
  }
  void Tap(const std::string& text, double seconds = 1) {
    person.Tap(text);
    person.Wait(seconds);
  }
  static int Has(int item) { return UserInstance::GetCountInPack(item); }
  // Makes an offer by hand, so that a test chooses its price in diamonds and how many are left for
  // this player.
  static Rec<Mall> Offer(int cost, int left) {
    auto mall = New<Mall>();
    mall->mallId = 1001, mall->goodsId = 12, mall->cost = cost, mall->costType = MallConst::COST_TYPE_DIAMOND;
    mall->limitType = MallConst::LIMIT_PLAYER, mall->limitNum = left;
    return mall;
  }
};

// --- The two roads

TEST_F(Shop, ADrawnCharacterIsStillThereAfterARestart) {
  Begin("new", 5000);
  DeclineGuide();
  me().extra->lastingInfo->drawTimes = 5;  // the fifth draw from now on brings somebody
  OpenHub();
  // Emptied after the hub is open and before the draw, so that whoever is in the list later was
  // drawn here.
  me().extra->fighters.clear();  // whoever comes is new
  Tap("契约");
  Tap("跳过动画");
  Tap("查看");
  Tap("契约10次", 12);
  ASSERT_TRUE(person.TapThing("close")) << Texts();  // of the offer that a new character brings
  person.Wait(1);
  EXPECT_EQ(me().player->diamond, 2500);
  if (Person::Find("颜值提升")) Tap("确定");  // some of the things raise his charm
  EXPECT_TRUE(Person::Find("再来10次")) << Texts();
  ASSERT_FALSE(me().extra->fighters.empty());
  const int somebody = me().extra->fighters.back()->roleId;
  EXPECT_TRUE(UserInstance::MyRole(somebody));
  Tap("离开");
  // The count went from 5 to 15 with ten draws, so five more lead to the twentieth.
  EXPECT_TRUE(Person::Find("再购买[fff000]5[-]次")) << Texts();

  Restart();
  EXPECT_TRUE(me().extra->fighters.Find([&](auto& role) { return role->roleId == somebody; }));
}

TEST_F(Shop, WhoHasTooFewDiamondsChargesBuysAndUsesWhatHeBought) {
  Begin("new", 10);
  OpenScreen(New<ShopMallController>());
  Tap("体力饮料");
  Tap("购买");
  Tap("确定");  // to the charge screen
  ASSERT_TRUE(Person::Find("680钻石")) << Texts();
  Tap("￥68", 7);
  // The 10 he had and twice 680 make 1370.
  EXPECT_EQ(me().player->diamond, 10 + 2 * 680) << "twice as many the first time";
  EXPECT_EQ(UserInstance::UserData()->vipLevel, 3);
  ASSERT_TRUE(Person::Find("您已成功购买680钻石")) << Texts();
  Tap("确定");
  Back();  // to the offer that he could not pay
  Tap("购买");
  Tap("确定");
  EXPECT_EQ(Has(16), 1);
  EXPECT_TRUE(Person::Find("限购 4/5")) << Texts();

  OpenScreen(New<PropsController>());
  // Read after the purchase and just before use, so the difference is the drink's alone.
  const int energy = me().player->energy;
  Tap("使用");
  Tap("确定");
  EXPECT_EQ(Has(16), 0);
  EXPECT_EQ(me().player->energy, energy + 60);
}

TEST_F(Shop, TheGoldWindowCountsWhatIsLeft) {
  Begin("level60", 1000);
  OpenHub();
  ScreenHooks::buyGold();
  person.Wait(1);
  ASSERT_TRUE(Person::Find("今日可用摇钱树")) << Texts();
  // Keeps the text, not the label, because the label is looked up again after the shake.
  const std::string before = Person::Find("今日可用摇钱树")->Text();
  Tap("摇一摇", 2);
  EXPECT_NE(Person::Find("今日可用摇钱树")->Text(), before);
}

TEST_F(Shop, TheBagShowsWhatIsInIt) {
  Begin("new", 0);
  for (int item : {31, 31, 31, 3061}) me().Give(Award::TYPE_ITEM, item, 1);
  Tell();
  OpenScreen(New<PropsController>());
  Tap("碎片");
  EXPECT_TRUE(Person::Find("蜜橘碎片一")) << Texts();
  Tap("礼包");
  // The new item comes while the chests are chosen, so the choice must stay with them and not with
  // their old position. Three chests less the one opened leave 2.
  me().Give(Award::TYPE_ITEM, 33, 1);  // something rarer comes, and stands before the chests
  Tap("使用");
  Tap("确定");
  Tap("确定");
  EXPECT_FALSE(Person::Find("请选择使用道具数量")) << Texts();
  TapAt(309, 127);  // the chests
  EXPECT_NE(Texts().find("小宝箱|拥有|2"), std::string::npos) << Texts();
}

// --- The purchase pop-up

TEST_F(Shop, WhoGoesHomeFromChargingLeavesThePurchaseBehind) {
  Begin("new", 10);
  DeclineGuide();
  OpenHub();
  // A reference, so that each round sees whether the pop-up exists at that moment and not at the
  // start.
  auto& popup = GlobalManager::instance->goodsAttributeController->goView;
  // Going back must keep the pop-up and going home must remove it. The first round closes it by
  // hand, so that the second doesn't begin with the old one.
  for (const bool home : {false, true}) {
    OpenScreen(New<ShopMallController>());
    Tap("体力饮料");
    Tap("购买");
    Tap("确定");  // to the charge screen
    const auto charge = UIManager::getCurrUIController()->GetView();
    home ? charge->ClickHome() : charge->ClickBack();
    Loop::StepFor(1);
    EXPECT_EQ(static_cast<bool>(popup), !home);
    if (!home) GlobalManager::instance->goodsAttributeController->Close(), Loop::StepFor(1);
  }
}

TEST_F(Shop, ThePurchasePopUpMindsLimitsAndDiamonds) {
  Begin("level60", 100);
  // Static, because the callbacks capture nothing and may run after the lambda that sets them has
  // returned.
  static int bought;
  bought = 0;
  auto open = [](const Rec<Mall>& mall, int type = GoodsAttributeController::MALL) {
    auto& shop = *GlobalManager::instance->goodsAttributeController;
    shop.callBackWhitParam = [](int count) { bought = count; };
    shop.Show(mall, type);
    Loop::StepFor(0.5);
  };
  open(Offer(20, 3));
  // One and ten more make 11, above the limit of 3. The first try only sets the number back to 3
  // and costs nothing.
  Tap("+10", 0.1);
  Tap("购买");
  EXPECT_TRUE(Person::Find("购买数量超出限购数量，已为您重设为最大数量")) << Texts();
  EXPECT_EQ(me().player->diamond, 100);
  Tap("确定");
  const int before = Has(12);
  // Three at 20 each take 60 of the 100 diamonds, and each one brings ten pieces.
  Tap("购买");
  EXPECT_EQ(bought, 3);
  EXPECT_EQ(Has(12), before + 30);
  EXPECT_EQ(me().player->diamond, 40);
  Tap("确定");

  // One diamond more than the 40 he has left.
  open(Offer(41, 3));
  Tap("购买");
  EXPECT_TRUE(Person::Find("钻石不足")) << Texts();
  EXPECT_EQ(me().player->diamond, 40);
}

// --- What the server refuses and what it counts

TEST_F(Shop, TheServerSellsByItsRules) {
  Begin("new", 1'000'000);
  // Gathers the first item of each purchase that went through; a refused one adds nothing, so the
  // text shows both which came and in what order.
  static std::string told;
  told.clear();
  auto buy = [](int offer, int count) {
    ReqMall().BuyMallGood([](const List<Award>& got) { told += fmt::format("{} ", got[0]->itemId); }, offer, count);
    Loop::StepFor(0.3);
  };
  buy(1002, 5), buy(1002, 1);  // five a day
  buy(1016, 1);                // for a VIP level that he hasn't
  buy(101, 1), buy(3, 1);      // neither the day's gold nor what money buys
  buy(1102, 1);
  EXPECT_EQ(told, "16 14 ");
  EXPECT_EQ(me().player->diamond, 1'000'000 - 250 - 280);
  // The second purchase of the same costume is refused, so 500 is paid once.
  for (int i = 0; i < 2; ++i) buy(1901, 1);
  EXPECT_NE(Texts().find("时装已拥有"), std::string::npos) << Texts();
  EXPECT_EQ(me().player->diamond, 1'000'000 - 250 - 280 - 500);
  // Gives the 500 back, so that the sum at the end is made up without the costume.
  me().player->diamond += 500;

  const int gold = me().player->gold;
  static List<int> crits;
  crits.clear();
  // The number sent must be that of the day's next purchase. 2 is refused at the start, then 1 and
  // 2 go through in turn.
  for (int times : {2, 1, 2})  // the first one is out of step
    ReqMall().BuyGold([](const Rec<DailyInfo>&, int crit, int) { crits.push_back(crit); }, times), Loop::StepFor(0.3);
  EXPECT_EQ(crits[0], 0);
  EXPECT_GE(crits[1], 10);
  EXPECT_GE(me().player->gold, gold + 42000);
  EXPECT_EQ(me().extra->dailyInfo->buyGoldTimes, 2);
  EXPECT_EQ(me().player->diamond, 1'000'000 - 250 - 280 - 10) << "the day's first is free";
}

TEST_F(Shop, OtherSpecialOffersCostNothingWhenThereAreNone) {
  Begin("new", 10000);
  constexpr int kLastSpecial = 80015;
  int paid = 0;
  for (int rounds = 0; rounds < 10; ++rounds) {
    // Measured around the refresh alone, so what the offers themselves cost stays out of the sum.
    const int before = me().player->diamond;
    ReqMall().RefreshMallGoodsWithDiamond([](const List<Mall>&) {}), Loop::StepFor(0.3);
    paid += before - me().player->diamond;
    // Tries all fifteen, whether on show or not. The first refresh can bring eight and the second
    // the other seven; from then on nothing is left, and a refresh must be free.
    for (int offer = 80001; offer <= kLastSpecial; ++offer) ReqMall().BuyMallGood([](auto&) {}, offer, 1);
    Loop::StepFor(0.3);
  }
  EXPECT_LE(paid, 2 * 50) << "eight of fifteen are there at a time";
  EXPECT_NE(Texts().find("商品已售罄"), std::string::npos) << Texts();
}

TEST_F(Shop, WhatOtherScreensSellCanBeBought) {
  Begin("new", 1000);
  for (int item :
       {20, 46, 75}) {  // locks, loudspeakers, fertiliser: their screens take the offer from what the login brought
    const Rec<Mall> offer =
        UserInstance::instance->playerExtra->mallInfo.Find([item](auto& o) { return o->goodsId == item; });
    ASSERT_TRUE(offer) << item;
    const int before = Has(item);
    ReqMall().BuyMallGood([](const List<Award>&) {}, offer->mallId, 1);
    Loop::StepFor(0.3);
    EXPECT_GT(Has(item), before) << item;
  }
}

TEST_F(Shop, EveryTenthSeniorDrawIsACharacterAndFreeOnesWait) {
  Begin("level60", 1'000'000);
  static int characters, draws;
  characters = draws = 0;
  auto draw = [](int way, int pool, int num) {
    ReqMagicShop().BuyNew(
        [](const List<Award>& got) {
          draws += got.size();
          for (auto& award : got)  // he has them all, so they come as their cards
            characters += award->type == Award::TYPE_ITEM && award->itemId >= 3000 && award->itemId < 4000;
        },
        way, pool, num);
    Loop::StepFor(0.3);
  };
  // Five times ten draws pass the tenth five times, so at least five characters come; luck may add
  // more.
  for (int i = 0; i < 5; ++i) draw(1, 2, 10);
  EXPECT_GE(characters, 5);
  EXPECT_EQ(draws, 50);
  EXPECT_EQ(me().extra->lastingInfo->drawTimes, 50);
  // The second free draw comes too early and is refused, so the total rises from 50 to 51.
  draw(2, 1, 1), draw(2, 1, 1);  // ten minutes apart
  EXPECT_EQ(draws, 51);
  EXPECT_EQ(me().extra->dailyInfo->normalOneNum, 1);
}

TEST_F(Shop, AnOrderDeliversOnceAndPackagesCome) {
  Begin("level60", 0);
  static int64_t order;
  ReqOrder().CreateOrder([](const Rec<OrderInfo>& info) { order = info->orderId; }, 1, 3, "", "");
  Loop::StepFor(0.3);
  // Asks three times after one order, which must be paid out once: 120 diamonds, twice 60 for the
  // first purchase.
  for (int i = 0; i < 3; ++i) ReqOrder().QueryOrderStatus([](bool, int) {}, order), Loop::StepFor(0.3);
  EXPECT_EQ(me().player->diamond, 120);
  ReqOrder().CreateOrder([](const Rec<OrderInfo>&) {}, 1, 3, "", "");  // and nobody asks after it
  // Long enough for an order to be delivered without a query; this one brings the plain 60.
  Loop::StepFor(12);
  EXPECT_EQ(me().player->diamond, 180);
  const int cards = Has(3060);
  ReqOrder().CreateOrder([](const Rec<OrderInfo>& info) { order = info->orderId; }, 1, 17006, "", "8,7,7006");
  Loop::StepFor(0.3);
  ReqOrder().QueryOrderStatus([](bool, int) {}, order);
  Loop::StepFor(0.3);
  EXPECT_EQ(Has(3060), cards + 1);
}

TEST_F(Shop, FightsOpenPackagesOnceAWeek) {
  using server::Deed;
  Begin("new", 0);
  FinishGuide();
  Loop::StepFor(0.3);
  me().kept.Drop("packages");  // those of the characters who joined
  // What a won fight opens and what a lost one opens; the kinds overlap nowhere, and together they
  // are all five.
  const std::set<int> good{MallRmbConfig::TYPE_GOLD, MallRmbConfig::TYPE_ENERGY},
      bad{MallRmbConfig::TYPE_FIGHTING, MallRmbConfig::TYPE_ROLE_CARD, MallRmbConfig::TYPE_START_CARD},
      all{2, 3, 4, 5, 6};
  struct {
    int hours;  // since the one before
    Deed deed;
    // Counted from the first win, the cases fall at 0, 1, 29, 31, 175 and 199 hours. At 29 all are
    // still open and at 31 none, and the win at 31 opens nothing, as its week is not over. At 175
    // more than 168 hours have passed, so a win opens its kinds again, and the loss at 199 adds
    // the others.
    std::set<int> open;
  } const cases[] = {{0, Deed::WonFight, good}, {1, Deed::LostFight, all},      {28, Deed::WonFight, all},
                     {2, Deed::WonFight, {}},   {24 * 6, Deed::WonFight, good}, {24, Deed::LostFight, all}};
  for (auto& c : cases) {
    Clock::SetDevice(Clock::DeviceMs() + c.hours * server::Days::kHour, 0);
    me().Did(c.deed);
    std::set<int> open;
    // The callback may write to a local, since the loop below runs it before the round ends.
    ReqActivity().QueryLimitTimesActivity([&](const List<CountDownTimes>& kinds) {
      for (auto& kind : kinds) open.insert(kind->type);
    });
    Loop::StepFor(0.3);
    EXPECT_EQ(open, c.open) << &c - cases;
  }
}

TEST_F(Shop, AMonthCardLastsThirtyDaysAndPaysForEach) {
  Begin("new", 0);
  static int64_t order;
  ReqOrder().CreateOrder([](const Rec<OrderInfo>& info) { order = info->orderId; }, 1, MallConst::ID_MONTH_CARD, "",
                         "");
  Loop::StepFor(0.3);
  ReqOrder().QueryOrderStatus([](bool, int) {}, order);
  Loop::StepFor(0.3);
  Mall card;
  card.mallId = MallConst::ID_MONTH_CARD;
  EXPECT_EQ(ChargeItem::GetCardHaveDay(card, *me().extra->vip), 30);
  // Forty days lie beyond the thirty that the card covers, so its days have all passed when the
  // mails are read.
  Clock::SetDevice(Clock::DeviceMs() + 40 * server::Days::kDay, 0);
  ReqMall().QueryMallGoods([](const List<Mall>&) {});
  Loop::StepFor(0.3);
  const auto& mails = server::Mails::Of(me());
  EXPECT_TRUE(mails.Find([](auto& mail) { return mail->title == "月卡每日奖励" && mail->awards == "2,0,3000"; }));
}

TEST_F(Shop, WhoeverPaysInTheMallGetsSomethingOfUse) {
  constexpr int kMost = 10'000'000, kNoUse[] = {23, 24, 101, 102, 103, 104};
  Begin("level60", kMost);
  // Enough of the other currency and a high VIP level, so that no offer is refused for either.
  me().player->friendshipMedal = kMost, me().player->vipLevel = 25;
  Tell();
  static List<Mall> offers;
  ReqMall().QueryMallGoods([](const List<Mall>& all) { offers = all; });
  Loop::StepFor(0.3);
  ASSERT_GT(offers.size(), 80);
  int tabs = 0;
  for (auto& offer : offers) {
    static List<Award> got;
    // Emptied for each offer, or a refused purchase would pass with the things of the one before.
    got.clear();
    ReqMall().BuyMallGood([](const List<Award>& things) { got = things; }, offer->mallId, 1);
    Loop::Steps(5);
    ASSERT_FALSE(got.empty()) << offer->mallId << " " << offer->name;
    for (auto& thing : got) EXPECT_FALSE(std::ranges::count(kNoUse, thing->itemId)) << offer->name;
    // Sets one bit for each tab that sells something. The sum must be exactly tabs 1, 2, 4, 5, 6
    // and 7, so a missing tab and an unexpected one both fail.
    tabs |= 1 << offer->goodType;
    // Offers with buyType 6 are left out, as what they give need not be the goods they name.
    if (offer->buyType != 6) EXPECT_EQ(got[0]->itemId, offer->goodsId) << offer->name;
  }
  EXPECT_EQ(tabs, 1 << 1 | 1 << 2 | 1 << 4 | 1 << 5 | 1 << 6 | 1 << 7);
}

TEST_F(Shop, OddsAreThoseOfThePools) {
  Begin("level60", 0);
  // Asks the account service directly with a request's path and body, so the text that is parsed
  // is the one a client would get.
  const auto answer = local->accounts.Answer({.path = "/account.do", .body = "method=queryContractLotteryProbability"});
  const Json reply = Json::parse(answer.body);
  for (const char* pool : {"ordinaryInfo", "seniorInfo"}) {
    float sum = 0;
    for (auto& prize : Prize::CalculatePrizes(reply[pool].get<std::string>())) sum += prize.probability;
    EXPECT_NEAR(sum, 100, 0.5) << pool;
  }

  // An empty entry and one with too few fields are passed over, which leaves two prizes. The
  // percent sign is dropped from the odds, and a fifth field becomes prefixData.
  const auto prizes = Prize::CalculatePrizes("0,12,5,2.5%;8,3040,1,10%,稀有;;1,2;");
  ASSERT_EQ(prizes.size(), 2);
  EXPECT_EQ(prizes[0].probability, 2.5f);
  EXPECT_EQ(prizes[1].prefixData, "稀有");
}
}  // namespace
