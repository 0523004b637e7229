/*
 * Checks when the red points that call the player to a reward or a free action are raised. The
 * fixture fills the activity data by hand: Open adds a running activity, Row a reward row, and
 * Look clears the points, recomputes them and reads one flag. The share, arena and draw points
 * don't go through Look, since they come from answered requests or from the daily data.
 */
#include "engine/Preferences.h"
#include "entities/AwardPack.h"
#include "entities/FullActivityInfo.h"
#include "entities/PlayerFund.h"
#include "entities/PlayerInvitation.h"
#include "entities/RedPointInfo.h"
#include "entities/Vip.h"
#include "Playing.h"

struct RedPoints : Playing {
  RedPoint& Points() { return UserInstance::instance->RedPoint; }
  FullActivityInfo& Info() { return *Extra().fullActivityInfo; }
  void SetUp() override {
    Playing::SetUp();
    Extra().fullActivityInfo = New<FullActivityInfo>();
    Info().pf = New<PlayerFund>();
    Info().vipInfo = New<Vip>();
  }
  void Open(int id) {
    auto activity = New<ActivityControl>();
    // The start time 77 comes back in the key under which a drop activity is remembered.
    activity->id = id, activity->isActive = true, activity->vtype = 2, activity->startTime = 77;
    Extra().activityList.push_back(activity);
  }
  Rec<AwardConfig> Row(int type, int subType, const char* price = "", const char* limit = "") {
    auto row = New<AwardConfig>();
    row->type = type, row->subType = subType, row->lootInfo = price, row->numInfo = limit;
    Info().list.push_back(row);
    return row;
  }
  int Look(int RedPoint::* flag) {
    // Without clearing, a flag raised by an earlier look could pass for a result of this one.
    Points() = {};
    RedPoint::SetActivityRedPoint();
    return Points().*flag;
  }
};

TEST_F(RedPoints, TheServerRaisesThemAndNeverLowersThem) {
  // Each case is own value, server's value, result. A server value of 1 raises the point, 2 does
  // not, and 0 leaves a raised point standing.
  for (auto [own, server, then] : {std::array{1, 0, 1}, {0, 2, 0}, {0, 1, 1}, {0, 0, 0}}) {
    Points().hasNewMail = own;
    auto info = New<RedPointInfo>();
    info->hasNewMail = server;
    RedPoint::SetRedPointData(info);
    EXPECT_EQ(Points().hasNewMail, then) << own << server;
  }
  Points().hasNewMail = Points().hasAdSign = 1;
  RedPoint::ResetRedPointData();
  EXPECT_EQ(Points().hasNewMail, 0);
  EXPECT_EQ(Points().hasAdSign, 1) << "only some are cleared at login";
}

TEST_F(RedPoints, FundsNeedAnOpenActivityALevelAndAnUntakenReward) {
  // For a fund row the subType is the level it rewards, the same number that receiveSelfLevels
  // lists once it was taken.
  Row(AwardConfig::TYPE_个人基金, 20);
  Open(99);
  EXPECT_EQ(Look(&RedPoint::hasFundAward), 0);
  Open(ActivityControl::TYPE_开服基金);
  EXPECT_EQ(Look(&RedPoint::hasFundAward), 1);
  Info().pf->receiveSelfLevels = {20};
  EXPECT_EQ(Look(&RedPoint::hasFundAward), 0);
  // Level 20 is taken and 21 is still out of reach, so an untaken row alone raises nothing.
  Row(AwardConfig::TYPE_个人基金, 21);
  EXPECT_EQ(Look(&RedPoint::hasFundAward), 0);
  Info().pf = nullptr;
  EXPECT_EQ(Look(&RedPoint::hasFundAward), 0);
}

TEST_F(RedPoints, ExchangeNeedsUsesLeftAndThePrice) {
  Open(ActivityControl::TYPE_节日活动);
  // The price asks for 2 of item 50 and 100 of type 3; the limit allows two uses. Only the item is
  // lacking at first.
  Row(AwardConfig::TYPE_全民兑换规则, 3, "0,50,2;3,0,100", "2,0");
  EXPECT_EQ(Look(&RedPoint::hasExchangeAward), 0);
  Own(50, 2);
  EXPECT_EQ(Look(&RedPoint::hasExchangeAward), 1);
  // Entries are pairs of subType and uses: row 3 was used once out of twice, and the 9 uses belong
  // to row 5.
  Info().receiveExchange = "5,9;3,1";
  EXPECT_EQ(Look(&RedPoint::hasExchangeAward), 1);
  Info().receiveExchange = "3,2";
  EXPECT_EQ(Look(&RedPoint::hasExchangeAward), 0);
  // Entries that can't be read count as no use at all.
  Info().receiveExchange = "broken;;3";
  EXPECT_EQ(Look(&RedPoint::hasExchangeAward), 1);
}

TEST_F(RedPoints, ADropActivityShowsUntilItWasOpened) {
  Row(17, 0);
  Open(99);
  EXPECT_EQ(Look(&RedPoint::newDropActivity), 0);
  Open(ActivityControl::TYPE_掉落翻倍);
  EXPECT_EQ(Look(&RedPoint::newDropActivity), 1);
  // Looking has itself stored this mark. As the key ends in the start time, a later run of the
  // activity gets a mark of its own.
  EXPECT_EQ(Preferences::GetString("1_17_77"), "notLook");
  Preferences::SetString("1_17_77", "hadLook");
  EXPECT_EQ(Look(&RedPoint::newDropActivity), 0);
}

TEST_F(RedPoints, TheDailyVipRewardComesEveryDayAndWithANewLevel) {
  Open(99);
  Info().vipInfo->receiveDailyVipTime = kNoon - TimeSpan::OfDays(1).ms;
  EXPECT_EQ(Look(&RedPoint::hasVipDaliyAward), 0) << "no VIP";
  UserInstance::UserData()->vipLevel = Info().vipInfo->receiveDailyVipLevel = 3;
  EXPECT_EQ(Look(&RedPoint::hasVipDaliyAward), 1);
  Info().vipInfo->receiveDailyVipTime = kNoon;
  EXPECT_EQ(Look(&RedPoint::hasVipDaliyAward), 0);
  // Today's reward was taken at level 3, so reaching 4 brings the point back on the same day.
  UserInstance::UserData()->vipLevel = 4;
  EXPECT_EQ(Look(&RedPoint::hasVipDaliyAward), 1);
}

TEST_F(RedPoints, InvitedPlayersWhoCameBackOftenEnough) {
  List<PlayerInvitation> players;
  for (int i = 0; i < 3; ++i) {
    players.push_back(New<PlayerInvitation>());
    players.back()->loginDays = 5;
  }
  List<AwardPack> packs;
  for (int i = 0; i < 25; ++i) {
    packs.push_back(New<AwardPack>());
    // Five groups of five packs get the ids 103 to 107, 203 to 207 and so on up to 507. Three
    // players reach just the first pack of a group, and five login days satisfy the first four
    // groups but not the last.
    packs.back()->id = (i / 5 + 1) * 100 + i % 5 + 3;  // for 3 to 7 players
  }
  RedPoint::SetShareRedPoint();
  Answer(List<int>{103}, players, packs);
  EXPECT_EQ(Points().hasEntryAward, 0) << "taken already";
  EXPECT_EQ(Points().hasAssistanceAward + Points().hasSuperAward + Points().hasTogetherAward, 3);
  EXPECT_EQ(Points().hasFamilyAward, 0);
  packs.resize(7);  // a short answer counts for what it has
  // The assistance point is still up from the first answer and would hide a failure here.
  Points() = {};
  RedPoint::SetShareRedPoint();
  Answer(List<int>{}, players, packs);
  EXPECT_EQ(Points().hasEntryAward + Points().hasAssistanceAward, 2);
}

TEST_F(RedPoints, ArenaAndFreeDraws) {
  auto daily = New<DailyInfo>();
  daily->dailyArenaInfo = New<DailyArenaInfo>();
  daily->dailyArenaInfo->countMax = 5;
  daily->normalOneNum = 4;
  // A free time equal to the present counts as reached.
  daily->normalOneFreeTime = kNoon;
  UserInstance::SetDailyInfo(daily);
  EXPECT_TRUE(Points().hasBattleArenaCan);
  EXPECT_TRUE(Points().hasNormalOneFreeTime);
  // The free time is still reached, so it is the fifth draw that ends the free ones.
  daily->normalOneNum = 5;
  daily->dailyArenaInfo->waitTime = static_cast<int>(kNoon / 1000) + 1;
  UserInstance::SetDailyInfo(daily);
  EXPECT_FALSE(Points().hasBattleArenaCan);
  EXPECT_FALSE(Points().hasNormalOneFreeTime);
  // Levelling up raises the arena point although the test left waitTime a second ahead.
  UserInstance::UpdateArenaRedPointOnUpgrade(UserInstance::UserData()->player);
  EXPECT_TRUE(Points().hasBattleArenaCan);
}
