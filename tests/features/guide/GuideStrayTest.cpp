/*
 * Plays the guide through its screens, with a simulated person who taps. A test puts an account at
 * some step, lets Follow lead it to another, then does something that the lesson did not ask for,
 * and checks where the guide takes up again. The evidence is the guide's current step, the steps
 * gathered in trail, the texts on screen and the account's records. Start and StartGateTen set the
 * scene; Press, Lose and LeaveBattle are the ways off the road. Tests that play several cases tear
 * the fixture down and set it up again after each, so that nothing is carried over.
 */
#include "battle/BattleInstance.h"
#include "config/ItemIds.h"
#include "features/house/AddControlToItem.h"
#include "features/pvp/robbing/RobPlayerController.h"
#include "GuideRoad.h"
#include "server/features/characters/Garments.h"
#include "session/Declined.h"
#include "ui/Written.h"

// Who steps off the guide's road, where its lessons are about something that he does himself or where he loses: he is free,
// is led back to what he has not learnt yet, and nothing false is shown to him.
namespace {
struct GuideStray : GuideRoad {
  using Prepare = std::function<void(server::Account&)>;
  // The order inside matters: gates are won first, then the guide's step is written over whatever
  // the wins made of it, then Complete runs, and prepare comes last so that a test can override
  // all of it. With cleared 0 no gate is won and no experience gained.
  void Start(int lesson, int stage, int cleared, const Prepare& prepare = {}) {
    Begin("new", [=](server::Account& me) {
      // Lesson 2 is where he places his team himself, so a start behind it needs the team that the
      // lesson would have left: 1, 3 and 2 in the first three places.
      if (lesson > 2) me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
      for (int gate = 1; gate <= cleared; ++gate) me.Did(server::Deed::WonGate, 1, gate), me.GainExp(100);
      HasWon(me, cleared);
      me.extra->playerGuide->bigStep = lesson, me.extra->playerGuide->smallStep = stage;
      server::Guide::Complete(me);
      if (prepare) prepare(me);
    });
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  }
  // Step 20,0 is reached while the battle is still being fought, also with a weak team, which is
  // why the callers can still lose it or leave it afterwards. Nine gates are won before, so that
  // gate ten is the next one.
  void StartGateTen(bool wins = true, const Prepare& prepare = {}) {
    Start(PlayerGuiderInstance::kFinished, 0, 9, prepare);
    Strong(wins);
    person.Wait(1);
    BattleStart::Gate({.gateId = 10});
    ASSERT_TRUE(Follow(Reached(20, 0), 60)) << trail << Texts();
  }
  // Writes the attributes of the fighters whom the account has at this moment; one who joins later
  // keeps her own. Call it before the battle whose outcome it shall decide.
  void Strong(bool on) {
    for (auto& role : me().extra->fighters)
      role->attr->attack = on ? 100'000 : 1, role->attr->maxhp = on ? 1'000'000 : 10,
      role->attr->defence = on ? 100'000 : 0;
  }
  // By its handler: pictures have no caption.
  void Press(const std::string& click) {
    // Where several areas share the handler, the last one that can be picked and tapped at its
    // centre is taken. The search is repeated for up to 10 seconds, since the screen may still be
    // opening, and the tap goes to a point on the screen and does not call the handler itself.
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
  // Loses the battle that is coming or running and leaves the defeat screen through the handler
  // named in then. A failed assertion in here ends just this helper, not the test that called it.
  void Lose(const char* then) {
    Strong(false);
    // An offer may come before the defeat screen; it is declined with "算了", and without it the
    // defeat screen is there already.
    ASSERT_TRUE(Follow([] { return Person::CanTap("算了") || Open("BattleFailController")(); }, 200)) << trail;
    if (Person::CanTap("算了")) person.Tap("算了");
    // Strong again before he leaves the screen, so that the next battle the guide leads him into
    // is won.
    Strong(true);
    Press(then);
    ASSERT_TRUE(person.WaitFor([] { return !ScenceInit::instance() && !UILoading::Showing(); }, 30)) << Texts();
    person.Wait(1);
  }
  void LeaveBattle() {
    // The button to leave cannot be counted on at once, so it is waited for; the second tap
    // confirms the question that follows.
    ASSERT_TRUE(person.WaitFor([] { return Person::CanTap("退出"); }, 60)) << Texts();
    person.Tap("退出");
    person.Tap("确定");
    ASSERT_TRUE(person.WaitFor([] { return !ScenceInit::instance(); }, 30)) << Texts();
  }
  // Copied into a vector so that the places can be compared with a plain list; 0 is an empty
  // place.
  std::vector<int> Team() {
    return {me().extra->playerDefaultRole->rIds.begin(), me().extra->playerDefaultRole->rIds.end()};
  }
};
}  // namespace

TEST_F(GuideStray, AfterADefeatHeMayChangeHisTeam) {
  for (const int cleared : {0, 1}) {
    // With no gate cleared he starts at lesson 3 and must come to 4,2; with one cleared he starts
    // at lesson 5 and must come to 6,1.
    Start(3 + 2 * cleared, 0, cleared);
    Lose("OnClickArray");
    ASSERT_TRUE(person.WaitFor(Open("PreFightController"), 10)) << Texts();
    Press("OnClickSaveButton");
    Press("TurnBack");
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
    ASSERT_TRUE(Follow(cleared ? Reached(6, 1) : Reached(4, 2), 200)) << trail << Texts();
    // The framework does this once for the whole test, so the loop does it by hand to give the
    // second case a new session.
    TearDown();
    SetUp();
  }
}

TEST_F(GuideStray, WhoLeavesTheLastBattleIsLedBackToIt) {
  Start(9, 0, 3);
  ASSERT_TRUE(Follow(Reached(17, 2), 100)) << trail << Texts();
  LeaveBattle();
  // Three gates were cleared at the start, so 4 here means that he was led back into the battle he
  // had left and won it. Only then may the guide count as finished.
  EXPECT_TRUE(Follow([this] { return me().extra->career->maxGateId == 4; }, 200)) << trail << Texts();
  EXPECT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); }, 60)) << trail << Texts();
  EXPECT_EQ(me().extra->playerGuide->bigStep, PlayerGuiderInstance::kFinished);
}

TEST_F(GuideStray, TheDollHouseDoesNotEndTheGuide) {
  Start(5, 0, 1);
  Lose("OnClickGetFace");
  // Not being in the guide means here that no lesson is running at the moment. The main guide is
  // still open, and the return to the main screen has to bring it back, up to 6,1.
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); }, 200)) << trail << Texts();
  UIManager::BackUIMainGameView();
  ASSERT_TRUE(Follow(Reached(6, 1), 200)) << trail << Texts();
}

TEST_F(GuideStray, WhoLeavesALineUpAmidItsLessonIsLedBack) {
  // Lesson 2 is not past, so Start leaves the team unset, and the team checked at the end is the
  // one that he put together after he was led back.
  Start(2, 3, 0);
  ASSERT_TRUE(Follow(Reached(2, 4), 60)) << trail << Texts();
  EXPECT_TRUE(person.Sees("把小伙伴拖到舞台上", 5)) << Texts();
  // Opens another screen on top of the line-up while the words about dragging are still shown;
  // they have to go with the screen they belong to.
  Press("OnClickDiamond");
  EXPECT_TRUE(person.WaitFor([] { return !Person::Find("把小伙伴拖到舞台上"); }, 10)) << "it is about another screen";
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
  // She takes the fifth place and the fourth stays empty, which is where the lesson puts her when
  // the places behind the first three are free.
  EXPECT_EQ(Team(), std::vector({1, 3, 2, 0, 4, 0})) << trail;
}

TEST_F(GuideStray, ALostRobberyIsTriedAgain) {
  Start(PlayerGuiderInstance::kFinished, 0, 4);
  person.Wait(1);
  ScreenNamed("CompoundController").Open();
  ASSERT_TRUE(Follow(Reached(28, 5), 60)) << trail << Texts();
  Lose("CloseCurPanel");
  ASSERT_TRUE(person.WaitFor(Open("RobPlayerController"), 10)) << Texts();
  // Emptied after the defeat, so that the check below sees just what the guide did since: it
  // begins again at 28,5, the step at which he lost, and does not go past it.
  trail.clear();
  ASSERT_TRUE(Follow(Reached(28, 10), 100)) << trail << Texts();
  EXPECT_TRUE(trail.starts_with("28,5,0 28,6,0 ")) << trail;
}

TEST_F(GuideStray, AfterALostArenaFightTheLessonGoesOnWhereHeIs) {
  for (const bool changesTeam : {false, true}) {
    Start(PlayerGuiderInstance::kFinished, 0, 4);
    person.Wait(1);
    ScreenNamed("ChallengeController").Open();
    ASSERT_TRUE(Follow(Reached(26, 10), 60)) << trail << Texts();
    // Closing the defeat screen leaves him in the arena, and the lesson goes on at 26,2. Changing
    // the team takes him away from it, so the arena is opened anew and the lesson starts from
    // 26,1.
    Lose(changesTeam ? "OnClickArray" : "CloseCurPanel");
    if (changesTeam) {
      ASSERT_TRUE(person.WaitFor(Open("PreFightController"), 10)) << Texts();
      Press("OnClickSaveButton");
      ScreenNamed("ChallengeController").Open();
      person.Wait(1);
    }
    trail.clear();
    ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); }, 100)) << trail << Texts();
    EXPECT_TRUE(trail.starts_with(changesTeam ? "26,1,0 26,2,0 " : "26,2,0 ")) << trail;
    // Whichever way he took, the lesson must have come as far as 26,32 and not just have been
    // dropped.
    EXPECT_NE(trail.find("26,32,0"), std::string::npos) << trail;
    TearDown();
    SetUp();
  }
}

// She chooses it, and he may have too little for it.
TEST_F(GuideStray, TheFirstThingFromTheArenasShopIsFree) {
  constexpr int kScore = 200;
  Start(PlayerGuiderInstance::kFinished, 0, 4, [](server::Account& me) {
    // A stored stage of 22 spares the test the fight, as the lesson takes up behind it when the
    // arena is opened.
    me.extra->playerGuide->arena = 22;
    me.player->score = kScore;
  });
  person.Wait(1);
  ScreenNamed("ChallengeController").Open();
  ASSERT_TRUE(Follow(Reached(26, 31), 60)) << trail << Texts();
  // 200 before and 200 after: the thing has cost him nothing. The record below must be closed at
  // 26,31 already, not at the end of the lesson.
  EXPECT_EQ(me().player->score, kScore);
  EXPECT_EQ(me().extra->playerGuide->arena, server::Guide::kDone) << "who is cut off now would find it sold out";
}

TEST_F(GuideStray, HeRobsWhomHeHasSeen) {
  Start(PlayerGuiderInstance::kFinished, 0, 4);
  person.Wait(1);
  ScreenNamed("CompoundController").Open();
  ASSERT_TRUE(Follow(Open("RobPlayerController"), 60)) << trail << Texts();
  const auto& screen = static_cast<const RobPlayerController&>(*UIManager::getCurrUIController());
  std::vector<int> seen, fought;
  // The ids are copied before Follow leads on into the battle, because the screen they are read
  // from need not outlive it. The comparison at the end holds for the order too.
  for (auto& role : screen.playerList[0]->list) seen.push_back(role->roleId);
  ASSERT_TRUE(Follow([] { return ScenceInit::instance() != nullptr; }, 60)) << trail << Texts();
  for (auto& one : BattleInstance::PosInfo()->right[0]->attackers) fought.push_back(one->roleId);
  EXPECT_EQ(seen, fought);
}

// Connections take their time, and some tap twice, or elsewhere.
TEST_F(GuideStray, NothingElseBeginsWhileALessonsAnswerIsOnItsWay) {
  // The robbery lesson goes on from its stored 10, and the pets' lesson at 0 has not begun, so one
  // account serves both halves of the test.
  Begin("level60", [](server::Account& me) { me.extra->playerGuide->radar = 0, me.extra->playerGuide->combine = 10; });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  person.Wait(1);
  ScreenNamed("CompoundController").Open();
  ASSERT_TRUE(Follow(Reached(28, 11), 60)) << trail << Texts();
  // He taps elsewhere right as 28,11 is reached. The screen with the role must open all the same,
  // and the lesson must come to its end.
  person.TapAt(At({-430, -40}));  // another tab
  EXPECT_TRUE(person.WaitFor(Open("GetSingleRoleConroller"), 10)) << Texts();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); }, 60)) << trail << Texts();

  ScreenNamed("PetRadarController").Open();
  // The step alone is not enough: the overlay must also have a place to tap, since its position is
  // read without a further check below.
  const auto fights = [] {
    return Reached(16, 4)() && GuideOverlay::Instance() && GuideOverlay::Instance()->TapHere();
  };
  ASSERT_TRUE(Follow(fights, 60)) << trail << Texts();
  const glm::vec2 fight = At(*GuideOverlay::Instance()->TapHere());
  // With answers held back for 0.4, the second tap, 0.1 after the first, falls into the time when
  // the first is still unanswered. It must not start another fight or upset this one, which is
  // then won.
  local->game.slow = 0.4;
  person.TapAt(fight), person.Wait(0.1), person.TapAt(fight), person.Wait(1);
  local->game.slow = 0;
  Strong(true);
  EXPECT_TRUE(Follow(Open("BattleVictoryController"), 100)) << trail << Texts();
}

TEST_F(GuideStray, ARefusedUpgradeOfFurnitureIsTriedAgain) {
  Start(PlayerGuiderInstance::kFinished, 0, 4);
  person.Wait(1);
  ScreenNamed("UpgradeFurnitureController").Open();
  ASSERT_TRUE(Follow(Reached(14, 4), 60)) << trail << Texts();
  // Refuses the next request of this name; the one that he sends with his own tap further down
  // goes through.
  local->game.Next("G:NewbieGuideHandler.upHouseItemLevel", server::Instead::Refuse, 120013);
  // After the refusal the overlay must go away, or he could not reach the button to try again. The
  // lesson itself stays at 14,4 and goes on to 14,10 and 14,20 once the upgrade has succeeded.
  ASSERT_TRUE(Follow([] { return !GuideOverlay::Instance(); }, 60)) << trail << Texts();
  person.Wait(4);
  EXPECT_TRUE(Reached(14, 4)()) << "nothing has risen" << Texts();
  Press("OnClickUpgradeButton");
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); }, 60)) << trail << Texts();
  EXPECT_NE(trail.find("14,10,0 14,20,0 "), std::string::npos) << trail;
}

// Before the finger has come he may see what it will point at. A tap on it then opens nothing that the lesson does not know;
// and if another screen does cover it, that one can be left.
TEST_F(GuideStray, WhoTapsThePetBeforeTheFingerDoesIsNotLockedIn) {
  Start(PlayerGuiderInstance::kFinished, 0, 4);
  person.Wait(1);
  ScreenNamed("PetRadarController").Open();
  ASSERT_TRUE(Follow(Reached(16, 2), 60)) << trail << Texts();
  Ref<TapArea> pet;
  // Press is not used here, as it passes over an area that Eyes gives a reason not to tap. This
  // tap has to go out as soon as the pet can be picked, whether or not something keeps it from
  // having an effect.
  const auto appears = [&] {
    for (auto& area : UIRoot::Current()->Object().GetAllInChildren<TapArea>())
      if (area->click == "OnClickItem" && area->CanBePicked()) pet = area;
    return static_cast<bool>(pet);
  };
  ASSERT_TRUE(person.WaitFor(appears, 10)) << Texts();
  person.TapAt(Person::Middle(pet->Object(), pet->Area()));
  person.Wait(3);
  EXPECT_TRUE(Open("PetRadarController")()) << Texts();
  EXPECT_TRUE(Person::Find("找到了！它躲在这里。")) << Texts();

  // Opened from outside the lesson, over the pets' screen. TurnBack has to work there, and when
  // the pets' screen is opened again the lesson must still be there to be finished, up to 16,10.
  ScreenNamed("GateSlectController").Open();
  EXPECT_TRUE(person.WaitFor([] { return !Person::Find("找到了！它躲在这里。"); }, 5)) << "it is about another screen";
  Press("TurnBack");
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  ScreenNamed("PetRadarController").Open();
  EXPECT_TRUE(Follow(Reached(16, 10), 100)) << trail << Texts();
}

// Where she will stand is not known before her figure has loaded.
TEST_F(GuideStray, TheWordsLeaveFreeWhatHeDragsToTheSofa) {
  Begin("level60", [](server::Account& me) {
    me.extra->playerGuide->dollhouse = 10;
    // An empty house and a team of one, so that role 3 is the one whom the lesson has him drag.
    me.extra->dollHouseList = server::Rooms::Empty(me.id, 1);
    me.extra->playerDefaultRole->rIds = {3, 0, 0, 0, 0, 0};
  });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  person.Wait(1);
  person.Tap("娃娃屋");
  ASSERT_TRUE(Follow(Reached(10, 15), 60)) << trail << Texts();
  ASSERT_TRUE(person.WaitFor([] { return Person::Find("把小桃拖到草莓沙发上吧！"); }, 10)) << Texts();
  const Ref<GuideOverlay> overlay = GuideOverlay::Instance();
  // The overlay has two figures to speak the words, and the one that is active is the one to
  // measure.
  const Ref<SceneObject> words = overlay->model->Active() ? overlay->model : overlay->model_2;
  const auto control = UIRoot::Current()->Object().GetInChildren<AddControlToItem>();
  ASSERT_TRUE(control && words->Active());
  // Both boxes are brought to the canvas's coordinates, as they hang under different parents and
  // could not be compared otherwise. A shared area of 0 means that the words do not lie over the
  // finger at all.
  const auto place = [](const Ref<SceneObject>& thing) {
    return Written::OnCanvas(*thing, thing->Get<Sprite>()->GetBox());
  };
  EXPECT_EQ(Written::Shared(place(words), place(control->GuiderFinger)), 0);
}

// Cut off after he has bought it, or even put it on: another one he could not pay.
TEST_F(GuideStray, ADressIsBoughtOnce) {
  for (const bool worn : {false, true}) {
    trail.clear();
    Start(8, 5, 3, [=](server::Account& me) {
      constexpr int kRole = 2, kSuit = 1;
      // The same number picks the suit from the table and is later written as the suit worn, so
      // what he owns and what he wears are the same dress.
      server::Garments::Give(me, XmlSysConfig::FindRoleGarmentSuits(kRole)[kSuit]->garmentId);
      if (worn) server::Growth::RoleOf(me, kRole)->suit = kSuit;
    });
    ASSERT_TRUE(Follow(Reached(9, 0), 100)) << trail << Texts();
    // Start puts him on 8,5, yet it may not appear among the steps, because he owns the dress
    // already. Step 8,7 appears if he has still to put it on and is left out if he wears it, so
    // its absence must equal worn.
    EXPECT_EQ(trail.find("8,5,0"), std::string::npos) << trail;
    EXPECT_EQ(trail.find("8,7,0") == std::string::npos, worn) << trail;
    EXPECT_EQ(server::Growth::RoleOf(me(), 2)->suit, 1) << trail;
    TearDown();
    SetUp();
  }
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
  person.Wait(2);
  // Taps along the row of buttons at the height of -222, one after another. None may leave the
  // screen, ask a question or save the line-up while the lesson waits for the drag.
  for (const float button : {-438, -324, -210, 119, 356}) {
    person.TapAt(At({button, -222})), person.Wait(1);
    EXPECT_TRUE(Open("PetPreFightController")() && !Person::Find("取消") && !Person::Find("阵容部署保存成功!!!"))
        << "what else can be tapped there waits, at " << button;
  }
  // He leaves through another screen and comes back: the lesson must be waiting at 16,11, as if he
  // had not gone.
  Press("OnClickDiamond");
  Press("TurnBack");
  ASSERT_TRUE(Follow([] { return Open("PetPreFightController")() && Reached(16, 11)(); }, 60)) << trail << Texts();
  person.Wait(2);
  // Any pet's head will do. It is dropped at a point of his own choice, and the check below finds
  // it in the third place.
  Drag<PetHeadIDrag>([](auto&) { return true; }, {-82, 52});
  ASSERT_TRUE(Follow(Reached(16, 20), 60)) << trail << Texts();
  person.Wait(1);
  EXPECT_GT(me().extra->playerDefaultRole->pIds[2], 0) << trail;
}

// She joins who wins at gate ten, not who leaves it or loses there and wins somewhere else.
TEST_F(GuideStray, NobodyJoinsAfterABattleThatWasNotWon) {
  for (const bool loses : {true, false}) {
    // One case has a weak team and loses, the other a strong one and leaves. Either way the team
    // is strong afterwards, since Lose restores it, so the battle at gate 3 is won.
    StartGateTen(!loses);
    if (loses) Lose("CloseCurPanel");
    else LeaveBattle();
    trail.clear();
    BattleStart::Gate({.gateId = 3});
    ASSERT_TRUE(Follow([] { return ScenceInit::instance() && Open("BattleVictoryController")(); }, 200)) << Texts();
    // Time for a late overlay to show itself; checked at once, its absence would prove nothing.
    person.Wait(5);
    EXPECT_FALSE(GuideOverlay::Instance()) << trail << Texts();
    EXPECT_TRUE(UserInstance::Guider().IsNotInGuide()) << trail;
    TearDown();
    SetUp();
  }
}

// Where another place is free than the one that most have free, she takes that. The pets' lesson, which is due in the same
// battle, waits for the next one.
TEST_F(GuideStray, TheNewcomerDrivesNobodyAway) {
  // In the first case all six places are taken and the team must stay as it is, without role 4. In
  // the second the sixth is the one free place, and she takes it instead of the usual fifth.
  for (const auto& [before, after] : {std::pair(List<int>{1, 3, 2, 5, 6, 7}, std::vector{1, 3, 2, 5, 6, 7}),
                                      {{1, 3, 2, 5, 6, 0}, {1, 3, 2, 5, 6, 4}}}) {
    StartGateTen(true, [&](server::Account& me) {
      // Given during the preparation, before StartGateTen calls Strong, so that these three get
      // their strength with the others. Give wants the card's id, not the role's.
      for (const int role : {5, 6, 7}) me.Give(Award::TYPE_ROLE, ItemIds::CardOfRole(role), 1);
      me.Give(Award::TYPE_PET, 5, 1);
      me.extra->playerDefaultRole->rIds = before, me.extra->playerDefaultRole->pIds = {5, 0, 0, 0};
      me.extra->playerGuide->radar = 20;
    });
    ASSERT_TRUE(Follow(Reached(21, 2), 200)) << trail << Texts();
    EXPECT_EQ(Team(), after) << trail;
    // She must have been introduced even where there is no room for her, so the full team is not a
    // reason to pass over the lesson.
    EXPECT_NE(trail.find("20,0,0"), std::string::npos) << trail;
    EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
    TearDown();
    SetUp();
  }
}

// But he hears who joins him.
TEST_F(GuideStray, WhoDeclinedTheGuideHasNoLessons) {
  for (const int gate : {4, 10}) {
    Begin("new", [=](server::Account& me) { me.GainExp(900), HasWon(me, gate - 1); });
    DeclineGuide();
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
    Strong(true);
    BattleStart::Gate({.gateId = gate});
    bool guided = false;
    // Gate 4 ends with the usual victory screen, while gate 10 goes on to the screen that shows
    // who has joined, and that one is expected although he declined.
    const char* end = gate == 4 ? "BattleVictoryController" : "GetSingleRoleConroller";
    // An overlay ends the wait at once and is remembered in guided, so that one which appears just
    // for a moment still fails the check below.
    ASSERT_TRUE(Follow([&] { return (guided |= bool(GuideOverlay::Instance())) || Open(end)(); }, 200)) << Texts();
    person.Wait(4);
    EXPECT_FALSE(guided || GuideOverlay::Instance()) << trail;
    EXPECT_TRUE(UserInstance::Guider().IsNotInGuide()) << trail;
    if (gate == 10) {
      // The game itself offers to fill the empty places, and his consent brings the newcomer into
      // the team without any lesson.
      ASSERT_TRUE(person.Sees("阵容还有空缺！是否自动要上阵！", 10)) << Texts();
      person.Tap("确定");
      EXPECT_TRUE(person.WaitFor([this] { return me().extra->playerDefaultRole->rIds.Contains(Newcomer::kRole); }, 5));
    }
    TearDown();
    SetUp();
  }
}

TEST_F(GuideStray, AStoryIsSkippedWithOneTap) {
  Start(5, 0, 1);
  ASSERT_TRUE(Follow(Open("BattleDialogueController"), 100)) << trail << Texts();
  // A single tap has to close the whole dialogue within 2 seconds, however many lines are left,
  // and the guide must go on behind it to 6,1.
  person.Tap("跳过");
  EXPECT_TRUE(person.WaitFor([] { return !Open("BattleDialogueController")(); }, 2)) << Texts();
  ASSERT_TRUE(Follow(Reached(6, 1), 200)) << trail << Texts();
}
