/*
 * Checks the guide's records on the server without opening a screen: requests go out through
 * ReqGuide and ReqRole, or a deed is reported straight to the account, and the records are read
 * back. Between a request and what is expected of it the loop has to be turned. The fixture puts a
 * new account on the shipped tables before a test; a test that needs another one calls Play again.
 */
#include "entities/AllRecords.h"
#include "requests/ReqGuide.h"
#include "requests/ReqRole.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/GuideEnd.h"
#include "state/UserInstance.h"

// What the server keeps of the newbie guide.
namespace {
struct GuideRules : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("new");
  }
  PlayerGuide& guide() { return *me().extra->playerGuide; }
  // The ids stand in the order in which the account holds the roles, so "1 3 2 " also fixes who
  // came before whom, and a role held twice would appear twice.
  std::string Characters() {
    std::string all;
    for (auto& role : me().extra->fighters) all += std::to_string(role->roleId) + " ";
    return all;
  }
};

TEST_F(GuideRules, ProgressIsKeptAndNeverGoesBack) {
  const struct {
    int lesson, stage;
    const char* kept;  // the main guide; gold; pets; the doll house
  } reports[] = {
      {0, 10, "0,10 0 0 0"},    {4, 1, "4,1 0 0 0"},      {3, 8, "4,1 0 0 0"},     {23, 1, "4,1 -1 0 0"},
      {16, 10, "4,1 -1 10 0"},  {10, 28, "4,1 -1 10 -1"}, {35, 3, "4,1 -1 10 -1"}, {17, 2, "4,1 -1 10 -1"},
      {40, 0, "40,0 -1 10 -1"}, {22, 1, "40,0 -1 10 -1"}, {5, 3, "40,0 -1 10 -1"},
  };
  // All rows run on one account, so what is kept includes the work of the rows before: after 4,1
  // the report 3,8 changes nothing, and after 40,0 neither does 22,1. Other lessons have fields of
  // their own, as 16,10 sets the radar to 10 and leaves 4,1 alone.
  for (auto& report : reports) {
    ReqGuide().UpdateStep({}, report.lesson, report.stage);
    Loop::Steps(5);
    EXPECT_EQ(fmt::format("{},{} {} {} {}", guide().bigStep, guide().smallStep, guide().goldFb, guide().radar,
                          guide().dollhouse),
              report.kept)
        << report.lesson << "," << report.stage;
  }
}

// To who has her already comes her card, and what the lesson spends.
TEST_F(GuideRules, GateTenBringsTheNewcomerOnce) {
  constexpr int kCard = 3040, kBottle = 13;
  for (const bool hadHer : {false, true}) {
    Play("new");
    if (hadHer) me().Give(Award::TYPE_ROLE, kCard, 1);
    me().extra->career->maxGateId = 10;
    me().Did(server::Deed::WonGate, 1, 10);
    // Counted after the first win, so that the comparison below shows that the second win adds
    // none.
    const int64_t bottles = me().Count(Award::TYPE_ITEM, kBottle);
    EXPECT_GT(bottles, 0);
    EXPECT_EQ(guide().bigStep, 20) << "from where he goes on after a new login";
    ReqGuide().UpdateStep({}, 21, 2);
    Loop::Steps(5);
    EXPECT_EQ(guide().bigStep, 21);
    me().Did(server::Deed::WonGate, 1, 10);
    EXPECT_EQ(Characters(), "1 4 ");
    // The flag counts as a number here: no card for whom she joined as a newcomer, one for whom
    // she was there before.
    EXPECT_EQ(me().Count(Award::TYPE_ITEM, kCard), hadHer);
    EXPECT_EQ(me().Count(Award::TYPE_ITEM, kBottle), bottles);
    EXPECT_EQ(guide().bigStep, 21);
  }
}

TEST_F(GuideRules, WhoDeclinesTheGuideWantsNoOtherLessons) {
  ReqGuide().UpdateStep({}, 40, 0);
  Loop::Steps(5);
  // The pets' lesson had not begun, so 40 closes it with -1; in the table above it stood at 10
  // already and stayed there.
  EXPECT_EQ(guide().radar, -1);
  EXPECT_EQ(Characters(), "1 3 2 ") << "the first team";
}

// The server died in the first battle and never heard of its end.
TEST_F(GuideRules, TheFirstBattleIsFoughtOnce) {
  GuideEnd::NoteFirstBattle();
  // A copy, so that the step which Check sets in it can be told from the server's own record,
  // which follows once the loop has run.
  PlayerGuide atLogin = guide();
  GuideEnd::Check(atLogin);
  EXPECT_EQ(atLogin.bigStep, 1) << "he goes on behind it";
  Loop::StepFor(1);
  EXPECT_EQ(guide().bigStep, 1) << "the server has heard of it";
}

TEST_F(GuideRules, WhatIsAskedAgainBringsNoSecondGift) {
  EXPECT_EQ(Characters(), "1 ");
  std::string drawn;
  for (int i = 0; i < 2; ++i) {
    ReqGuide().MagicShopBuy1([&](const List<Award>& got) { drawn += std::to_string(got[0]->itemId) + " "; });
    ReqGuide().MagicShopBuy2([&](const List<Award>& got) { drawn += std::to_string(got[0]->itemId) + " "; });
    Loop::Steps(5);
  }
  EXPECT_EQ(drawn, "3030 3020 3030 3020 ");
  EXPECT_EQ(Characters(), "1 3 2 ");
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 3030), 0);

  const int64_t before = me().player->diamond;
  ReqGuide().UpdateStep({}, 8, 0);
  Loop::Steps(5);
  EXPECT_EQ(me().player->diamond, before + 500) << "for the dress";
  int dressed = 0;
  // The second request is answered with true as well but may cost nothing: 500 came with step 8,0,
  // and the balance is back at its start only if 500 went in all and 8,1 brought no more.
  for (int i = 0; i < 2; ++i) ReqRole().BuyRoleGarment([&](bool done) { dressed += done; }, 3, 1);
  ReqGuide().UpdateStep({}, 8, 1);
  Loop::Steps(10);
  EXPECT_EQ(dressed, 2);
  EXPECT_EQ(me().player->diamond, before);
}
}  // namespace
