/*
 * Plays the newbie guide and the lessons of single features from end to end against the local
 * server. Accounts are given the progress a lesson expects, the lesson is begun from the hub, and
 * GuideRoad's Follow does what the finger asks until a condition holds. The tests then check that
 * no script was skipped and, in several cases, that the server's account shows what was taught.
 * Loops that need a fresh world per case call TearDown and SetUp themselves.
 */
#include "GuideRoad.h"
#include "net/Log.h"
#include "requests/ReqBattle.h"
#include "server/features/house/Furniture.h"

namespace {
// --- How a feature's own lesson begins, from the hub

std::function<void(GuideRoad&)> Opens(const char* screen) {
  // Keeps the bare pointer, so the name must outlive the returned function, as a string literal
  // does.
  return [screen](GuideRoad&) { ScreenNamed(screen).Open(); };
}
std::function<void(GuideRoad&)> Challenge(const char* module) {
  return [module](GuideRoad&) {
    ::Open<GoldBattleController>([&](auto& battle) {
      // The battle screen needs to know which challenge it shows, so the row is looked up by its
      // module name.
      battle.challengeDefine =
          XmlSysConfig::ChallengeDefineList().Find([&](auto& row) { return row->module == module; });
    });
  };
}
void TapsTheDollHouse(GuideRoad& road) { road.person.Tap("娃娃屋"); }

// The pets' lesson goes on when he catches the first one, and in a battle.
bool LessonIsOver() {
  // Three ways to end: out of the guide altogether, at 16,10 after the first catch, or at 16,20
  // once the overlay has gone. Waiting for the first alone would hang on the pets' lesson, which
  // pauses at the other two.
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  return guide.IsNotInGuide() || guide.IsStep(16, 10) || (guide.IsStep(16, 20) && !GuideOverlay::Instance());
}

// As long as it lives, the server refuses nothing.
struct NothingRefused {
  // Refusals show up only as warnings in the log, so warnings are switched on and stderr is
  // captured. GoogleTest allows one such capture at a time, so two of these must not live
  // together.
  NothingRefused() { Log::warn = true, testing::internal::CaptureStderr(); }
  ~NothingRefused() {
    Log::warn = false;
    // Read after warnings are off again. The whole log is printed on failure, since nothing of it
    // reached the console before.
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(log.find("调用出错啦"), std::string::npos) << log;
  }
};
}  // namespace

// One account goes all the way, and each Follow starts where the one before it stopped. Splitting
// the way into stages gives each its own time limit and shows in which one the guide got stuck.
TEST_F(GuideRoad, TheFingerLeadsFromTheNarrationThroughEachFeaturesLesson) {
  Begin("new");
  UIManager::NextMoudle(New<GuiderAsideController>());
  ASSERT_TRUE(Follow(Reached(1, 1))) << trail << Texts();
  // No step number is awaited here but the offer to draw again, which shows that the single draw
  // took place.
  ASSERT_TRUE(Follow([] { return !!Person::Find("再来1次"); })) << "a single draw" << trail << Texts();
  ASSERT_TRUE(Follow(Reached(3, 0))) << trail << Texts();
  ASSERT_TRUE(Follow(Reached(5, 0))) << trail << Texts();
  ASSERT_TRUE(Follow(Reached(7, 0))) << trail << Texts();
  ASSERT_TRUE(Follow(Reached(9, 1))) << trail << Texts();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); })) << trail << Texts();
  EXPECT_EQ(me().extra->career->maxGateId, 4) << trail;
  // A script that finds nothing to do its work on would be listed here, even if the guide went on
  // without it.
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
  EXPECT_EQ(me().extra->playerGuide->bigStep, PlayerGuiderInstance::kFinished);
  // And what it taught was done.
  const auto& roles = me().extra->fighters;
  const auto& first = *roles.Find([](auto& role) { return role->roleId == 1; });
  EXPECT_GT(first.skill1Level, 1);
  EXPECT_TRUE(me().extra->roleEquipList.Find([](auto& equip) { return equip->roleId == 1 && equip->level > 1; }));
  EXPECT_TRUE(std::ranges::any_of(roles, [](auto& role) { return role->suit > 0; })) << "somebody wears a new dress";

  // What he has by then is enough for each feature's own lesson, at the level at which it opens.
  const NothingRefused watch;
  // Sorted by level, because the same account goes through all of them and its level only rises.
  // What one lesson spends is missing in the next, which is part of the test.
  for (const auto& [level, begin] :
       std::vector<std::pair<int, std::function<void(GuideRoad&)>>>{{5, Opens("CompoundController")},
                                                                    {7, Opens("PetRadarController")},
                                                                    {8, &TapsTheDollHouse},
                                                                    {9, Opens("UpgradeFurnitureController")},
                                                                    {11, Opens("ChallengeController")},
                                                                    {12, Challenge("Exp")},
                                                                    {13, Challenge("Gold")},
                                                                    {15, Opens("StarpveController")}}) {
    int sweeps = 0;
    // Sweeps gate 4 for experience until the level is reached. The limit of 200 ends the loop if
    // sweeping stops helping.
    for (; me().player->level < level && sweeps < 200; ++sweeps, person.Wait(0.1))
      ReqBattle().Wipe({}, 4, PlayerCareer::MODE_NORMAL);
    UIManager::BackUIMainGameView();
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 30)) << level << Texts();
    person.Wait(1);
    // Starts the trail afresh with the level in front, so a failure names the lesson.
    trail = fmt::format("{}: ", level);
    begin(*this);
    ASSERT_TRUE(person.WaitFor([] { return !UserInstance::Guider().IsNotInGuide(); }, 60)) << level << Texts();
    bool lost = false;
    // Once true it stays true, so a defeat is remembered even after its screen has been closed.
    const auto isLost = [&] { return lost |= Open("BattleFailController")(); };
    EXPECT_TRUE(Follow([&] { return isLost() || LessonIsOver(); }, 200)) << trail << Texts();
    person.Wait(3);  // it may end where a battle begins
    // The lesson may end in the middle of a battle. It is played on to victory or defeat, or until
    // no battle scene is left, before the next lesson goes back to the hub.
    const auto ended = [&] { return isLost() || !ScenceInit::instance() || Open("BattleVictoryController")(); };
    EXPECT_TRUE(Follow(ended, 200)) << trail << Texts();
    EXPECT_FALSE(lost) << trail;
  }
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
  EXPECT_GT(
      me().extra->houseItemList.Find([](auto& own) { return own->itemId == server::Furniture::kGuidesSofa; })->level,
      0);
}

// Starts just before the tenth gate with the first guide finished, then follows the battle, the
// joining of role 4, her place in the line-up and her training.
TEST_F(GuideRoad, AfterGateTenSomebodyNewJoinsAndGrows) {
  Begin("new", [](server::Account& me) {
    me.player->level = 12;
    // The cards come before the team is written, as 3 and 2 have to be owned before they can stand
    // in it.
    for (int card : {3030, 3020}) me.Give(Award::TYPE_ROLE, card, 1);
    for (auto& role : me.extra->fighters)
      server::Growth::GainExp(me, *role, 1'000'000), server::Growth::Train(me, *role);
    me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
    me.extra->playerGuide->bigStep = PlayerGuiderInstance::kFinished;
    // Nine gates won, so that the tenth is the next one and its victory a first one.
    HasWon(me, 9);
  });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  person.Wait(1);
  BattleStart::Gate({.gateId = 10});
  ASSERT_TRUE(Follow(Reached(19, 0), 60)) << trail << Texts();
  ASSERT_TRUE(Follow(Reached(20, 2))) << trail << Texts();
  ASSERT_TRUE(Follow(Reached(21, 1))) << trail << Texts();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); })) << trail << Texts();
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
  const auto she = server::Growth::RoleOf(me(), 4);
  // RoleOf gives nothing if she never joined, and the lines below look into her record.
  ASSERT_TRUE(she) << trail;
  EXPECT_TRUE(me().extra->playerDefaultRole->rIds.Contains(4)) << trail;
  EXPECT_GT(she->level, 1);
  EXPECT_GT(she->skill1Level, 1);
}

// Whenever the server dies in the first battle: nobody fights it again, and nobody is thrown out.
TEST_F(GuideRoad, TheServerMayDieInTheFirstBattle) {
  // For each row a new player comes that far, then the server restarts. Reaching 1,1 afterwards,
  // with big step 1 stored, shows that he was taken past the first battle.
  for (int row : {1, 4, 6, 7, 8, 10}) {
    Begin("new");
    trail = std::to_string(row) + ": ";
    UIManager::NextMoudle(New<GuiderAsideController>());
    ASSERT_TRUE(Follow(Reached(0, row))) << trail << Texts();
    Restart();
    ASSERT_TRUE(Follow(Reached(1, 1))) << trail << Texts();
    EXPECT_EQ(me().extra->playerGuide->bigStep, 1) << trail;
    // Done by hand to give each row a world of its own. The last SetUp is matched by the TearDown
    // that GoogleTest calls at the end.
    TearDown();
    SetUp();
  }
}

// From victory to victory, without a look at the hub: nothing that waits there may lie over the lessons that follow.
TEST_F(GuideRoad, FromGateFiveOnByTheNextGate) {
  Begin("new", [](server::Account& me) {
    for (int card : {3030, 3020}) me.Give(Award::TYPE_ROLE, card, 1);
    for (auto& role : me.extra->fighters) server::Growth::GainExp(me, *role, 100'000), server::Growth::Train(me, *role);
    me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
    me.extra->playerGuide->bigStep = PlayerGuiderInstance::kFinished;
    me.GainExp(1000);
    // With gates 1 to 4 won, the battle for gate 5 can start at once.
    HasWon(me, 4);
  });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  BattleStart::Gate({.gateId = 5});
  const auto cleared = [this] { return me().extra->career->maxGateId; };
  // What he does depends on what is on top, in this order: the guide, the choice of a helper, the
  // next gate after a victory, and otherwise a tap to move things along. The guide comes first, as
  // its overlay would catch the other taps.
  for (const double end = Clock::Real() + 900; cleared() < 10 && Clock::Real() < end; person.Wait(0.5)) {
    // The result isn't looked at: a lesson that hangs uses up the 900 seconds and is caught by the
    // check on the gates.
    if (GuideOverlay::Instance()) Follow([] { return !GuideOverlay::Instance(); }, 60);
    else if (Person::Find("选择帮手")) TakeHelper();
    else if (Open("BattleVictoryController")() && Person::Find("下一关")) person.Tap("下一关");
    else person.TapAt(At({0, -210}));
  }
  ASSERT_EQ(cleared(), 10) << trail << Texts();
  ASSERT_TRUE(Follow(Reached(21, 1))) << trail << Texts();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); })) << trail << Texts();
  EXPECT_TRUE(server::Growth::RoleOf(me(), 4)) << trail;
}

// Whoever is cut off begins the lesson again on the hub, and comes as far.
TEST_F(GuideRoad, AfterANewLoginItGoesOnFromTheHub) {
  // The lesson and the stage at which he was cut off, and the big step he has to reach afterwards.
  // Cut off at 20,0 or 20,1, he must get to 22.
  for (const auto& [lesson, stage, then] : {std::tuple(1, 4, 2),
                                            {2, 1, 3},
                                            {3, 4, 4},
                                            {4, 2, 5},
                                            {6, 1, 7},
                                            {8, 3, 9},
                                            {20, 0, 22},
                                            {20, 1, 22},
                                            {21, 2, 22}}) {
    // How many gates were behind him when a lesson began: none at lesson 3, one at 4, two at 6,
    // three at 8 and ten at 20.
    const int cleared = lesson < 4 ? 0 : lesson < 6 ? 1 : lesson < 8 ? 2 : lesson < 10 ? 3 : 10;
    Begin("new", [=](server::Account& me) {
      // Lesson 2 is where 3 and 2 are dragged into the team, so from lesson 3 on they must already
      // stand there.
      if (lesson > 2) me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
      // HasWon writes only the list of gates. The deeds and the experience that go with real
      // victories are added here.
      for (int gate = 1; gate <= cleared; ++gate) me.Did(server::Deed::WonGate, 1, gate), me.GainExp(300);
      HasWon(me, cleared);
      me.extra->playerGuide->bigStep = lesson, me.extra->playerGuide->smallStep = stage;
      server::Guide::Complete(me);
      for (auto& role : me.extra->fighters) server::Growth::GainExp(me, *role, 300);
    });
    trail = fmt::format("{},{}: ", lesson, stage);
    UIManager::NextMoudle(New<MainGameController>());
    // At least this step and not exactly it, since several steps may pass between two looks.
    ASSERT_TRUE(Follow([then = then] { return UserInstance::Guider().BigStep() >= then; }, 200)) << trail << Texts();
    EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
    TearDown();
    SetUp();
  }
}

// --- Each feature explains itself when it is first opened

namespace {
struct Lesson {
  const char* name;
  // Points to the counter in PlayerGuide that remembers how far this lesson has come. It is null
  // for a lesson without one, and `from` is then ignored.
  int32_t PlayerGuide::* progress;
  int from;                                       // as far as he came before
  std::function<void(GuideRoad&)> begin;          // from the hub
  const char* lastRow;                            // that he sees
  std::function<void(server::Account&)> prepare;  // what he needs for it
};
// GoogleTest finds this by its name and prints the lesson's name; otherwise it would show the
// bytes of the struct.
void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.name; }

void TapsAChapterChest(GuideRoad& road) {
  ScreenNamed("GateSlectController").Open();
  road.person.Wait(2);
  road.person.TapThing("boxButton");
}
// Role 7 stands in the team alone, put there by HasOneOfTwoFriends. Dragging 5 beside her sets off
// the lesson about bonds.
void BringsFriendsTogether(GuideRoad& road) {
  ScreenNamed("PreFightController").Open();
  road.person.Wait(2);
  road.DragRole(5, {-67, -100});
}
void FightsForAGate(GuideRoad&) { BattleStart::Gate({.gateId = 5}); }
void HasApples(server::Account& me) { me.player->score = 5000; }
void HasAnEmptyHouse(server::Account& me) { me.extra->dollHouseList = server::Rooms::Empty(me.id, 1); }
void HasNoPetsPlaced(server::Account& me) { me.extra->playerDefaultRole->pIds = {0, 0, 0, 0}; }
void HasPetsPlaced(server::Account& me) { me.extra->playerDefaultRole->pIds = {2, 5, 9, 0}; }
void HasOneOfTwoFriends(server::Account& me) { me.extra->playerDefaultRole->rIds = {7, 0, 0, 0, 0, 0}; }

struct GuideLessons : GuideRoad, testing::WithParamInterface<Lesson> {};
}  // namespace

// Runs once for each Lesson in the list below. The counter is set before the login, the lesson is
// begun from the hub, and the row named in `lastRow` must turn up in the trail.
TEST_P(GuideLessons, LeadsToItsEnd) {
  const Lesson& lesson = GetParam();
  Begin("level60", [&](server::Account& me) {
    // Writes `from` into whichever counter the lesson names. The others stay as the account has
    // them.
    if (lesson.progress) (*me.extra->playerGuide).*lesson.progress = lesson.from;
    if (lesson.prepare) lesson.prepare(me);
  });
  // Changes the server's own fighters fifty-fold, so that a lost battle can't cut a lesson short.
  for (auto& role : me().extra->fighters)  // he wins
    role->attr->attack *= 50, role->attr->maxhp *= 50, role->attr->defence *= 50;
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  person.Wait(1);
  lesson.begin(*this);
  EXPECT_TRUE(person.WaitFor([] { return !UserInstance::Guider().IsNotInGuide(); }, 60)) << Texts();
  EXPECT_TRUE(Follow(&LessonIsOver, 200)) << trail << Texts();
  // Being over isn't enough: a lesson that broke off early would also leave the guide, but without
  // this row in its trail.
  EXPECT_NE(trail.find(lesson.lastRow), std::string::npos) << trail;
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
}

// Lessons with a counter above 0 are resumed and must end at the same row as from the start: the
// arena from 0 and from 11 both reach 26,32,0. With 5000 points it leads to the shop instead, at
// 26,31,0. The names become parts of the test names, so they have to be unique and made of letters
// and digits.
INSTANTIATE_TEST_SUITE_P(
    Guide, GuideLessons,
    testing::Values(
        Lesson{"Gold", &PlayerGuide::goldFb, 0, Challenge("Gold"), "23,1,2"},
        Lesson{"Experience", &PlayerGuide::expFb, 0, Challenge("Exp"), "24,1,2"},
        Lesson{"StarSigns", &PlayerGuide::starFb, 0, Opens("StarpveController"), "25,2,1"},
        Lesson{"Arena", &PlayerGuide::arena, 0, Opens("ChallengeController"), "26,32,0"},
        Lesson{"ArenaAndItsShop", &PlayerGuide::arena, 0, Opens("ChallengeController"), "26,31,0", &HasApples},
        Lesson{"ArenaAgain", &PlayerGuide::arena, 11, Opens("ChallengeController"), "26,32,0"},
        Lesson{"ArenaShopAgain", &PlayerGuide::arena, 22, Opens("ChallengeController"), "26,31,0", &HasApples},
        Lesson{"Compound", &PlayerGuide::combine, 0, Opens("CompoundController"), "28,12,0"},
        Lesson{"CompoundAgain", &PlayerGuide::combine, 10, Opens("CompoundController"), "28,12,0"},
        Lesson{"Radar", &PlayerGuide::radar, 0, Opens("PetRadarController"), "16,5,0"},
        Lesson{"PetLineUp", &PlayerGuide::radar, 10, Opens("PetPreFightController"), "16,13,0", &HasNoPetsPlaced},
        Lesson{"PetInBattle", &PlayerGuide::radar, 20, &FightsForAGate, "16,21,0", &HasPetsPlaced},
        Lesson{"Furniture", &PlayerGuide::houseItem, 0, Opens("UpgradeFurnitureController"), "14,30,0"},
        Lesson{"FurnitureAgain", &PlayerGuide::houseItem, 10, Opens("UpgradeFurnitureController"), "14,30,0"},
        Lesson{"Bonds", &PlayerGuide::relation, 0, &BringsFriendsTogether, "34,2,0", &HasOneOfTwoFriends},
        Lesson{"ChapterChest", nullptr, 0, &TapsAChapterChest, "35,3,0"},
        Lesson{"DollHouse", &PlayerGuide::dollhouse, 0, &TapsTheDollHouse, "10,28,0", &HasAnEmptyHouse},
        Lesson{"DollHouseFurnished", &PlayerGuide::dollhouse, 10, &TapsTheDollHouse, "10,28,0"},
        Lesson{"DollHouseSaved", &PlayerGuide::dollhouse, 21, &TapsTheDollHouse, "10,28,0"}),
    [](const auto& lesson) { return lesson.param.name; });
