/*
 * Plays the pass through its screen, tapping labels as a player does, and then compares the texts
 * with the account on the server. Most tests read the starting figures first and expect
 * differences, so they depend on the state that the fixture leaves behind. Where a limit matters,
 * the level and experience are written straight into the server's record before the screen opens.
 * The second fixture needs no screen: it reports deeds to the account and adds up the experience
 * they bring.
 */
#include "boot/platform/LoginStrategy.h"
#include "entities/PlayerPermit.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "hub/Road.h"
#include "requests/ReqPack.h"
#include "requests/ReqPlayerPermit.h"
#include "server/features/pass/Pass.h"
#include "server/game/Days.h"
#include "state/GlobalManager.h"

namespace {
using PassRoad = Road;

// The bought track has to survive a restart: afterwards neither the price nor a button for
// claiming may return.
TEST_F(PassRoad, TheMagicTrackIsBoughtAndPays) {
  LoginStrategy::Current().Init();
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("60/100", 5)) << Texts();
  const int64_t diamonds = me().player->diamond;
  Claim("一键领取");  // levels 21 and 23
  EXPECT_EQ(me().player->diamond, diamonds + 25);
  EXPECT_FALSE(Person::Find("一键领取")) << Texts();

  person.Tap("￥68");
  ASSERT_TRUE(person.Sees("充值成功", 20)) << Texts();
  for (int i = 0; i < 2; ++i) person.Wait(1), person.Tap("确定");  // and what came with it
  ASSERT_TRUE(person.Sees("66 个", 10)) << Texts();                // petals
  person.Wait(1);
  EXPECT_FALSE(Person::Find("￥68")) << Texts();
  Claim("一键领取");
  // Buying opens the second track for levels already reached, so another 60 + 60 diamonds come on
  // top of the first 25.
  EXPECT_EQ(me().player->diamond, diamonds + 25 + 60 + 60);

  Restart();
  Back();
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("60/100", 5)) << Texts();
  EXPECT_FALSE(Person::Find("一键领取")) << Texts();
  EXPECT_FALSE(Person::Find("￥68")) << Texts();
}

TEST_F(PassRoad, PetalsBuyThings) {
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("36 个", 5)) << Texts();
  person.Tap("兑换");
  ASSERT_TRUE(person.Sees("限购 20/20", 5)) << Texts();
  person.Wait(1);
  const int64_t tickets = me().Count(Award::TYPE_ITEM, 17);
  TapAt(848, 388);  // a ticket for 15
  person.Wait(1);
  Claim("购买");
  // The ticket costs 15 of the 36 petals, which leaves 21, and one of the twenty that may be
  // bought is gone.
  EXPECT_TRUE(person.Sees("21 个", 5)) << Texts();
  EXPECT_TRUE(Person::Find("限购 19/20")) << Texts();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 17), tickets + 1);
}

TEST_F(PassRoad, AFullPassSellsNoMoreExperience) {
  // One level below the last with 60 of 100, so exactly 40 points are missing, the number that the
  // box names.
  server::Pass::Of(me()).level = PlayerPermit::MAX_LEVEL - 1, server::Pass::Of(me()).exp = 60;
  const int64_t diamonds = me().player->diamond, bottles = me().Count(Award::TYPE_ITEM, 50002);
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("60/100", 5)) << Texts();
  person.Tap("特惠");
  person.Tap("￥30");
  ASSERT_TRUE(person.Sees("再得40点经验就满级了", 5)) << Texts();
  person.Tap("取消");
  ReqPack().Use({}, 50002, 3);  // one is enough
  person.Wait(1);
  Back();
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("100/100", 5)) << Texts();
  person.Tap("特惠");
  person.Tap("￥30");
  EXPECT_TRUE(person.Sees("通行证已经满级啦", 5)) << Texts();
  // These requests go past the screen, so the server itself has to refuse them. Neither diamonds
  // nor a second bottle may be lost on a full pass.
  ReqPlayerPermit().BuyPermitGoods({}, 87102, 1, 0), ReqPack().Use({}, 50002, 1), Loop::Steps(5);
  EXPECT_EQ(me().player->diamond, diamonds);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 50002), bottles - 1);
}

TEST_F(PassRoad, NobodyBuysMoreExperienceThanFits) {
  // Two empty levels have room for 200 points. At 100 points for 50 diamonds two portions fit, so
  // "+10" is cut down to two and 100 diamonds are paid.
  server::Pass::Of(me()).level = PlayerPermit::MAX_LEVEL - 2, server::Pass::Of(me()).exp = 0;
  const int64_t diamonds = me().player->diamond;
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("0/100", 5)) << Texts();
  person.Tap("特惠");
  person.Wait(1);
  TapAt(382, 388);  // 100 for 50
  person.Wait(1);
  person.Tap("+10");
  person.Tap("购买");
  ASSERT_TRUE(person.Sees("已为您重设为最大数量", 5)) << Texts();
  person.Tap("确定");
  Claim("购买");
  EXPECT_EQ(me().player->diamond, diamonds - 2 * 50);
  EXPECT_EQ(server::Pass::Of(me()).level, PlayerPermit::MAX_LEVEL);
}

TEST_F(PassRoad, ANewSeasonComesIntoTheOpenPass) {
  person.Tap("通行证");
  ASSERT_TRUE(person.Sees("60/100", 5)) << Texts();
  const int64_t petals = server::Pass::Of(me()).totalPetal;
  Clock::SetDevice(Clock::DeviceMs() + 13 * server::Days::kDay, 0);  // its last day was yesterday
  ASSERT_TRUE(person.Sees("20/100", 10)) << Texts();                 // for being there
  EXPECT_TRUE(person.Sees(std::to_string(petals) + " 个", 5)) << Texts();
  // The countdown is matched to the minute, so it depends on the time of day. The jump above is
  // one of whole days and leaves that as it was.
  EXPECT_TRUE(person.WaitFor([] { return Texts().find("48天07时59分") != std::string::npos; }, 10)) << Texts();
}

TEST_F(PassRoad, ItsGoodsLeadToIt) {
  constexpr int kMaterials = 35001;
  GlobalManager::instance->goodsDetailsGotController->GuiderShowDetails(kMaterials);
  person.Wait(1);
  person.Tap("前往");
  EXPECT_TRUE(person.WaitFor(Open("PermitController"), 5)) << Texts();
}

// --- What brings experience

struct PassTasks : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("new");
  }
  // Folds level and rest into one number, so that a gain can be subtracted across a level's end:
  // level 2 with 30 is 230.
  int Exp() { return server::Pass::Of(me()).level * 100 + server::Pass::Of(me()).exp; }
};

TEST_F(PassTasks, EachPaysOnceADayOrAWeek) {
  using server::Deed;
  const int begun = Exp();
  me().Did(Deed::WonGate, 2);
  EXPECT_EQ(Exp(), begun);
  me().Did(Deed::WonElite, 1);
  EXPECT_EQ(Exp(), begun + 30);
  // With the elite victory counted as well, 2 + 1 + 47 make fifty. The hundred victories after
  // that bring nothing more.
  me().Did(Deed::WonGate, 47);
  EXPECT_EQ(Exp(), begun + 230);  // the week's fifty
  me().Did(Deed::WonGate, 100);
  EXPECT_EQ(Exp(), begun + 230);
}

TEST_F(PassTasks, LevelsEndWithTheLast) {
  me().GiveText("20,0,100000");
  EXPECT_EQ(server::Pass::Of(me()).level, PlayerPermit::MAX_LEVEL);
  // At the last level the bar stays full instead of starting again at zero, however much was
  // given.
  EXPECT_EQ(server::Pass::Of(me()).exp, server::Pass::Of(me()).totalExp);
}
}  // namespace
