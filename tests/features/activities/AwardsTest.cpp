/*
 * Checks how award rows look in several states and when a claim reaches its callback. The row
 * tests clone one row and fill it again for each case, so a case must overwrite what the last one
 * left. The others log in with Play and step the loop by hand, because answers between client and
 * server arrive while it runs.
 */
#include "boot/platform/LoginStrategy.h"
#include "entities/AllRecords.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/ActivityMgr.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/AwardText.h"

namespace {
struct Awards : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
  }
  static Rec<AwardPack> Pack(int id, int status) {
    auto pack = New<AwardPack>();
    pack->id = id, pack->status = status;
    pack->awards = AwardText::stringToAwardList("2,0,50;3,0,100");
    return pack;
  }
  static Ref<ActivityItem> Row() {
    auto row = Template::Load("UIPrefab/Activity/Row")->Clone(UIManager::getGameObject());
    row->SetActive(true);
    return row->Get<ActivityItem>();
  }
};

TEST_F(Awards, ARowShowsWhatCanBeDone) {
  static int claimed;
  struct {
    int status;
    const char* button;  // none: the mark of what was taken
    // The id the callback receives, which is that of the pack; 0 means it was not called.
    int claims;
  } cases[] = {{Award::CANNOT_GET, "加油", 0}, {Award::CAN_GET, "领取", 7}, {Award::ALEADY_GET, "", 0}};
  auto row = Row();
  for (auto& c : cases) {
    claimed = 0;
    row->InitItem("七级礼包", "领取", "加油", Pack(7, c.status), [](int id) { claimed = id; });
    EXPECT_EQ(row->objBtn->Object().Active() ? row->objBtn->Caption()->Text() : "", c.button);
    EXPECT_EQ(row->objGetted->Active(), !*c.button);
    if (row->objBtn->CanBePicked()) row->objBtn->Clicked({});
    EXPECT_EQ(claimed, c.claims);
  }
  EXPECT_EQ(row->propIconList->Items().size(), 2u);
}

TEST_F(Awards, SharesAreCountedToTheirTarget) {
  struct {
    int count;
    bool taken;
    // Caption, a space, then the progress, with a dash for a hidden button. Five shares of three
    // show as 5/3, so the count is not cut off at the target.
    const char* seen;
  } cases[] = {{2, false, "分享 2/3"}, {5, false, "领取 5/3"}, {2, true, "- 2/3"}};
  auto row = Row();
  for (auto& c : cases) {
    row->InitItemShare("三人", "领取", "分享", c.count, c.taken, Pack(203, 0), {});
    const std::string button = row->objBtn->Object().Active() ? row->objBtn->Caption()->Text() : "-";
    EXPECT_EQ("进度: " + std::string(c.seen).substr(std::string(c.seen).find(' ') + 1), row->progressText->Text());
    EXPECT_TRUE(std::string(c.seen).starts_with(button)) << button;
  }
}

TEST_F(Awards, AnAdvertisementIsClaimedByWhoAskedForIt) {
  Play("level60");
  // Takes away the tickets he has, so that the one given later is his last and a count of 0 shows
  // it was spent.
  me().Take(Award::TYPE_ITEM, ADPlayHelper::kTicket, me().Count(Award::TYPE_ITEM, ADPlayHelper::kTicket));
  LoginStrategy::Current().Init();
  Loop::StepFor(2);
  static std::string claims;
  claims.clear();
  auto watch = [](const char* who) {
    ADPlayHelper::CallPlayAD(AdConfig::TYPE_LEVEL_AWARD_AD,
                             [who](int64_t record) { claims += who + std::to_string(record) + " "; });
    Loop::StepFor(0.6);
  };
  // The three ask 0.6 seconds apart. The second comes too soon after the first and gets nothing;
  // the third, 1.2 seconds after the first, is served and gets record 2, so a refusal uses up no
  // number.
  watch("level"), watch("hasty"), watch("invitation");
  EXPECT_EQ(claims, "level1 invitation2 ");

  Loop::StepFor(1);
  me().Give(Award::TYPE_ITEM, ADPlayHelper::kTicket, 1);
  Loop::StepFor(0.5);
  watch("ticket");
  EXPECT_EQ(claims, "level1 invitation2 ticket3 ");
  EXPECT_EQ(UserInstance::GetCountInPack(ADPlayHelper::kTicket), 0);
}

TEST_F(Awards, TheLatestLimitedPackageEndsTheCountdown) {
  Play("level60");
  auto push = [this](const char* end) {
    auto package = New<CountDownTimes>();
    package->endTime = end;
    me().pushes.PushLimitActivitiesByRMB({package});
    Loop::StepFor(0.2);
  };
  auto& until = UserInstance::instance->playerExtra->lastingInfo->limitTimes;
  until = 5;
  // The first end replaces the 5; the second is earlier and changes nothing, although it was
  // pushed last.
  push("2000000000000"), push("1900000000000");
  EXPECT_EQ(until, 2'000'000'000'000);
  EXPECT_TRUE(ActivityMgr->isTriggeerLimit);
  EXPECT_EQ(ActivityMgr->countDownTimes.size(), 1);
}
}  // namespace
