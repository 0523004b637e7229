/*
 * Checks the rules for sweeps, stars, chests and previews against a player with very little behind
 * him: one section won and the chests of one section partly claimed. SetUp lays this on top of
 * what Playing prepares, and the helper under test reads it from UserInstance and Global. Each
 * test then changes just the energy, the tries or the tables it needs.
 */
#include "state/ChapterRules.h"

#include "entities/GameWorldConfig.h"
#include "entities/GateTry.h"
#include "entities/PlayerCareer.h"
#include "entities/RoleBase.h"
#include "entities/RoleConfig.h"
#include "entities/SectionBoxInfo.h"
#include "entities/SectionInfo.h"
#include "Playing.h"

namespace {
struct ChapterRules : Playing {
  void SetUp() override {
    Playing::SetUp();
    auto career = New<PlayerCareer>();
    auto won = New<SectionInfo>();
    won->gateId = 10, won->star = 3, won->eliteStar = 1;
    career->careerInfo.push_back(won);
    auto box = New<SectionBoxInfo>();
    box->chapterId = 1, box->sectionId = 2, box->award = 12;  // one elite chest, two normal ones
    career->boxInfo.push_back(box);
    UserInstance::SetPlayerCareer(career);
    auto world = New<GameWorldConfig>();
    world->vitNormal = 6, world->vitElite = 12, world->eliteDaily = 3;
    Global->gameWorldConfig = world;
  }
  // Replaces the whole daily info, so tries set by an earlier case do not add up.
  static void EliteTries(int gateId, int count) {
    auto daily = New<DailyInfo>();
    auto today = New<GateTry>();
    today->gateId = gateId, today->tryTime = count;
    daily->careerTry.push_back(today);
    UserInstance::SetDailyInfo(daily);
  }
};

TEST_F(ChapterRules, SweepsFollowFromEnergyAndTries) {
  // A sweep costs 6, or 12 for elite. 35 / 6 gives 5; 300 / 6 would give 50 but is held at 10; 300
  // / 12 would give 25, but 3 - 1 leaves 2 tries. When energy and tries are both short, the energy
  // is named.
  const std::tuple<int, bool, int, int> cases[] = {// energy, elite, tries used; how many
                                                   {35, false, 0, 5},
                                                   {300, false, 0, 10},
                                                   {5, false, 0, ChapterHelper::kNoEnergy},
                                                   {300, true, 1, 2},
                                                   {300, true, 3, ChapterHelper::kNoTries},
                                                   {5, true, 3, ChapterHelper::kNoEnergy}};
  for (auto [energy, elite, tries, count] : cases) {
    UserInstance::UserData()->energy = energy;
    EliteTries(7, tries);
    EXPECT_EQ(ChapterHelper::FindMaxWipeTime(7, elite), count) << energy << " " << elite << " " << tries;
  }
}

TEST_F(ChapterRules, StarsAndChests) {
  EXPECT_EQ(ChapterHelper::FindGateStar(10, false), 3);
  EXPECT_EQ(ChapterHelper::FindGateStar(10, true), 1);
  EXPECT_EQ(ChapterHelper::FindGateStar(11, false), 0);
  // The stored 12 splits into 12 % 10 = 2 normal chests and 12 / 10 = 1 elite chest.
  EXPECT_EQ(ChapterHelper::FindReceiveStatus(1, 2, false), 2);
  EXPECT_EQ(ChapterHelper::FindReceiveStatus(1, 2, true), 1);
  // Two normal chests are claimed, so this is about the third, which takes 30 stars.
  EXPECT_FALSE(ChapterHelper::CanGetReward(1, 2, 29, false));
  EXPECT_TRUE(ChapterHelper::CanGetReward(1, 2, 30, false));
  EXPECT_TRUE(ChapterHelper::CanGetReward(1, 3, 9, true)) << "nothing claimed there";
  EXPECT_EQ(std::pair(ChapterHelper::SeasonOf(110), ChapterHelper::ChapterOf(110)), std::pair(2, 1));
}

TEST_F(ChapterRules, APreviewScalesItsRow) {
  SetTables(R"({"RoleBase": [{"level":5,"rebirth":1,"attack":1000,"maxhp":30000,"crit":7}]})");
  RoleConfig config;
  // Rates count in ten-thousandths: 1000 * 12500 / 10000 = 1250, while 10000 leaves a value as it
  // is.
  config.attackRate = 12500, config.maxHpRate = config.critRate = 10000;
  EXPECT_EQ(ChapterHelper::ShowRoleBase(1, 5, config)->attack, 1250);
  EXPECT_EQ(ChapterHelper::ShowRoleBase(1, 5, config)->maxhp, 30000);
  EXPECT_EQ(ChapterHelper::ShowRoleBase(1, 5, config)->crit, 7);
  // The table has no row for rebirth 2. The result is still an object, with zeros in it.
  EXPECT_EQ(ChapterHelper::ShowRoleBase(2, 5, config)->attack, 0);
}
}  // namespace
