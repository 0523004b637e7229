/*
 * Checks the small helpers that screens are built from, on a bag screen made for the purpose.
 * SetUp gives the screen a template, opens it by name and keeps its view; the tests then drive
 * grid, tabs, countdown, replies, jumps, models and dialogs through its fields. Callbacks note
 * what they did with Say, and Said returns these notes and empties them, so each reading covers
 * what happened since the last.
 */
#include "entities/Award.h"
#include "Postman.h"
#include "requests/ReqLogin.h"
#include "Screens.h"
#include "SetTables.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/Countdown.h"
#include "ui/FillGrid.h"
#include "ui/Guard.h"
#include "ui/Jumps.h"
#include "ui/ModelAnchor.h"
#include "ui/Replies.h"
#include "ui/Tabs.h"

namespace {
void Say(const std::string& what) { Screens::Say(what); }

struct BagRow : Component {
  FIELD(Label, label_count);
};
enum class Shelf { Top, Bottom };
// Naming the view as a class inside the template argument declares it, so the two types can refer
// to each other.
struct BagController : EasyBaseController<class BagView> {
  int64_t owner = 0;
  Shelf shelf = Shelf::Top;
  std::string word;
};
struct BagView : EasyBaseView<BagController> {
  FIELD(Transform, grid);
  FIELD(Transform, goItem);
  FIELD(Transform, empty);
  FIELD(Button, btnOne);
  FIELD(Button, btnTwo);
  FIELD(Label, label_time);
  Tabs tabs;
  Newest newest;

  void LoadOne() { Say("one"); }
  void LoadTwo() { Say("two"); }
  void InitView() override {
    // The first tab owns the grid and loads when it is chosen; the second has no page and loads a
    // single time.
    tabs.Set(this, {{btnOne, grid, &BagView::LoadOne}, {btnTwo, {}, &BagView::LoadTwo, Tabs::Once}});
  }
};
// Makes the screen known by name. Only the fields listed here can be set through With.
SCREEN(BagController, BagView, PARAM(owner), PARAM(shelf), PARAM(word));

struct HelpersTest : Screens {
  Ref<BagView> bag;
  void SetUp() override {
    Screens::SetUp();
    // The field names must match those declared in BagView. The row template is inactive, so it
    // doesn't show up as a row.
    templates["UIPrefab/Bag/Prefab_Bag"] = R"(<panel>
      <object field="grid"><object field="goItem" active="false"><label field="label_count"/></object></object>
      <label field="empty" text="empty"/> <label field="label_time"/>
      <button field="btnOne" sprite="tab_left"/> <button field="btnTwo" sprite="tab_left"/></panel>)";
    Enter("Main");
    ScreenNamed("BagController").Open();
    Loop::Steps(3);
    bag = As<BagController>(UIManager::getCurrUIController())->view;
  }
};

TEST_F(HelpersTest, AGridIsFilledAnew) {
  auto fill = [&](std::vector<int> things) {
    FillGrid<BagRow>(
        bag->grid, bag->goItem, things,
        [](BagRow& row, int thing, int index) { row.label_count->SetText(thing * 10 + index); }, bag->empty);
  };
  fill({1, 2, 3});
  EXPECT_EQ(Texts(), "10|21|32");
  // Fewer things than before must leave no old rows visible.
  fill({5});
  EXPECT_EQ(Texts(), "50");
  fill({});
  EXPECT_EQ(Texts(), "empty");
}

TEST_F(HelpersTest, TabsLoadWhatTheyShow) {
  // Opening the screen has already chosen the first tab.
  EXPECT_EQ(Said(), "one ");
  bag->btnTwo->Clicked({});
  EXPECT_FALSE(bag->grid->Active());
  bag->btnOne->Clicked({});
  bag->btnOne->Clicked({});
  bag->btnTwo->Clicked({});
  // Clicking the chosen tab again loads nothing, and neither does returning to a tab marked Once.
  EXPECT_EQ(Said(), "two one ");
  EXPECT_EQ(bag->tabs.Chosen(), 1);
}

TEST_F(HelpersTest, ACountdownIsAPointInTime) {
  auto left = [](TimeSpan t) { return std::to_string(t.TotalSeconds()); };
  // The end of the first countdown starts a second one on the same label, which must not be
  // stopped along with the first.
  Countdown::For(bag->label_time, 3, [&] { Countdown::For(bag->label_time, 5, [] { Say("over"); }, left); }, left);
  EXPECT_EQ(bag->label_time->Text(), "3");
  // Time goes on while the label is hidden: after 4.1 seconds 3.9 of the second countdown are
  // left, shown as 4.
  bag->Object().SetActive(false);
  Loop::StepFor(4.1);
  EXPECT_EQ(bag->label_time->Text(), "4");
  EXPECT_EQ(Said(), "one ");
  Loop::StepFor(5);
  EXPECT_EQ(Said(), "over ");
}

TEST_F(HelpersTest, OnlyTheNewestAnswerShows) {
  Said();
  Postman postman;
  for (int i = 0; i < 2; ++i)
    ReqLogin().HeartBeat(bag->newest(
        On(bag.get(), [i](bool) { Say("state" + std::to_string(i)); }, [i] { Say("view" + std::to_string(i)); })));
  for (auto& call : postman.calls) call.reply->RunState(), call.reply->Run();
  // Both answers update the state, but only the later request may touch the view.
  EXPECT_EQ(Said(), "state0 state1 view1 ");
}

TEST_F(HelpersTest, ScreensOpenByNameWithTheirFields) {
  // The owner needs more than 32 bits, and the shelf is given as a plain number for the enum.
  auto screen = As<BagController>(
      ScreenNamed("BagController").With("owner", int64_t{1} << 60).With("shelf", 1).With("word", "x").Make());
  EXPECT_EQ(screen->owner, int64_t{1} << 60);
  EXPECT_EQ(screen->shelf, Shelf::Bottom);
  EXPECT_EQ(screen->word, "x");
  // A value of the wrong type and an unknown field are reported one by one, and the screen is made
  // all the same.
  ScreenNamed("BagController").With("word", 5).With("size", 5).Make();
  EXPECT_EQ(ReportCount(), 2);
  ResetReports();

  const Jumps jumps{
      {"bag", ScreenNamed("BagController")}, {"mall", ScreenNamed("MallController")}, {"say", [] { Say("x"); }}};
  Said();
  EXPECT_FALSE(ScreenNamed("MallController").OpenIfThere());
  EXPECT_EQ(Texts(), "empty");
  // A jump to an unknown screen counts as handled, since the player gets a message; only an
  // unknown key returns false.
  EXPECT_TRUE(jumps.Go("mall"));
  EXPECT_EQ(Texts(), "empty|敬请期待");
  EXPECT_FALSE(jumps.Go("dog"));
  EXPECT_TRUE(jumps.Go("say"));
  EXPECT_EQ(Said(), "x ");
}

TEST_F(HelpersTest, ModelsComeLateAndTheNewestStays) {
  for (const char* name : {"a", "b"}) templates[name] = std::string("<object name=\"") + name + "\"/>";
  Said();
  auto said = [](SceneObject& model) { Say(model.name); };
  ModelAnchor::Show(bag->grid, {.path = "a"}, said);
  // The second request comes before the first model has loaded, so "a" must be dropped. Its own
  // path fails too, and the fallback "b" appears at twice the anchor's scale.
  ModelAnchor::Show(bag->grid, {.path = "none", .fallbacks = {"b"}, .scale = 2}, said);
  Loop::Steps(3);
  ResetReports();  // of the missing one
  EXPECT_EQ(Said(), "b(Clone) ");
  EXPECT_EQ(ModelAnchor::Model(bag->grid)->Scale().x, 2 * bag->grid->Scale().x);
  ModelAnchor::Show(bag->grid, {.path = "a"}, said);
  EXPECT_EQ(Said(), "a(Clone) ");  // loaded already: at once
  ModelAnchor::Clear(bag->grid);
  EXPECT_FALSE(ModelAnchor::Model(bag->grid));
}

TEST_F(HelpersTest, PayingAndGetting) {
  EXPECT_FALSE(ShowCost(bag->label_time, 5, 12));
  EXPECT_EQ(bag->label_time->Text(), "[d93a4f]5[-]/12");
  Said();
  for (int i = 0; i < 2; ++i) {
    AskOncePerLogin("draw", "花费钻石？", [] { Say("drawn"); });
    // Only the first question needs the tap; the second round runs at once. A new login asks
    // again, and without a tap nothing is drawn.
    if (i == 0) Tap("确定");
  }
  EXPECT_EQ(Said(), "drawn drawn ");
  UserInstance::Reset();
  AskOncePerLogin("draw", "花费钻石？", [] { Say("drawn"); });
  EXPECT_EQ(Said(), "");

  SetTables(R"({"ItemBase": []})");
  // The follow-up waits until the player has confirmed the window with the awards.
  Callback<const List<Award>&> claimed = Claimed(bag.get(), &BagView::LoadTwo);
  claimed(AwardText::stringToAwardList("0,5,1"));
  Loop::Steps(3);
  EXPECT_EQ(Said(), "");
  Tap("确定");
  EXPECT_EQ(Said(), "two ");

  Guard guard{0.5};
  EXPECT_TRUE(guard.Pass());
  EXPECT_FALSE(guard.Pass());
  Loop::StepFor(0.6);
  EXPECT_TRUE(guard.Pass());
}
}  // namespace
