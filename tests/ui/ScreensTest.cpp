/*
 * Drives the stack of screens kept by UIManager with small controllers and views made for the
 * purpose, steps the frame loop by hand and compares what is shown. SCREEN ties a controller to
 * its view, and the fixture supplies prefabs as inline templates, which must stand before a screen
 * is opened. Views write their steps to the fixture's log through Say; Said() hands the log out
 * and empties it, so a bare call drops what came before. The stack and the mask are reached
 * through static calls, so the steps of a test build on one another.
 */
#include <sanitizer/allocator_interface.h>

#include "assets/CacheStrategy.h"
#include "Screens.h"
#include "state/Global.h"
#include "ui/EasySmallController.h"
#include "ui/UILoading.h"

namespace {
void Say(const std::string& what) { Screens::Say(what); }

struct ShopController : EasyBaseController<class ShopView> {
  using EasyBaseController::EasyBaseController;
  // Set before opening and read in ShopView::InitView, so "Shop.init3" shows that the view already
  // knows its own controller there.
  int tab = 0;
};
struct MailController : EasyBaseController<class MailView> {
  using EasyBaseController::EasyBaseController;
};
struct LoginController : EasyBaseController<class LoginView> {};
struct LostController : EasyBaseController<class LostView> {};
struct ClosedController : EasyBaseController<class ClosedView> {
  bool CheckModuleEnable() override { return false; }
};
struct BareController : EasyBaseController<class BareView> {
  void InitData() override { Say("Bare.data"); }
};

struct ShopView : EasyBaseView<ShopController> {
  FIELD(Transform, title);
  // An unbound title would add a "!"; the expected texts have none, so they also prove that FIELD
  // is filled before InitView runs.
  void InitView() override { Say("Shop.init" + std::to_string(GetController()->tab) + (title ? "" : "!")); }
  void InitData() override { Say("Shop.data"); }
};
struct MailView : EasyBaseView<MailController> {
  void InitData() override { Say("Mail.data"); }
};
struct LoginView : EasyBaseView<LoginController> {};
struct LostView : EasyBaseView<LostController> {};
struct ClosedView : EasyBaseView<ClosedController> {};
struct BareView : EasyBaseView<BareController> {};

SCREEN(ShopController, ShopView);
// As a REMOTE prefab it is asked for through RemoteTemplates, where a test can hold it back or let
// it never arrive.
SCREEN(MailController, MailView, PrefabAttr("Post/Box", REMOTE, NEW), NoStaticTop, AppearEffect(SHRINK));
SCREEN(LoginController, LoginView, AppleIOSLimit);
SCREEN(LostController, LostView, PrefabAttr("Lost", REMOTE));
SCREEN(ClosedController, ClosedView);
SCREEN(BareController, BareView, PrefabAttr(""));

struct MainGameController : EasyBaseController<class MainGameView> {};
struct MainGameView : EasyBaseView<MainGameController> {};
SCREEN(MainGameController, MainGameView);

struct AskView : EasySmallView {
  void AfterWindowClosed() override { Say("Ask.closed"); }
};
POPUP(AskView, AppearEffect(FADE, true));
struct LevelView : EasySmallView {};
POPUP(LevelView, OverAll);

struct ScreensTest : Screens {
  void SetUp() override {
    Screens::SetUp();
    templates["UIPrefab/Shop/Prefab_Shop"] = "<object name=\"Shop\"><object field=\"title\"/></object>";
    templates["UIPrefab/Post/Box"] = "<object name=\"Mail\"/>";
    templates["UIPrefab/Login/Prefab_Login"] = "<object name=\"Login\"/>";
    ScreenHooks::firstScreen.Set([]() -> Rec<BaseController> { return New<LoginController>(); });
    // Opens the first screen, so the hook and the templates must be in place by now; Login is then
    // the bottom of the stack.
    Enter("BeginGame");
  }
  void TearDown() override {
    // The hook is static and would otherwise outlast the fixture.
    ScreenHooks::firstScreen.Set(nullptr);
    Screens::TearDown();
  }
};

TEST_F(ScreensTest, ModulesHideAndWindowsCover) {
  EXPECT_EQ(Shown(), "Login");
  auto shop = New<ShopController>();
  shop->tab = 3;
  UIManager::NextMoudle(shop);
  EXPECT_TRUE(UILoading::Showing());
  Loop::Steps(3);
  EXPECT_EQ(Shown(), "Shop");
  EXPECT_EQ(Said(), "Shop.init3 Shop.data ");
  EXPECT_FALSE(UILoading::Showing());

  UIManager::NextMoudle(New<MailController>(MoudleType::window));
  Loop::Steps(5);
  EXPECT_EQ(Shown(), "Shop Mail");
  UIManager::NextMoudle(New<ShopController>(MoudleType::window));  // over a window: that one is hidden
  Loop::Steps(5);
  EXPECT_EQ(Shown(), "Shop Shop");
  UIManager::NextMoudle(New<MailController>());  // a module hides all
  EXPECT_EQ(Shown(), "");
  Loop::Steps(5);
  EXPECT_EQ(Shown(), "Mail");
  Said();

  // The stack is Login, Shop, Mail, Shop, Mail by now, the last one a module. Once it is gone, the
  // screens down to the first Shop show again, also the window that had been hidden; InitData runs
  // once more for one Shop, and no view is built anew.
  UIManager::getCurrUIController()->GetView()->CallHandler("ClickBack");
  EXPECT_EQ(Shown(), "Shop Mail Shop");  // down to the first module
  EXPECT_EQ(Said(), "Shop.data ");
  // Index 3 is the upper Shop: the search finds it before the one at index 1.
  EXPECT_EQ(UIManager::ToMoudle<ShopController>(), UIManager::UIList()[3]);
  EXPECT_EQ(UIManager::ToMoudle<LoginController>(), nullptr);  // never the bottom one
  UIManager::BackMoudle(UIManager::getCurrUIController());
  UIManager::BackMoudle(UIManager::getCurrUIController());
  EXPECT_EQ(Shown(), "Shop");
}

TEST_F(ScreensTest, AWindowNeverHidesTheScreenUnderIt) {
  templates["UIPrefab/Shop/Prefab_Shop"] = "<window name='Shop' size='9,9'><object field='title'/></window>";
  UIManager::NextMoudle(New<ShopController>());
  Loop::Steps(3);
  EXPECT_EQ(Shown(), "Login Shop");
  UIManager::NextMoudle(New<ShopController>());  // which hides the window, as all others do
  Loop::Steps(3);
  EXPECT_EQ(Shown(), "Login Shop");
  for (const char* shown : {"Login Shop", "Login"}) {
    UIManager::BackMoudle(UIManager::getCurrUIController());
    EXPECT_EQ(Shown(), shown);
  }
}

TEST_F(ScreensTest, WhatDoesNotOpenLeavesNothingBehind) {
  EXPECT_EQ(UIManager::NextMoudle(New<ClosedController>()), nullptr);
  Global->terminal = "ios";  // hides charging
  UIManager::NextMoudle(New<LoginController>());
  EXPECT_EQ(Texts(), "敬请期待");
  EXPECT_EQ(UIManager::UIList().size(), 1u);

  // Both types, because a module has to bring back the screen it hid, while a window over Login
  // hid none.
  for (auto type : {MoudleType::module, MoudleType::window}) {
    auto lost = New<LostController>();
    lost->type = type;
    UIManager::NextMoudle(lost);
    Loop::Steps(6);
    EXPECT_EQ(Shown(), "Login");
    EXPECT_EQ(UIManager::UIList().size(), 1u);
    EXPECT_FALSE(UILoading::Showing());
  }
  ResetReports();

  UIManager::NextMoudle(New<BareController>());  // a screen without a view
  Loop::Steps(3);
  EXPECT_EQ(Said(), "Bare.data ");
  EXPECT_FALSE(UILoading::Showing());
}

TEST_F(ScreensTest, LateViewsFindTheirPlace) {
  std::vector<RemoteTemplates::Done> waiting;
  RemoteTemplates::SetSource([&](auto&, RemoteTemplates::Done done) { waiting.push_back(done); });
  // Takes the requests out before answering, so the next call meets new ones; at(0) throws if
  // nothing was asked for.
  auto arrive = [&] { std::exchange(waiting, {}).at(0)(Template::Load("UIPrefab/Post/Box")); };

  UIManager::NextMoudle(New<MailController>());
  Loop::Steps(3);
  UIManager::NextMoudle(New<ShopController>());
  Loop::Steps(3);
  arrive();  // covered meanwhile: set up completely, then hidden
  EXPECT_EQ(Said(), "Shop.init0 Shop.data Mail.data ");
  EXPECT_EQ(Shown(), "Shop");
  // The order is that of the stack, not of arrival: Mail came after Shop and still lies under it.
  EXPECT_EQ(Children(), "Login Mail Shop ");
  UIManager::BackMoudle(UIManager::getCurrUIController());
  EXPECT_EQ(Shown(), "Mail");

  auto left = New<MailController>();
  UIManager::NextMoudle(left);
  Loop::Steps(2);
  EXPECT_TRUE(UILoading::Showing());
  // Closed while its prefab is on the way. The answer is still delivered below and must not build
  // a view; `left` keeps the controller alive for that check.
  UIManager::BackMoudle(left);
  EXPECT_FALSE(UILoading::Showing());
  arrive();
  EXPECT_FALSE(left->GetView());
  EXPECT_EQ(Shown(), "Mail");
  // The source refers to `waiting`, which ends with this test.
  RemoteTemplates::SetSource(nullptr);
}

TEST_F(ScreensTest, TheStackOutlivesAScene) {
  auto shop = New<ShopController>();
  UIManager::NextMoudle(shop);
  Loop::Steps(3);
  UIManager::NextMoudle(New<MailController>(MoudleType::window));
  Loop::Steps(5);
  // Names a screen that is already on the stack; it is opened again when the next scene comes.
  UIManager::TurnNextMoudleLater(shop, nullptr);
  UILoading::Show(2);
  Said();
  Enter("Fight");
  EXPECT_EQ(Shown(), "Shop");  // reopened, and what lay above is closed
  EXPECT_EQ(UIManager::UIList().size(), 2u);
  // InitView has run again: views end with their scene, while the controllers on the stack live
  // on.
  EXPECT_EQ(Said(), "Shop.init0 Shop.data ");
  EXPECT_EQ(UILoading::MaxLevel(), 0);  // the mask's level went with its scene

  auto mail = New<MailController>(MoudleType::window);
  UIManager::TurnNextMoudle(mail, nullptr);
  Enter("Main");
  EXPECT_EQ(Shown(), "Shop Mail");  // the screen under a reopened window is made again
  UIManager::TurnBackScene("NobodyController", nullptr);
  Enter("Fight");
  EXPECT_EQ(Shown(), "");
  Said();
  UIManager::BackMoudle(mail);
  EXPECT_EQ(Shown(), "Shop");  // made again once, not twice
  // One Shop.init means one view built, though InitData ran twice.
  EXPECT_EQ(Said(), "Shop.init0 Shop.data Shop.data ");
  Enter("BeginGame");
  EXPECT_EQ(Shown(), "Login");
  EXPECT_EQ(UIManager::UIList().size(), 1u);
}

TEST_F(ScreensTest, HomeLeadsToTheHub) {
  templates["UIPrefab/MainGame/Prefab_MainGame"] = "<object name=\"Hub\"/>";
  Enter("Fight");
  UIManager::NextMoudle(New<ShopController>());
  Loop::Steps(3);
  UIManager::getCurrUIController()->GetView()->CallHandler("ClickHome");  // from another scene
  Loop::Steps(4);
  EXPECT_EQ(Scenes::Current(), "Main");
  EXPECT_EQ(Shown(), "Hub");
  for (int i = 0; i < 2; ++i) UIManager::NextMoudle(New<ShopController>()), Loop::Steps(3);
  // Two Shops lie on the hub, so this is the size of the stack that ends at the hub; what lies
  // deeper need not be known.
  const size_t hub = UIManager::UIList().size() - 2;
  UIManager::BackUIMainGameView();  // within its own scene: back down the stack
  EXPECT_EQ(Shown(), "Hub");
  EXPECT_EQ(UIManager::UIList().size(), hub);
}

TEST_F(ScreensTest, EffectsLetTheOldScreenWaitForTheNew) {
  Global->cacheStrategry = New<IOSCacheStrategy>();
  RemoteTemplates::SetSource([](auto&, auto) {});  // never arrives
  UIManager::NextMoudle(New<MailController>());
  // The old screen stays for about half a second, still there after 0.45 s and gone after 0.6 s,
  // even though nothing has come to replace it.
  Loop::StepFor(0.45);
  EXPECT_EQ(Shown(), "Login");
  Loop::StepFor(0.15);
  EXPECT_EQ(Shown(), "");
  RemoteTemplates::SetSource(nullptr);

  auto mail = New<MailController>();
  UIManager::NextMoudle(mail);
  Loop::StepFor(0.2);
  EXPECT_LT(mail->GetView()->Object().LocalScale().x, 1);
  Loop::StepFor(0.5);
  EXPECT_EQ(mail->GetView()->Object().LocalScale().x, 1);
  UIManager::BackMoudle(mail);
  UIManager::BackMoudle(mail);  // a second tap while it leaves
  // The second call neither ends the effect early nor starts it over: the view is there at 0.2 s
  // and gone at 0.3 s.
  Loop::StepFor(0.2);
  EXPECT_TRUE(mail->GetView());
  Loop::StepFor(0.1);
  EXPECT_FALSE(mail->GetView());
}

TEST_F(ScreensTest, OpeningAndClosingLeavesNothing) {
  auto count = [] { return UIManager::instance()->Object().GetAllInChildren<Component>(Hidden::Include).size(); };
  auto round = [] {
    UIManager::NextMoudle(New<ShopController>());
    Loop::Steps(3);
    UIManager::NextMoudle(New<MailController>(MoudleType::window));
    Loop::Steps(4);
    UIManager::BackMoudle(UIManager::getCurrUIController());
    UIManager::BackMoudle(UIManager::getCurrUIController());
    Loop::Step(0.02);
    // Emptied here, as a growing log would count as allocated bytes.
    Said();
  };
  // Warms up whatever is made once and kept, so that it is not taken for growth.
  for (int i = 0; i < 5; ++i) round();
  const size_t components = count();
  const size_t bytes = __sanitizer_get_current_allocated_bytes();
  for (int i = 0; i < 1000; ++i) round();
  EXPECT_EQ(count(), components);
  // 5000 bytes over 1000 rounds is 5 bytes a round, so a single small object left behind each time
  // would exceed it.
  EXPECT_LT(__sanitizer_get_current_allocated_bytes(), bytes + 5000);
  EXPECT_EQ(Shown(), "Login");
}

TEST_F(ScreensTest, PopUpsComeAndGoWithAnEffect) {
  templates["UIPrefab/Ask"] = "<object name=\"Ask\"/>";
  auto ask = New<EasySmallController<AskView>>();
  for (int i = 0; i < 2; ++i)  // the newest one is shown
    ask->CreateViewAysc("Ask", On(ask.get(), [&] { Say("Ask.made"), ask->ShowWindow(); }));
  Loop::Steps(2);
  EXPECT_EQ(Said(), "Ask.made ");
  ask->CloseWindow();
  ask->ShowWindow();  // shown again while it leaves: it stays
  Loop::StepFor(1);
  EXPECT_EQ(Shown(), "Login Ask");
  ask->CloseWindow();
  Loop::StepFor(0.4);
  EXPECT_TRUE(ask->goView);
  Loop::StepFor(0.2);
  EXPECT_FALSE(ask->goView);
  // Once for each CloseWindow, also for the one that ShowWindow took back.
  EXPECT_EQ(Said(), "Ask.closed Ask.closed ");
}

TEST_F(ScreensTest, APopUpBelongsToTheScreenUnderIt) {
  templates["UIPrefab/Ask"] = "<object name=\"Ask\"/>";
  templates["UIPrefab/Level"] = "<object name=\"Level\"/>";
  auto ask = New<EasySmallController<AskView>>();
  auto level = New<EasySmallController<LevelView>>();  // belongs to no screen
  auto ToShop = [] { UIManager::NextMoudle(New<ShopController>()), Loop::Steps(4); };
  ToShop();
  ask->CreateViewAysc("Ask", On(ask.get(), [&] { ask->ShowWindow(); }));
  level->CreateViewAysc("Level");
  Loop::Steps(2);
  EXPECT_EQ(Shown(), "Shop Ask Level");

  // Opened as a window over Shop: Shop stays visible, but its pop-up Ask is put away, and Level is
  // not.
  UIManager::NextMoudleForNewWin(New<MailController>());
  Loop::Steps(5);
  EXPECT_EQ(Shown(), "Shop Level Mail");
  ToShop();
  UIManager::BackMoudle(UIManager::getCurrUIController());
  Loop::StepFor(1);
  EXPECT_EQ(Shown(), "Shop Level Mail") << "not yet: the window still covers its screen";
  UIManager::BackMoudle(UIManager::getCurrUIController());
  Loop::StepFor(1);
  EXPECT_EQ(Shown(), "Shop Ask Level");

  ToShop();
  while (UIManager::UIList().size() > 1) UIManager::BackMoudle(UIManager::getCurrUIController());
  Loop::StepFor(1);
  EXPECT_EQ(Shown(), "Login Level");
  // Closing the screen for good closes its pop-up too, while covering it merely keeps the pop-up
  // back.
  EXPECT_FALSE(ask->goView);

  ToShop();
  ask->CreateViewAysc("Ask", On(ask.get(), [&] { ask->ShowWindow(); }));
  Loop::Steps(2);
  ToShop();
  ask->CloseWindow();  // an answer that came late
  UIManager::BackMoudle(UIManager::getCurrUIController());
  Loop::StepFor(1);
  EXPECT_EQ(Shown(), "Level Shop") << "closed behind the other screen, it stays closed";

  ask->CreateViewAysc("Ask", On(ask.get(), [&] { ask->ShowWindow(); }));
  Loop::Steps(2);
  ToShop();
  EXPECT_TRUE(ask->goView);
  UIManager::BackUIMainGameView();
  EXPECT_FALSE(ask->goView) << "home is the hub itself";
}

TEST_F(ScreensTest, TheMaskHidesAtItsHighestLevel) {
  // The rows share one mask, so their order matters. Show(1) survives Close(0) and ends with
  // Close(1); Show(0) followed by Show(1) is ended by Close(2) as well; MaskBoxllider masks at a
  // level that Close(0) is enough to end.
  struct {
    std::function<void()> act;
    bool shows;
  } steps[] = {
      {[] { UILoading::Show(1); }, true},   {[] { UILoading::Close(0); }, true},
      {[] { UILoading::Close(1); }, false}, {[] { UILoading::Show(0), UILoading::Show(1); }, true},
      {[] { UILoading::Close(2); }, false}, {[] { UILoading::MaskBoxllider(); }, true},
      {[] { UILoading::Close(0); }, false},
  };
  int i = 0;
  for (auto& step : steps) {
    step.act();
    EXPECT_EQ(UILoading::Showing(), step.shows) << i++;
  }
}
}  // namespace
