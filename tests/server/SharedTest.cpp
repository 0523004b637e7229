/*
 * Registers a seller, two listeners and a handler for new days, then checks what the server passes
 * on to them. They write their sums into the account's kept values, which are saved with it, so a
 * count made twice shows even when a restart lies between. The first test pays orders and begins
 * days repeatedly across such a restart. The second compares the server's own players before and
 * after one.
 */
#include <fmt/format.h>

#include <filesystem>

#include "engine/Clock.h"
#include "server/game/Days.h"
#include "server/game/LocalServer.h"
#include "server/game/Mails.h"
#include "server/game/Orders.h"
#include "server/game/Others.h"
#include "SetTables.h"
#include "Stepped.h"

// What all features of the server share.
namespace server {
namespace {
constexpr int kOffer = 4321;
// Objects at namespace scope register themselves before main and stay for the whole test program.
// That is why this seller refuses every order but the one with this offer and this text.
const Sells thing([](Account& me, Order& order) {
  if (order.mallId != kOffer || Orders::Text(order) != std::vector{9, 9, 96}) return false;
  me.GiveText("0,96,5");
  return true;
});
const Hears one([](Account& me, Deed deed, int64_t times, int) {
  if (deed == Deed::SpentDiamonds) me.kept.Get<int64_t>("test.spent") += times;
});
// For a charge the amount of interest is the last argument, which here is the offer's number. Two
// paid orders thus add up to 2 * 4321 = 8642.
const Hears two([](Account& me, Deed deed, int64_t, int what) {
  if (deed == Deed::Charged) me.kept.Get<int64_t>("test.charged") += what;
});
const NewDay day([](Account& me, int days) { me.kept.Get<int64_t>("test.days") += days; });

struct ServerShared : Stepped {
  std::string folder = OwnFolder("server");
  std::unique_ptr<LocalServer> local;
  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
    std::filesystem::remove_all(folder);
    Clock::SetDevice(Days::At(20000, 23, 30), 0);
    local = std::make_unique<LocalServer>(folder);
  }
  void TearDown() override {
    local = nullptr;
    std::filesystem::remove_all(folder);
    Stepped::TearDown();
  }
  void Restart() {
    local = nullptr;
    local = std::make_unique<LocalServer>(folder);
  }
};

TEST_F(ServerShared, WhatWasPaidComesOnceAndADayEndsOnceAlsoOverARestart) {
  Account* me = local->world.Prepare("new");
  // Whatever letters the account starts with are removed, so that the one sent below can be
  // counted.
  Mails::Of(*me).clear();
  const int64_t asked = Orders::Make(*me, kOffer, "9,9,96")->id,
                byItself = Orders::Make(*me, kOffer, "9,9,96", true)->id;
  Orders::Paid(*me, asked);
  me->extra->dailyInfo->buyGoldTimes = 3;
  me->extra->dailyInfo->dreamPagodaResetCount = 2;
  // Two kinds of gate whose tries end at different hours: at half past midnight the one for gate 5
  // is gone and the one for 10001 is still there, and by five o'clock both are gone.
  for (int gate : {5, 10001}) {
    auto tried = New<GateTry>();
    tried->gateId = gate, tried->tryTime = 1;
    me->extra->dailyInfo->careerTry.push_back(tried);
  }
  Mails::Send(*me, {.title = "奖励", .text = "…", .awards = "2,0,50"});
  me->Pay(MallConst::COST_TYPE_DIAMOND, 30);

  Restart();
  me = local->world.Named("new");
  Clock::SetDevice(Days::At(20001, 0, 30), 0);
  // The order was already paid before the restart, so this is its second and third time. Each
  // order brings 5 of item 96, and with the other order below the sum must be 10 and not 20.
  for (int i = 0; i < 2; ++i) Orders::Paid(*me, asked), Orders::Poll(*me), Days::Begin(*me);
  // An id that no order has gives null and changes nothing.
  EXPECT_EQ(Orders::Paid(*me, 999), nullptr);
  EXPECT_TRUE(Orders::Paid(*me, byItself));
  EXPECT_EQ(me->Count(Award::TYPE_ITEM, 96), 10);
  EXPECT_EQ(me->kept.Get<int64_t>("test.charged"), 2 * kOffer);
  EXPECT_EQ(me->kept.Get<int64_t>("test.spent"), 30);
  // Days::Begin ran twice, but only one day has passed.
  EXPECT_EQ(me->kept.Get<int64_t>("test.days"), 1);
  EXPECT_EQ(Mails::Of(*me).size(), 1);
  const DailyInfo& today = *me->extra->dailyInfo;
  EXPECT_EQ(today.buyGoldTimes, 0);
  ASSERT_EQ(today.careerTry.size(), 1) << "the tries for gold come back in the morning";
  EXPECT_EQ(today.careerTry[0]->gateId, 10001);
  EXPECT_EQ(today.dreamPagodaResetCount, 2) << "so do the tower's";
  Clock::SetDevice(Days::At(20001, 5), 0);
  Days::Begin(*me);
  EXPECT_EQ(me->extra->dailyInfo->careerTry.size(), 0);
  EXPECT_EQ(me->extra->dailyInfo->dreamPagodaResetCount, 0);
}

TEST_F(ServerShared, TheServersOwnPlayersAreAlwaysTheSame) {
  std::set<std::string> names;
  std::string first;
  for (int64_t id : Others::All()) {
    const Account& other = *local->world.Find(id);
    names.insert(other.player->name);
    EXPECT_GT(Others::Fighting(other), 0);
    EXPECT_GE(other.extra->petList.size(), 1);
    // Level and strength of all of them in one text, so a single comparison after the restart
    // covers everybody.
    first += fmt::format("{} {};", other.player->level, Others::Fighting(other));
  }
  EXPECT_EQ(names.size(), Others::All().size());
  Restart();
  std::string second;
  for (int64_t id : Others::All())
    second += fmt::format("{} {};", local->world.Find(id)->player->level, Others::Fighting(*local->world.Find(id)));
  EXPECT_EQ(first, second);
  // Nobody has joined on this folder before, so the first new account gets the first id for
  // players.
  EXPECT_EQ(local->world.Add("somebody").id, 1001);
}
}  // namespace
}  // namespace server
