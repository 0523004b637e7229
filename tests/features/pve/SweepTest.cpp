/*
 * Checks the sweep window and the panel that offers larger counts, with gate 5 as the example.
 * Sweeps go through the shared controller, whose view exists only while the window is open, and
 * rounds appear in it one by one as the loop runs. The tests therefore advance time in small
 * portions and read the texts in between. Energy and VIP level are written to both the server's
 * account and the client's data, because the panel judges by one and the server by the other.
 */
#include "entities/BattleResult.h"
#include "entities/Player.h"
#include "features/pve/GoodsDetailsGotMoreWipe.h"
#include "features/pve/SweepController.h"
#include "features/pve/SweepView.h"
#include "session/Session.h"
#include "SetTables.h"
#include "ui/MessageController.h"

namespace {
struct SweepTest : Session {
  // Counts the calls that tell of a closed window.
  int closed = 0;
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
  }
  static SweepController& Sweeps() { return *GlobalManager::instance->sweepController; }
  // Reads only the sweep window's texts. There is no view after closing, and "nothing" takes the
  // place of its texts then.
  static std::string Sees() { return Sweeps().goView ? Texts(&Sweeps().goView->Object()) : "nothing"; }
  void Sweep(int rounds) {
    Sweeps().Req([this] { ++closed; }, 5, false, rounds);
  }
};
}  // namespace

TEST_F(SweepTest, RoundsAppearOneAfterAnotherAndClosingEndsThem) {
  Sweep(3);
  Loop::StepFor(0.6);
  EXPECT_NE(Sees().find("第 1 场"), std::string::npos) << Sees();
  EXPECT_EQ(Sees().find("第 2 场"), std::string::npos);
  Loop::StepFor(3);
  EXPECT_NE(Sees().find("第 3 场"), std::string::npos);
  EXPECT_NE(Sees().find("扫荡完成"), std::string::npos);
  Sweeps().goView->DoHide();
  // Hiding twice must report the end just once.
  Sweeps().goView->DoHide();
  Loop::StepFor(1);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(Sweeps().goView);

  Sweep(1);
  Loop::StepFor(0.6);
  // Closing early ends the sweep as well: the rounds still to come may neither bring the window
  // back nor report a second time.
  Sweeps().goView->DoHide();  // before the end has come
  Loop::StepFor(2);
  EXPECT_EQ(closed, 2);
}

TEST_F(SweepTest, ARoundTellsWhatItBrought) {
  const std::string head = "快速战斗|第 1 场|";
  // Gold adds up: 30 from the round and 12 among the awards show as 42. The characters' experience
  // doesn't: 30 and 50 show as 50. When no thing is among the awards, a sentence says so.
  const struct {
    int gold;
    List<Award> awards;
    std::string told;
  } cases[] = {
      {0, server::ReadAwards("0,17,2;2,0,5"), "5|120|×2"},  // a thing, diamonds
      {30, server::ReadAwards("3,0,12;6,0,30;6,0,50"),
       "42|120|50|这一场没有掉落物品"},  // more gold, characters' experience
  };
  for (const auto& c : cases) {
    auto round = New<BattleField>();
    round->result = New<BattleResult>();
    round->result->gold = c.gold, round->result->exp = 120, round->result->list = c.awards;
    Sweeps().GetSweepRetOne(round, "快速战斗");
    Loop::StepFor(0.6);
    EXPECT_EQ(Sees(), head + c.told);
    Sweeps().goView->DoHide();
    Loop::StepFor(1);
  }
  // The title given for a single round must not stick to the shared controller.
  Sweep(1);  // has its own title again
  Loop::StepFor(0.6);
  EXPECT_EQ(Sees().find("关卡扫荡"), 0u) << Sees();
}

TEST_F(SweepTest, LargeCountsNeedTheirEnergyAndAreConfirmed) {
  me().player->vipLevel = UserInstance::UserData()->vipLevel = 2;
  UIManager::ShowPanel("Common/MoreWipe");
  auto panel = UIManager::getGameObject()->GetInChildren<GoodsDetailsGotMoreWipe>();
  const auto with = [&](int energy) {
    UserInstance::UserData()->energy = me().player->energy = energy;
    panel->Show([this] { ++closed; }, 5, false);
    Loop::Steps(2);
  };
  // A round costs 6, so ten need 60 and one point is missing.
  with(59);
  Tap("10次");
  Loop::StepFor(0.5);
  EXPECT_NE(Texts().find("体力不足，是否前往购买体力？"), std::string::npos);
  Tap("取消");
  with(3000);
  // 3000 is just the price of 500 rounds, yet the larger counts stay hidden. They appear from 3001
  // on.
  EXPECT_FALSE(panel->moreWipeExtend->Active());
  with(3001);
  Tap("500次");
  Loop::StepFor(0.5);
  EXPECT_NE(Texts().find("是否确认扫荡 500 次?"), std::string::npos) << Texts();
  // Nothing is paid while the question is still open.
  EXPECT_EQ(me().player->energy, 3001);
}

// Without energy an advertisement would help nobody: it isn't offered.
TEST_F(SweepTest, WhoLacksTheVipLevelHearsThatFirstAndAnAdvertisementPaysForWhatWasRefused) {
  me().player->vipLevel = UserInstance::UserData()->vipLevel = 0;
  UserInstance::instance->playerExtra->isOpenAd = true;
  UIManager::ShowPanel("Common/MoreWipe");
  auto panel = UIManager::getGameObject()->GetInChildren<GoodsDetailsGotMoreWipe>();
  const auto tap = [&](const char* count, int energy) {
    UserInstance::UserData()->energy = me().player->energy = energy;
    panel->Show([this] { ++closed; }, 5, false);
    Loop::Steps(2);
    Tap(count);
    Loop::StepFor(0.5);
  };
  // Fifty rounds cost 300. With 299 the VIP level is named and no advertisement is offered; with
  // 300 it is.
  tap("50次", 299);
  EXPECT_NE(Texts().find("VIP等级达到2级开放"), std::string::npos) << Texts();
  EXPECT_EQ(Texts().find("看广告扫荡"), std::string::npos);
  Tap("取消");
  tap("50次", 300);
  Tap("看广告扫荡");
  Loop::StepFor(1);
  EXPECT_NE(Sees().find("第 1 场"), std::string::npos) << Texts();
  EXPECT_LT(me().player->energy, 300);
}

TEST_F(SweepTest, WhoHasBoughtAllOfTodaysEnergyIsNotSentToBuyMore) {
  // Without energy the sweep can't begin, and the box that appears tells whether more can be
  // bought today. It is closed again for the next call.
  const auto ask = [&](int bought) {
    UserInstance::UserData()->energy = me().player->energy = 0;
    UserInstance::DailyInfo()->buyEnergyTimes = bought;
    Sweep(10);
    Loop::StepFor(0.5);
    const std::string said = Texts();
    Tap("取消");
    return said;
  };
  EXPECT_NE(ask(8).find("您的体力不足，前往购买吧！"), std::string::npos);  // nine a day at this VIP level
  EXPECT_NE(ask(9).find("今日购买体力次数已耗尽"), std::string::npos);
}
