#include "engine/ui/UIRoot.h"
#include "entities/GateDefine.h"
#include "entities/League.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "entities/SectionInfo.h"
#include "Postman.h"
#include "Screens.h"
#include "SetTables.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/StaticModelController.h"

namespace {
// Stand-ins for the features that are opened: their names are all that matters.
#define FEATURE(name)                                        \
  struct name##View;                                         \
  struct name##Controller : EasyBaseController<name##View> { \
    int curSeason = 0, ChapterId = 0;                        \
    bool isElite = true;                                     \
  };                                                         \
  struct name##View : EasyBaseView<name##Controller> {}
#define FIELDS_OF_GATES PARAM(curSeason), PARAM(ChapterId), PARAM(isElite)
FEATURE(Compound);
FEATURE(TranscriptSeason);
FEATURE(GateSlect);
FEATURE(LeagueMain);
FEATURE(LeagueTerritory);
FEATURE(Email);
SCREEN(CompoundController, CompoundView);
SCREEN(TranscriptSeasonController, TranscriptSeasonView);
// NEW selects the other design of the bar, seen below as TOP_NEW; screens that name none get
// TOP_OLD.
SCREEN(GateSlectController, GateSlectView, FIELDS_OF_GATES, PrefabAttr("GateSlect/Prefab_GateSlect", LOCAL, NEW));
SCREEN(LeagueMainController, LeagueMainView);
SCREEN(LeagueTerritoryController, LeagueTerritoryView);
SCREEN(EmailController, EmailView, NoLoadingShow, NoStaticTop);

// Does nothing itself; GotoHelper needs a component to act for, and tests switch its object off to
// see what becomes of work under way.
struct Owner : Component {};

struct NavigationTest : Screens {
  Ref<Component> owner;
  void SetUp() override {
    Screens::SetUp();
    for (const char* name : {"Compound", "TranscriptSeason", "GateSlect", "LeagueMain", "LeagueTerritory", "Email"})
      templates[std::string("UIPrefab/") + name + "/Prefab_" + name] = std::string("<panel name='") + name + "'/>";
    SetTables(R"({
      "OpenLevelDefine": [{"id": 1, "ico": "compound", "level": 5}],
      "GateDefine": [{"gateId": 9, "chapterId": 1, "sectionId": 1, "level": 1},
                     {"gateId": 10, "chapterId": 1, "sectionId": 2, "level": 1},
                     {"gateId": 11, "chapterId": 2, "sectionId": 3, "level": 8}]
    })");
    UserInstance::SetUserData(New<UserData>());
    UserInstance::instance->playerExtra = New<PlayerExtra>();
    Enter("Main");
    owner = SceneObject::Create("owner")->Add<Owner>();
  }
  GotoHelper Go() { return GotoHelper(owner.get()); }
  // Gives the controllers in the list, including those whose views are hidden, followed by the
  // texts on screen. It also requires the loading mask to be gone, so every use checks that as
  // well.
  std::string Opened() {
    Loop::Steps(6);
    EXPECT_FALSE(UILoading::Showing());
    std::string names;
    for (auto& screen : UIManager::UIList())
      if (screen) names += screen->Name().substr(0, screen->Name().find("Controller")) + " ";
    return names + Texts();
  }
};

TEST_F(NavigationTest, ALevelOpensFeatures) {
  UserInstance::UserData()->level = 4;
  Go().OnClickCompound();
  EXPECT_EQ(Opened(), "未达到开放等级");
  // Lets the toast go, or its text would turn up in the next result.
  Loop::StepFor(2);
  UserInstance::UserData()->level = 5;
  Go().OnClickCompound();
  // The mask is up right after the click, before any step; Opened then checks that it has gone.
  EXPECT_TRUE(UILoading::Showing());
  EXPECT_EQ(Opened(), "Compound ");
  // The level table has no row but the one for compound, and the answer differs from that for a
  // level too low.
  Go().OnClickPet();
  EXPECT_EQ(Opened(), "Compound 未达到开启条件");
}

TEST_F(NavigationTest, TheMaskGoesWhateverHappens) {
  UserInstance::UserData()->level = 5;
  Go().OnClickMail();  // a screen that knows no mask
  EXPECT_EQ(Opened(), "Email ");
  Go().OnClickFriends();  // not there
  EXPECT_EQ(Opened(), "Email 敬请期待");
  Loop::StepFor(2);
  Go().OnClickCompound();
  // The opening is still pending here. It must be dropped with its owner, but the mask must not
  // stay behind.
  owner->Object().SetActive(false);  // before the frame ends
  EXPECT_EQ(Opened(), "Email ");
  // With the owner switched off from the start, nothing opens either.
  Go().OnClickCompound();
  EXPECT_EQ(Opened(), "Email ");
  owner->Object().SetActive(true);
  auto career = New<PlayerCareer>();
  // GateDefine has no gate 99, so the map stays closed and the mask must still go.
  career->maxGateId = 99;  // without a row
  UserInstance::SetPlayerCareer(career);
  Go().OnTranscriptClick();
  EXPECT_EQ(Opened(), "Email ");
  owner->StartRoutine(GotoHelper::MainDollHouse());  // without a house
  EXPECT_EQ(Opened(), "Email 未达到开启条件");
}

TEST_F(NavigationTest, TheMapOpensAtTheNextGate) {
  // The map opens at the furthest gate while that has no stars, else at the next one if the level
  // allows. Gate 9 with one star leads to gate 10, whose chapterId 1 becomes the season and
  // sectionId 2 the chapter. After gate 10, gate 11 needs level 8: at 7 the map stays at gate 10,
  // at 8 it opens at season 2, chapter 3, with the season screen beneath it. Without any gate only
  // the season screen opens.
  struct {
    int furthest, stars, level;
    const char* screens;
    int season, chapter;
  } cases[] = {{0, 0, 9, "TranscriptSeason ", 0, 0},
               {9, 0, 9, "GateSlect ", 1, 1},
               {9, 1, 9, "GateSlect ", 1, 2},
               {10, 3, 7, "GateSlect ", 1, 2},
               {10, 3, 8, "TranscriptSeason GateSlect ", 2, 3}};
  for (auto& c : cases) {
    auto info = New<SectionInfo>();
    info->gateId = c.furthest, info->star = c.stars;
    auto career = New<PlayerCareer>();
    career->maxGateId = c.furthest, career->careerInfo = {info};
    UserInstance::SetPlayerCareer(career);
    UserInstance::UserData()->level = c.level;
    Go().OnTranscriptClick();
    EXPECT_EQ(Opened(), c.screens) << c.furthest;
    // In the first case the current screen is TranscriptSeason, so the cast gives null and the
    // zeros in the table are not compared.
    if (auto gates = As<GateSlectController>(UIManager::getCurrUIController())) {
      EXPECT_EQ(gates->curSeason, c.season);
      EXPECT_EQ(gates->ChapterId, c.chapter);
      EXPECT_FALSE(gates->isElite);
    }
    // Empties the list so that the next case sees only its own screens.
    UIManager::ClearMoudle();
  }
}

TEST_F(NavigationTest, LeaguesAskTheServerFirst) {
  UserInstance::instance->leagueDyamicInfo = New<LeagueDyamicInfo>();
  UserInstance::instance->leagueDyamicInfo->joinLeagueLv = 18;
  Postman postman;
  UserInstance::UserData()->level = 17;
  Go().OnClickLeague();
  EXPECT_NE(Texts().find("您的等级不足18级，请加油升级"), std::string::npos);
  // Too low a level is answered on the spot, with the limit of 18 taken from the league data;
  // nothing is sent.
  EXPECT_TRUE(postman.calls.empty());
  Tap("确定");
  Loop::StepFor(1);
  UserInstance::UserData()->level = 18;
  Go().OnClickLeague();
  EXPECT_EQ(postman.calls.size(), 1u);
}

// --- The top bar

struct TopBarTest : NavigationTest {
  void SetUp() override {
    NavigationTest::SetUp();
    // Has to follow the base SetUp, which clears this hook and so keeps the bar out of other
    // tests.
    ScreenHooks::checkHideTop.Set(&StaticModelController::CheckHideTop);
    auto& player = *UserInstance::UserData();
    // The amounts all differ, so each number in the texts shows which value a label displays.
    player.gold = 12345, player.diamond = 7, player.energy = 35, player.leagueContribution = 1, player.friendShip = 2;
  }
  static std::string Open(Rec<BaseController> screen) {
    UIManager::NextMoudle(screen);
    Loop::Steps(4);
    return Shown();
  }
};

TEST_F(TopBarTest, ItFollowsTheScreens) {
  EXPECT_EQ(Open(New<CompoundController>()), "Compound TOP_OLD");
  EXPECT_EQ(Open(New<GateSlectController>()), "GateSlect TOP_NEW");
  EXPECT_EQ(Open(New<EmailController>()), "Email");
  auto mail = New<EmailController>();
  // The setting on the controller overrules the NoStaticTop of its screen; the bar then stands
  // behind the mail.
  mail->forceNoStaticTop = false;
  EXPECT_EQ(Open(mail), "TOP_OLD Email");
  StaticModelController::DoChangeDisplayType(StaticTopType::NEW);
  StaticModelController::ShowStaticMoudle();
  // The new design arrives during the steps that follow and must not bring the hidden bar back.
  StaticModelController::HideStaticMoudle();  // while the other design is on its way
  Loop::Steps(3);
  EXPECT_EQ(Shown(), "Email");
}

// Windows dim the bar and bring none of their own; a full screen over a window stands in front of it, with its bar.
TEST_F(TopBarTest, WindowsAndScreensOverThemStandInOrder) {
  templates["UIPrefab/LeagueMain/Prefab_LeagueMain"] = "<window name='LeagueMain' size='200,100'/>";
  templates["UIPrefab/Compound/Prefab_Compound"] = "<sheet name='Compound' paper='400,300'/>";
  // Pick needs a UIRoot, which the standard Fight template lacks, so the template is replaced
  // before the scene is entered.
  templates["scenes/Fight"] = "<object name='UIManager'><UIRoot/><UIManager/></object>";
  Enter("Fight");
  const auto open = [](Rec<BaseController> screen) {
    UIManager::NextMoudleForNewWin(screen);
    Loop::Steps(4);
  };
  // Finds what a finger would meet at a point, then climbs to the direct child of the UIManager
  // object, which is the whole view or the bar.
  const auto inFront = [](glm::vec2 at) {
    SceneObject* o = &UIRoot::Current()->Pick(at)->Object();
    while (o->Parent() != UIManager::getGameObject()) o = o->Parent();
    return o->name.substr(0, o->name.find('('));
  };
  // The sheet of Compound is 400 by 300 and covers only the middle, so at `back`, out in a corner,
  // the bar can be met. Over a window's dimming both points belong to the window.
  const glm::vec2 middle{0, 0}, back{-442, 242};
  UIManager::NextMoudle(New<EmailController>());  // like the hub, without the bar
  Loop::Steps(4);
  open(New<LeagueMainController>());
  EXPECT_EQ(Shown(), "Email LeagueMain");
  open(New<CompoundController>());
  EXPECT_EQ(inFront(middle), "Compound");
  EXPECT_EQ(inFront(back), "TOP_OLD");
  open(New<LeagueMainController>());
  EXPECT_EQ(inFront(middle), "LeagueMain");
  EXPECT_EQ(inFront(back), "LeagueMain");
  // Going back first removes the upper LeagueMain, then Compound together with the bar that came
  // with it.
  for (const char* shown : {"Email LeagueMain Compound TOP_OLD", "Email LeagueMain"}) {
    UIManager::BackMoudle(UIManager::getCurrUIController());
    Loop::Steps(4);
    EXPECT_EQ(Shown(), shown);
  }
}

TEST_F(TopBarTest, ItShowsWhatTheScreenIsAbout) {
  Open(New<CompoundController>());
  EXPECT_EQ(Texts(), "12345|35 / 200|7");
  // Gold changes while the bar is hidden; showing it again must read the new value at once.
  StaticModelController::HideStaticMoudle();
  UserInstance::UserData()->gold = 20;
  StaticModelController::ShowStaticMoudle();
  StaticModelController::SetLabelState(StaticModelController::FRIENDSHIP);
  EXPECT_EQ(Texts(), "20|2|7");
  UserInstance::UserData()->gold = 30;
  // A change while the bar is visible needs no call; it appears within 2.6 seconds.
  Loop::StepFor(2.6);
  EXPECT_EQ(Texts(), "30|2|7");
  StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI);
  EXPECT_EQ(Texts(), "1|0万|7");
  StaticModelController::SetLabelState(StaticModelController::NONE);
  EXPECT_EQ(Texts(), "30|7");
  Open(New<LeagueMainController>());  // wants nothing of its own
  EXPECT_EQ(Texts(), "30|35 / 200|7");
  StaticModelController::SetLabelState(StaticModelController::FRIENDSHIP);
  templates["UIPrefab/LeagueTerritory/Prefab_LeagueTerritory"] = "<window size='200,100'/>";
  // A full screen puts the energy label back, as seen just above, but a window leaves the chosen
  // label alone.
  UIManager::NextMoudleForNewWin(New<LeagueTerritoryController>());  // only dims it
  Loop::Steps(4);
  EXPECT_EQ(Texts(), "30|2|7");
}

TEST_F(TopBarTest, HomeRightAfterBackIsIgnored) {
  Open(New<CompoundController>());
  Open(New<LeagueMainController>());
  Open(New<LeagueTerritoryController>());
  auto bar = UIManager::getGameObject()->Child("TOP_OLD");
  // Calls the handler by name on each component of the bar, in place of a finger on its button.
  auto press = [&](const char* what) {
    for (auto& c : bar->Components()) c->CallHandler(what);
    Loop::Steps(3);
    return Shown();
  };
  EXPECT_EQ(press("TurnBack"), "TOP_OLD LeagueMain");
  // Only BackHome is held back so soon after TurnBack; a further TurnBack after the same few steps
  // works.
  EXPECT_EQ(press("BackHome"), "TOP_OLD LeagueMain");
  EXPECT_EQ(press("TurnBack"), "Compound TOP_OLD");
}
}  // namespace
