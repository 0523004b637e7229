/*
 * Opens the chapter map directly, without the way through the hub, and checks which season,
 * chapter and mode it settles on. Each test first writes a career of won gates to the server's
 * account and to the client, then fills in a controller and shows it. The map corrects the
 * controller's fields while it opens, so the expectations read the answer from there. Ten gates
 * make a chapter and a hundred a season, which is what the tables of cases count with.
 */
#include "battle_screens/BattleStart.h"
#include "entities/AllRecords.h"
#include "features/pve/ChaterOrGateItem.h"
#include "features/pve/GateSlectView.h"
#include "features/tasks/TaskJumps.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "ui/ScreenNamed.h"

// The chapter's map by itself: which one shows, and what stands on it.
namespace {
struct GateMapTest : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
    // A fresh place without pets: one stands at a gate only when a test puts it there.
    me().extra->petPlace = New<PetPlace>();
    me().extra->petPlace->refreshTime = server::World::Now();
  }
  // Replaces the whole career: gates 1 to "gate" get three stars, the first "elite" of them three
  // elite stars too. Opened chests are forgotten. The client receives its own object, since it
  // would not hear of changes made directly to the server's account.
  void WonUntil(int gate, int elite = 0) {
    PlayerCareer& career = *me().extra->career;
    career.careerInfo.clear(), career.boxInfo.clear();
    for (int i = 1; i <= gate; ++i) {
      auto won = New<SectionInfo>();
      won->gateId = i, won->star = 3, won->eliteStar = i <= elite ? 3 : 0;
      career.careerInfo.push_back(won);
    }
    career.maxGateId = gate, career.maxEliteGateId = elite;
    UserInstance::SetPlayerCareer(New<PlayerCareer>(career));
  }
  // Runs the loop for a second so that the view exists and has settled. The reference lasts only
  // as long as that view.
  static GateSlectView& Open(const Rec<GateSlectController>& gates) {
    UIManager::NextMoudle(gates);
    Loop::StepFor(1);
    return *GateSlectView::Instacne();
  }
};
}  // namespace

TEST_F(GateMapTest, AfterABattleTheNextGatesChapterShows) {
  const struct {
    // "before" is the furthest gate won when the fight began, "now" the furthest one after it.
    // "further" counts the gates gone on to from the victory screen. With 9, 8, 2 and 10 he went
    // from gate 8 to gate 10 and won it for the first time, so chapter 2 shows. With 8, 9, 1 and 9
    // gate 10 was lost, and chapter 1 stays.
    int before, fought, further, now, chapter;
  } cases[] = {
      {4, 5, 0, 5, 1},     // on in the same chapter
      {9, 10, 0, 10, 2},   // the chapter is won
      {10, 10, 0, 10, 1},  // once more
      {64, 9, 2, 64, 2},   // on from the victory screen, through gates won before
      {9, 8, 2, 10, 2},    // and up to the last one
      {8, 9, 1, 9, 1},     // which was lost
  };
  for (const auto& c : cases) {
    WonUntil(c.now);
    auto gates = New<GateSlectController>();
    gates->gatteId = c.fought, gates->maxGateId = c.before, gates->isBack = true;
    *BattleStart::addGateId = c.further;
    Open(gates);
    EXPECT_EQ(gates->ChapterId, c.chapter) << c.fought << " after " << c.before;
    // The map uses the count up. Left standing, it would push the next return too far.
    EXPECT_EQ(*BattleStart::addGateId, 0);
  }
}

TEST_F(GateMapTest, ANewChapterIntroducesItselfOnce) {
  const auto introduces = [this](int won, int season, int chapter) {
    WonUntil(won);
    // Chapters also ask for a level. This one is high enough that only the gates won decide here.
    me().player->level = UserInstance::UserData()->level = 200;
    auto gates = New<GateSlectController>();
    gates->curSeason = season, gates->ChapterId = chapter;
    Open(gates);
    const Ref<SceneObject> text = UIManager::getGameObject()->Find("Prefab_ChapterDesc(Clone)");
    const bool shown = static_cast<bool>(text);
    // The text would otherwise still be there at the next call and be taken for a new one.
    if (shown) text->Destroy();
    return shown;
  };
  EXPECT_TRUE(introduces(10, 1, 2));
  EXPECT_FALSE(introduces(10, 1, 2));
  EXPECT_FALSE(introduces(10, 1, 1));
  EXPECT_TRUE(introduces(100, 2, 1));  // the next season's first one as well
  EXPECT_TRUE(introduces(110, 2, 2));
}

TEST_F(GateMapTest, ArrowsLeadToTheNeighboursAndOutOfAClosedEliteMode) {
  // Chapter 1 is won and chapter 2 has four gates, so its elite mode is closed and the map falls
  // back to the normal one. Four gates with three stars make the 12 of "12/9".
  WonUntil(14);
  auto gates = New<GateSlectController>();
  gates->curSeason = 1, gates->isElite = true;
  GateSlectView& map = Open(gates);
  EXPECT_TRUE(gates->isElite);
  map.OnClickRightArrow();
  map.OnClickRightArrow();  // it is sliding already
  Loop::StepFor(2);
  EXPECT_EQ(gates->ChapterId, 2);
  EXPECT_FALSE(gates->isElite);
  EXPECT_NE(Texts().find("12/9"), std::string::npos) << Texts();
  map.OnClickLeftArrow();
  Loop::StepFor(0.5);
  // Hiding the map interrupts the slide halfway. If it still counted as sliding afterwards, the
  // right arrow below would be ignored like the second tap above.
  map.Object().SetActive(false);  // another screen covers it meanwhile
  Loop::StepFor(2);
  map.Object().SetActive(true);
  map.InitData();
  Loop::StepFor(1);
  map.OnClickRightArrow();
  Loop::StepFor(2);
  EXPECT_EQ(gates->ChapterId, 2);
}

TEST_F(GateMapTest, APetBelongsToTheGateWhosePanelIsOpen) {
  auto place = New<PlaceInfo>();
  place->gateId = 3, place->petId = 5;
  me().extra->petPlace->petInfoList.push_back(place);
  // Client and server share this object here, so the pet is known to both without a message.
  UserInstance::instance->playerExtra->petPlace = me().extra->petPlace;
  auto gates = New<GateSlectController>();
  GateSlectView& map = Open(gates);
  map.OnClickGate(3, true);
  EXPECT_EQ(gates->petId, 5);
  EXPECT_TRUE(map.goPetMode->Object().Active());
  map.OnClickGate(4, true);
  // The pet's id has to go when another gate is chosen, or the pet of gate 3 would be taken along
  // to gate 4.
  EXPECT_EQ(gates->petId, 0);
  EXPECT_FALSE(map.goPetMode->Object().Active());
}

// Where he is sent he can fight; the way back leads to his tasks.
TEST_F(GateMapTest, ATaskLeadsToGatesThatAreOpen) {
  // A normal task leads to the chapter of the next gate: after 64 that is 65, in chapter 7. After
  // 70 it would be chapter 8, but that opens at level 43, so level 42 stays in 7. An elite task
  // leads to the last chapter whose normal gates are all won, which is 6 after 64 gates. Without
  // such a chapter it shows the normal mode.
  const struct {
    int won, elite, level;
    const char* task;
    int season, chapter;
    bool elites;
  } cases[] = {
      {0, 0, 1, "PVE", 1, 1, false},          {64, 30, 60, "PVE", 1, 7, false},
      {70, 30, 42, "PVE", 1, 7, false},                                            // a level short of the next chapter
      {104, 30, 80, "PVE", 2, 1, false},      {4, 0, 5, "PVEELITE", 1, 1, false},  // no chapter is won yet
      {14, 10, 20, "PVEELITE", 1, 1, true},   {64, 30, 60, "PVEELITE", 1, 6, true},
      {104, 95, 80, "PVEELITE", 1, 10, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} with {} and {} won", c.task, c.won, c.elite));
    WonUntil(c.won, c.elite);
    me().player->level = UserInstance::UserData()->level = c.level;
    // The task screen has to be open first: it is what the way back is expected to return to.
    ScreenNamed("TaskAchievementController").Open();
    Loop::StepFor(1);
    GoToTask(c.task);
    Loop::StepFor(1);
    const auto map = As<GateSlectController>(UIManager::getCurrUIController());
    ASSERT_TRUE(map);
    EXPECT_EQ(std::tuple(map->curSeason, map->ChapterId, map->isElite), std::tuple(c.season, c.chapter, c.elites));
    GateSlectView& view = *GateSlectView::Instacne();
    bool fights = false;
    // Tries every gate on the map and remembers whether the button for fighting showed at least
    // once.
    for (auto& gate : view.Object().GetAllInChildren<ChaterOrGateItem>())
      gate->OnClickGateItem(), fights = fights || view.button_channelge->ActiveSelf();
    EXPECT_TRUE(fights);
    view.ClickBack();
    Loop::StepFor(1);
    EXPECT_EQ(UIManager::getCurrUIController()->Name(), "TaskAchievementController");
    UIManager::ClearMoudle();
  }
}

TEST_F(GateMapTest, AClosedGateSaysWhatOpensIt) {
  // Gate 16 lacks gate 15. For gate 71 both the level and the gates before it are missing, and the
  // level is what is named. Elite gate 12 needs the rest of chapter 2, where only 14 are won, and
  // elite gate 3 needs elite gate 2.
  const struct {
    int gate, level;
    bool elite;
    const char* why;
  } cases[] = {{16, 60, false, "通过前面的关卡后开启"},
               {71, 10, false, "43级开启"},
               {12, 60, true, "通过本章的普通关卡后开启"},
               {3, 60, true, "通过前面的精英关卡后开启"}};
  WonUntil(14, 1);
  for (const auto& c : cases) {
    me().player->level = UserInstance::UserData()->level = c.level;
    auto gates = New<GateSlectController>();
    gates->curSeason = ChapterHelper::SeasonOf(c.gate), gates->ChapterId = ChapterHelper::ChapterOf(c.gate);
    // With these set the map opens the gate's panel by itself, so no gate has to be clicked.
    gates->isElite = c.elite, gates->isGoto = true, gates->gatteId = c.gate;
    const GateSlectView& map = Open(gates);
    EXPECT_TRUE(map.whyClosed->Active());
    EXPECT_EQ(map.label_whyClosed->Text(), c.why) << c.gate;
    EXPECT_FALSE(map.button_channelge->Active());
    UIManager::ClearMoudle();
  }
}
