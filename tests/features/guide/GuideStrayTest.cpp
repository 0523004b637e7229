#include "GuideRoad.h"

// Who steps off the guide's road, where its lessons are about something that he does himself or where he loses: he is free,
// is led back to what he has not learnt yet, and nothing false is shown to him.
namespace {
struct GuideStray : GuideRoad {
  void Start(int lesson, int stage, int cleared) {
    Begin("new", [=](server::Account& me) {
      if (lesson > 2) me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
      for (int gate = 1; gate <= cleared; ++gate) me.Did(server::Deed::WonGate, 1, gate), me.GainExp(100);
      HasWon(me, cleared);
      me.extra->playerGuide->bigStep = lesson, me.extra->playerGuide->smallStep = stage;
      server::Guide::Complete(me);
    });
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  }
  void StartGateTen(bool wins = true) {
    Start(PlayerGuiderInstance::kFinished, 0, 9);
    Strong(wins);
    person.Wait(1);
    BattleStart::Gate({.gateId = 10});
    ASSERT_TRUE(Follow(Reached(20, 0), 60)) << trail << Texts();
  }
  void Strong(bool on) {
    for (auto& role : me().extra->fighters)
      role->attr->attack = on ? 100'000 : 1, role->attr->maxhp = on ? 1'000'000 : 10,
      role->attr->defence = on ? 100'000 : 0;
  }
  // By its handler: pictures have no caption.
  void Press(const std::string& click) {
    Ref<TapArea> found;
    const auto shows = [&] {
      for (auto& area : UIRoot::Current()->Object().GetAllInChildren<TapArea>())
        if (area->click == click && area->CanBePicked() &&
            Eyes::WhyNoTap(area->Object(), area->Area().Center()).empty())
          found = area;
      return static_cast<bool>(found);
    };
    ASSERT_TRUE(person.WaitFor(shows, 10)) << "no tap on " << click << " at " << trail << Texts();
    person.TapAt(Person::Middle(found->Object(), found->Area()));
    person.Wait(1.5);
  }
  void Lose(const char* then) {
    Strong(false);
    ASSERT_TRUE(Follow([] { return Person::CanTap("算了") || Open("BattleFailController")(); }, 200)) << trail;
    if (Person::CanTap("算了")) person.Tap("算了");
    Strong(true);
    Press(then);
    ASSERT_TRUE(person.WaitFor([] { return !ScenceInit::instance() && !UILoading::Showing(); }, 30)) << Texts();
    person.Wait(1);
  }
  std::vector<int> Team() {
    return {me().extra->playerDefaultRole->rIds.begin(), me().extra->playerDefaultRole->rIds.end()};
  }
};
}  // namespace

TEST_F(GuideStray, AfterADefeatHeMayChangeHisTeam) {
  for (const int cleared : {0, 1}) {
    Start(3 + 2 * cleared, 0, cleared);
    Lose("OnClickArray");
    ASSERT_TRUE(person.WaitFor(Open("PreFightController"), 10)) << Texts();
    Press("OnClickSaveButton");
    Press("TurnBack");
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
    ASSERT_TRUE(Follow(cleared ? Reached(6, 1) : Reached(4, 2), 200)) << trail << Texts();
    TearDown();
    SetUp();
  }
}

TEST_F(GuideStray, TheDollHouseDoesNotEndTheGuide) {
  Start(5, 0, 1);
  Lose("OnClickGetFace");
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); }, 200)) << trail << Texts();
  UIManager::BackUIMainGameView();
  ASSERT_TRUE(Follow(Reached(6, 1), 200)) << trail << Texts();
}

TEST_F(GuideStray, WhoLeavesALineUpAmidItsLessonIsLedBack) {
  Start(2, 3, 0);
  ASSERT_TRUE(Follow(Reached(2, 4), 60)) << trail << Texts();
  Press("OnClickDiamond");
  Press("BackHome");
  ASSERT_TRUE(Follow(Reached(3, 0), 100)) << trail << Texts();
  EXPECT_EQ(Team(), std::vector({1, 3, 2, 0, 0, 0})) << trail;
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
}

TEST_F(GuideStray, WhoLeavesTheNewcomersLineUpIsLedBack) {
  StartGateTen();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsStep(20, 1) && Open("PreFightController")(); })) << trail;
  person.Wait(1);
  Press("OnClickDiamond");
  Press("BackHome");
  ASSERT_TRUE(Follow(Reached(21, 1), 100)) << trail << Texts();
  EXPECT_EQ(Team(), std::vector({1, 3, 2, 0, 4, 0})) << trail;
}

// He need not tap first, nor take the place where the finger points.
TEST_F(GuideStray, APetIsDraggedWhereHeWantsIt) {
  Begin("level60", [](server::Account& me) {
    me.extra->playerGuide->radar = 10;
    me.extra->playerDefaultRole->pIds = {0, 0, 0, 0};
  });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  person.Wait(1);
  ScreenNamed("PetPreFightController").Open();
  ASSERT_TRUE(Follow(Reached(16, 11), 60)) << trail << Texts();
  for (int i = 0; i < 2; ++i) {
    person.Wait(2);
    Drag<PetHeadIDrag>([](auto&) { return true; }, {-82, 52});
  }
  ASSERT_TRUE(Follow(Reached(16, 20), 60)) << trail << Texts();
  person.Wait(1);
  EXPECT_GT(me().extra->playerDefaultRole->pIds[2], 0) << trail;
}

// She joins who wins at gate ten, not who leaves it or loses there and wins somewhere else.
TEST_F(GuideStray, NobodyJoinsAfterABattleThatWasNotWon) {
  for (const bool loses : {true, false}) {
    StartGateTen(!loses);
    if (loses) {
      Lose("CloseCurPanel");
    } else {
      ASSERT_TRUE(person.WaitFor([] { return Person::CanTap("退出"); }, 60)) << Texts();
      person.Tap("退出");
      person.Tap("确定");
      ASSERT_TRUE(person.WaitFor([] { return !ScenceInit::instance(); }, 30)) << Texts();
    }
    trail.clear();
    BattleStart::Gate({.gateId = 3});
    ASSERT_TRUE(Follow([] { return ScenceInit::instance() && Open("BattleVictoryController")(); }, 200)) << Texts();
    person.Wait(5);
    EXPECT_FALSE(GuideOverlay::Instance()) << trail << Texts();
    EXPECT_TRUE(UserInstance::Guider().IsNotInGuide()) << trail;
    TearDown();
    SetUp();
  }
}
