/*
 * Checks the loading bar through changes of scene, and the heartbeat and logout that depend on
 * whether a player is in the game. Each test starts in BeginGame with a title and a house screen
 * of its own and moves time on with Loop. Results are read from the bar, from the names of the
 * shown views, and from words that views and callbacks say. Hooks and the request sender are
 * global, so whoever sets them takes them away again.
 */
#include "net/AbsRequest.h"
#include "Screens.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/LandLoadingController.h"
#include "ui/LandLoadingView.h"
#include "ui/LoadingManager.h"

namespace {
void Say(const std::string& what) { Screens::Say(what); }

// View and controller name each other as template arguments, so the view is declared right inside
// the controller's base.
struct HouseController : EasyBaseController<class HouseView> {};
struct HouseView : EasyBaseView<HouseController> {
  void InitView() override { Say("house"); }
};
SCREEN(HouseController, HouseView);

struct TitleController : EasyBaseController<class TitleView> {};
struct TitleView : EasyBaseView<TitleController> {};
SCREEN(TitleController, TitleView, BeforeGame);

struct LoadingTest : Screens {
  void SetUp() override {
    Screens::SetUp();
    templates["UIPrefab/House/Prefab_House"] = "<panel name=\"House\"/>";
    templates["UIPrefab/Title/Prefab_Title"] = "<panel name=\"Title\"/>";
    templates["scenes/DollHouse7"] = "<object name=\"UIManager\"><UIRoot/><UIManager/></object>";
    // This is where the Title comes from that a failed change of scene and a logout are expected
    // to end at.
    ScreenHooks::firstScreen.Set([]() -> Rec<BaseController> { return New<TitleController>(); });
    Enter("BeginGame");
  }
  void TearDown() override {
    ScreenHooks::firstScreen.Set(nullptr);
    Screens::TearDown();
  }
  // Looked up anew at each call and null once loading is over, so the pointer should not be kept
  // across steps.
  static LoadingPanel* Panel() { return UIManager::getGameObject()->GetInChildren<LoadingPanel>().get(); }
};

TEST_F(LoadingTest, OneBarCoversAChangeOfScene) {
  UIManager::NextMoudle(New<HouseController>());
  Loop::Steps(3);
  // Throws away the "house" of the screen just opened, so that only later ones are counted.
  Said();
  // Runs while the bar already stands. The scene owns the first 0.4 of the bar, so half of that
  // part is 0.5 * 0.4 = 0.2.
  auto prepare = [](LandLoadingController& there) {
    LoadingManager::XMove(0.5f);
    EXPECT_FLOAT_EQ(Panel()->BarValue(), 0.2f);
    there.nextModule = New<HouseController>();
    there.AfterComplete = [] { Say("gone"); };
  };
  UIManager::CrossScenceLoading(prepare, "DollHouse7", 0.4f);
  Loop::Steps(4);
  EXPECT_EQ(Scenes::Current(), "DollHouse7");
  ASSERT_TRUE(Panel());
  EXPECT_FLOAT_EQ(Panel()->BarValue(), 0.4f);
  // The part is now 0.4 to 1, and a move beyond its end stops at 1.
  LoadingManager::XMove(2);
  EXPECT_EQ(Panel()->BarValue(), 1);
  EXPECT_TRUE(UserInstance::instance->isLoading);
  Loop::Steps(3);
  EXPECT_EQ(Said(), "house ");
  auto house = UIManager::getCurrUIController()->GetView();
  // The routine belongs to the view that the next line hides, and loading must still come to its
  // end: the bar goes and AfterComplete says "gone".
  house->StartRoutine(LoadingManager::FinishLoading(house));
  UIManager::NextMoudle(New<HouseController>());  // hides the one that asked for the end
  Loop::StepFor(0.7);
  EXPECT_EQ(Said(), "house gone ");
  EXPECT_FALSE(Panel());
  EXPECT_EQ(Shown(), "House");
  EXPECT_FALSE(UserInstance::instance->isLoading);
}

TEST_F(LoadingTest, ASceneThatIsMissingLeadsBack) {
  UIManager::CrossScenceLoading([](auto&) {}, "Nowhere", 0.4f);
  Loop::Steps(8);
  EXPECT_EQ(Shown(), "Title");
  EXPECT_EQ(UIManager::UIList().size(), 1u);
  ResetReports();
}

TEST_F(LoadingTest, TheBarStaysWithinItsPart) {
  // The steps build on each other and must keep their order. SetValue is held between 0 and 1.
  // SubLoad makes 0.4 to 1 the current part, EasyMove adds a small piece, and XMove counts from
  // the start of the part, not from where the bar stands: 0.4 + 0.5 * 0.6 = 0.7.
  struct {
    std::function<void()> act;
    float bar;
  } steps[] = {
      {[] { LoadingManager::SetValue(1.3f); }, 1},      {[] { LoadingManager::SetValue(-0.2f); }, 0},
      {[] { LoadingManager::SubLoad(0.4f, 1); }, 0.4f}, {[] { LoadingManager::EasyMove(); }, 0.4f + 0.588f / 30},
      {[] { LoadingManager::XMove(0.5f); }, 0.7f},
  };
  LoadingManager::SetValue(1);  // without a bar: nothing
  UIManager::NextMoudle(New<LandLoadingController>());
  Loop::Steps(3);
  for (auto& step : steps) {
    step.act();
    EXPECT_FLOAT_EQ(Panel()->BarValue(), step.bar) << &step - steps;
  }
  EXPECT_FLOAT_EQ(Panel()->silderEffect->LocalPosition().x, 0.7f * 578 - 290);
}

// Becomes the sender for as long as it lives. It notes the names of calls and keeps their replies,
// so a request stays open until the test runs its reply.
struct Ear : Sender {
  std::string heard;
  std::vector<Rec<Reply>> replies;
  void Send(PendingCall call) override { heard += std::string(call.name) + " ", replies.push_back(call.reply); }
  Ear() { AbsRequest::sender = this; }
  ~Ear() override { AbsRequest::sender = nullptr; }
};

TEST_F(LoadingTest, TheHeartBeatsOnlyInTheGame) {
  Ear ear;
  Loop::StepFor(101, 0.5);
  EXPECT_EQ(ear.heard, "");
  // The same stretch of time was silent without a user; with user data and a connection it brings
  // exactly one beat.
  UserInstance::SetUserData(New<UserData>());
  ScreenHooks::connected.Set([] { return true; });
  Loop::StepFor(100, 0.5);
  EXPECT_EQ(ear.heard, "G:PlayerHandler.heartBeat ");
  ScreenHooks::connected.Set(nullptr);
}

TEST_F(LoadingTest, LogoutLeadsToTheStartSceneWhateverHappens) {
  Ear ear;
  UIManager::QuickBackMainOK();  // before the game: nobody is told
  EXPECT_EQ(ear.heard, "");
  Loop::Steps(3);
  UIManager::NextMoudle(New<HouseController>());
  Loop::Steps(3);
  // A listener that throws must not stop the logout; its exception is the single report counted at
  // the end.
  ScreenHooks::loggingOut.Add(On(UIManager::getGameObject(), [] { throw std::runtime_error("chat is broken"); }));
  UserInstance::SetUserData(New<UserData>());
  UIManager::QuickBackMainOK();
  EXPECT_EQ(ear.heard, "StartHandler.logout ");
  ear.replies[0]->Run();
  Loop::Steps(3);
  EXPECT_EQ(Shown(), "Title");
  EXPECT_EQ(UIManager::UIList().size(), 1u);
  EXPECT_FALSE(UserInstance::isLogin());
  EXPECT_TRUE(Global->ignoreOp);
  EXPECT_EQ(ReportCount(), 1);
  ResetReports();
}
}  // namespace
