/*
 * Plays runs through the dream tower against the server and checks what it accepts, refuses and
 * counts. The fixture passes the tower requests through Ask_, which forgets the last answer,
 * sends, lets the loop run and reports whether a new answer has arrived in run. Tests compare the
 * answers with the server's own record, which Kept() also lets them edit to reach a state quickly.
 * A run goes from Begin through Choose and Fight, floor by floor, to a last Choose for the award,
 * or ends early with GiveUp.
 */
#include "entities/AllRecords.h"
#include "net/Complex.h"
#include "requests/ReqDreamPagoda.h"
#include "requests/ReqRank.h"
#include "session/Session.h"
#include "SetTables.h"

// The rules of the dream tower, as the server keeps them.
namespace {
struct Tower : Session {
  Rec<DreamPagoda> run;
  Rec<ChallengeInfo> info;
  List<Award> awards;
  List<DreamPagodaBuff> active;

  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
  }
  auto Take() {
    return [this](const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci) { run = dp, info = ci; };
  }
  // What the server answers; none when it refuses.
  template <class Ask>
  bool Ask_(Ask ask) {
    // Only a fresh answer may fill run again, otherwise an old one would pass for success. info is
    // not cleared, so after a refusal it still holds the last answer.
    run = nullptr, awards.clear();
    ask();
    Loop::StepFor(0.5);
    return !!run;
  }
  bool Begin(int difficulty) {
    return Ask_([&] { ReqDreamPagoda().EnterNewGate(Take(), difficulty); });
  }
  bool GiveUp() {
    return Ask_([&] { ReqDreamPagoda().Reset(Take()); });
  }
  bool Choose(int door) {
    auto take = [this](const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci, const List<Award>& given) {
      run = dp, info = ci, awards = given;
    };
    return Ask_([&] { ReqDreamPagoda().ChooseNextDoor(take, door); });
  }
  bool Fight(const List<int32_t>& team, bool sweeps = false) {
    auto take = [this](const Rec<BattleField>&, const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci,
                       const List<DreamPagodaBuff>& buffs) { run = dp, info = ci, active = buffs; };
    return Ask_([&] {
      if (sweeps) ReqDreamPagoda().Sweep(take, team);
      else ReqDreamPagoda().Battle(take, team);
    });
  }
  const List<int32_t>& Team() { return me().extra->playerDefaultRole->rIds; }
  // The record is dereferenced at once, so the server must already hold one under "tower".
  DreamPagoda& Kept() { return *me().kept.Get<Rec<DreamPagoda>>("tower"); }
  int Tries() { return me().extra->dailyInfo->dreamPagodaResetCount; }
};
}  // namespace

TEST_F(Tower, ARunLeadsOverFifteenFloorsToItsAwardAndOpensTheNextDifficulty) {
  EXPECT_FALSE(Begin(1)) << "not open yet";
  ASSERT_TRUE(Begin(0));
  EXPECT_EQ(run->maxPassToday, -1);
  ASSERT_TRUE(Choose(2));
  EXPECT_FALSE(Choose(1)) << "one was chosen";
  EXPECT_FALSE(Fight(Team(), true)) << "not finished today";
  // With -1 here the sweep was just refused; the edit stands in for a run finished today and lets
  // the same team sweep.
  Kept().maxPassToday = 0;
  for (int floor = 1; floor <= DreamPagodaConst::PROGRESS_MAX; ++floor) {
    ASSERT_TRUE(floor == 1 || Choose(1)) << floor;
    // The refused sweep has left run null, so on floor 1 this compares floor with itself. From
    // floor 2 on, Choose has filled it.
    ASSERT_EQ(run ? run->progress : floor, floor);
    ASSERT_TRUE(Fight(Team(), true)) << floor;
  }
  // Three stars for each of the fifteen floors: 15 * 3 = 45.
  EXPECT_EQ(run->totalStar, 45);
  EXPECT_EQ(info->stars[0], 3);
  EXPECT_TRUE(run->doorList[0]->buff.empty()) << "it holds an award";
  EXPECT_EQ(Tries(), 0);
  // Saved beforehand because Ask_ nulls run; after the refusal the count can only be read from the
  // server's record.
  const int refreshed = run->doorRefreshCount;
  EXPECT_FALSE(Ask_([&] { ReqDreamPagoda().RefreshGateDoor(Take()); })) << "there is nothing to draw anew";
  EXPECT_EQ(Kept().doorRefreshCount, refreshed);
  ASSERT_TRUE(Choose(3));
  EXPECT_FALSE(awards.empty());
  EXPECT_EQ(run->progress, 0);
  EXPECT_EQ(Tries(), 1);
  EXPECT_TRUE(Begin(1));

  Rec<DreamRank> mine;
  ReqRank().DreamRank([&](const List<DreamRank>&, const Rec<DreamRank>& own) { mine = own; });
  Loop::StepFor(0.5);
  EXPECT_EQ(mine->star, 45);
}

TEST_F(Tower, OnlyRunsWithAFightUseATryUp) {
  ASSERT_TRUE(Begin(0) && Choose(1) && GiveUp());
  EXPECT_EQ(Tries(), 0);
  ASSERT_TRUE(Begin(0) && Choose(1) && Fight(Team()) && GiveUp());
  EXPECT_EQ(Tries(), 1);
  me().extra->dailyInfo->dreamPagodaResetCount = 8;
  EXPECT_FALSE(Begin(0));
}

TEST_F(Tower, WhoHasNoHitPointsLeftSitsOut) {
  ASSERT_TRUE(Begin(0) && Choose(1));
  const int first = Team()[0], second = Team()[1];
  auto fallen = New<DreamPagodaRoleInfo>();
  fallen->roleId = first, fallen->hpMax = 100;
  Kept().roleInfoList.push_back(fallen);
  EXPECT_FALSE(Fight({first, 0, 0, 999, 0, 0})) << "nobody stands";
  ASSERT_TRUE(Fight({first, second, second, 0, 0, 0}));
  // The repeated second comes back as 0, while the fallen first still keeps her place in the list.
  EXPECT_EQ(run->battleRoleList, (List<int32_t>{first, second, 0, 0, 0, 0})) << "nobody stands twice";
  EXPECT_EQ(run->roleInfoList.size(), 2);
}
