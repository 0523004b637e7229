/*
 * Builds interfaces from XML, taps, drags and steps through them, and checks who is met, what is
 * heard and how much work a frame costs. Input calls note what the finger does, and the following
 * Loop::Step passes it on to the handlers, which write into the views' own records. At() names the
 * topmost thing that can be tapped at a place, counted from the middle of the canvas. The last
 * test measures painting, memory and draw calls instead.
 */
#include <sanitizer/allocator_interface.h>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIPointers.h"
#include "UiStage.h"

namespace {
using Stage = UiStage;

class TapView : public Component {
 public:
  std::vector<std::string> heard;
  HANDLER(OnBuy, const UiEvent& e);
  HANDLER(OnPress, const UiEvent& e);
};
void TapView::OnBuy(const UiEvent& e) { heard.push_back("buy " + std::string(e.text)); }
// Pressing and releasing come through the same handler, and the event's on tells them apart.
void TapView::OnPress(const UiEvent& e) { heard.push_back(e.on ? "down" : "up"); }
COMPONENT(TapView);

class DragView : public Component, public DragTaker {
 public:
  std::string heard;
  // Returning true claims the drag; the comma expression notes the call first and then gives that
  // answer.
  bool TakeDrag(const Pointer&) override { return heard += "take ", true; }
  void Drag(const Pointer& p) override { heard += fmt::format("by {} ", p.moved.x); }
  void EndDrag(const Pointer& p) override { heard += "end over " + (p.over ? p.over->name : "nothing"); }
  bool Wheel(float steps) override { return heard += fmt::format("wheel {}", steps), true; }
};
COMPONENT(DragView);
}  // namespace

// Each step lets a stronger rule beat a weaker one: the later sibling wins a tie, a child at z
// -300 lifts its whole screen above it, depth 1 beats that, and a toast beats depth.
TEST_F(Stage, ChildrenOfTheRootStandByDepthThenLowestZThenOrder) {
  Show(R"(<panel name="first"><tapArea name="1" size="100,100"/></panel>
          <panel name="second"><tapArea name="2" size="100,100"/></panel>)");
  auto root = UIRoot::Current();
  auto first = root->Object().Child("first"), second = root->Object().Child("second");
  EXPECT_EQ(At(0, 0), "2");
  first->Child("1")->SetLocalPosition({0, 0, -300});  // a pop-up inside the screen lifts all of it
  EXPECT_EQ(At(0, 0), "1");
  second->Get<Panel>()->SetDepth(1);
  EXPECT_EQ(At(0, 0), "2");
  first->Get<Panel>()->SetToast(true);
  EXPECT_EQ(At(0, 0), "1");
  first->SetActive(false);
  EXPECT_EQ(At(0, 0), "2");
  second->Destroy();
  EXPECT_EQ(At(0, 0), "");
}

TEST_F(Stage, InsideAScreenDepthAndOrderCountAndPanelsHoldTogether) {
  Show(R"(<panel><sprite name="a" size="100,100" depth="2"><TapArea/></sprite>
                 <sprite name="b" size="100,100"><TapArea/></sprite>
                 <panel name="group" depth="1"><sprite name="c" size="100,100" depth="9"><TapArea/></sprite></panel></panel>)");
  auto top = UIRoot::Current()->Object().Child(0);
  EXPECT_EQ(At(0, 0), "a");  // the 9 counts inside its panel only
  top->Child("group")->Get<Panel>()->SetDepth(2);
  // The group now ties with a at depth 2 and wins because it comes later. Moved to the front of
  // its siblings, it loses the same tie.
  EXPECT_EQ(At(0, 0), "c");
  top->Child("group")->MoveFirst();
  EXPECT_EQ(At(0, 0), "a");
}

// A sprite's own alpha stops taps only at exactly 0, so a nearly invisible mask still catches
// them, while a panel at 0.0001 already hides what it holds. In the cut-off case the clip runs
// from x 40 to 60, away from the tap at 0.
TEST_F(Stage, WhatCanBeTapped) {
  struct {
    const char* what;
    const char* xml;
    const char* met;
  } cases[] = {
      {"plain", R"(<sprite name="x" size="50,50"><TapArea/></sprite>)", "x"},
      {"faint masks", R"(<sprite name="x" size="50,50" alpha="0.00001"><TapArea/></sprite>)", "x"},
      {"its own alpha is 0", R"(<sprite name="x" size="50,50" alpha="0"><TapArea/></sprite>)", ""},
      {"a panel above is invisible", R"(<panel alpha="0.0001"><sprite size="50,50"><TapArea/></sprite></panel>)", ""},
      {"collider off", R"(<sprite name="x" size="50,50"><TapArea collider="false"/></sprite>)", ""},
      {"button off", R"(<button name="x" size="50,50" enabled="false"/>)", ""},
      {"grey only", R"(<sprite name="x" size="50,50" grey="true"><Button/></sprite>)", "x"},
      {"cut off", R"(<panel clip="20,20" clipCenter="50,0"><tapArea size="50,50"/></panel>)", ""},
      {"its clip moved there", R"(<panel clip="20,20"><tapArea name="x" size="50,50"/></panel>)", "x"},
      {"turned away", R"(<tapArea name="x" size="100,10" turn="90"/>)", "x"},
      {"scaled to a line", R"(<tapArea name="x" size="100,10" scale="0,1,1"/>)", ""},
  };
  for (auto& c : cases) {
    Loop::Reset();
    Show(std::string("<panel>") + c.xml + "</panel>");
    EXPECT_EQ(At(0, 4), c.met) << c.what;
  }
}

TEST_F(Stage, ATapPressesReleasesAndClicks) {
  auto root = Show(R"(<panel class="TapView"><button name="x" size="50,50" click="OnBuy" press="OnPress" param="7"/>
                      <panel name="cover" active="false"><tapArea size="960,540"/></panel></panel>)");
  auto view = root->GetInChildren<TapView>();
  auto button = root->GetInChildren<Button>();
  // Takes the record and leaves it empty, so each check sees only what came since the one before.
  auto heard = [&] { return std::exchange(view->heard, {}); };
  using List = std::vector<std::string>;

  Tap(10, 10);
  EXPECT_EQ(heard(), (List{"down", "up", "buy 7"}));
  Tap(100, 10);
  EXPECT_EQ(heard(), List{});

  Input::Down(0, Pixel(0, 0));  // the finger leaves before it is lifted
  Loop::Step(.1);
  Input::Move(0, Pixel(200, 0));
  Input::Up(0, Pixel(200, 0));
  Loop::Steps(2);
  // The release is reported even though the finger has left, so a pressed look can end, but no
  // click follows.
  EXPECT_EQ(heard(), (List{"down", "up"}));

  Input::Down(0, Pixel(0, 0));  // something opens over it
  Loop::Step(.1);
  root->Find("cover")->SetActive(true);
  Input::Up(0, Pixel(0, 0));
  Loop::Steps(2);
  // The finger has not moved, yet the click is dropped because the cover is now the topmost thing
  // at that place.
  EXPECT_EQ(heard(), (List{"down", "up"}));
  root->Find("cover")->SetActive(false);

  button->parameter = 5;
  int got = 0;
  button->onClick.Set([&](TapArea& a) { got += a.Parameter<int>(), a.Object().Destroy(); });  // it may remove itself
  // There is a handler already, so this one must not be taken, or the result would be -1 instead
  // of 5.
  button->onClick.SetIfEmpty([&] { got = -1; });
  Tap(0, 0);
  EXPECT_EQ(got, 5);
  // The handler destroyed its own button, so whatever runs after a click cannot count on the
  // button still being there.
  EXPECT_FALSE(button);
  EXPECT_EQ(At(0, 0), "");

  UIPointers::Block(this, true);
  Tap(0, 0);
  UIPointers::Block(this, false);
}

TEST_F(Stage, ASecondTapIsNotForWhatHasComeSince) {
  auto root = Show(R"(<panel class="TapView"><button name="offer" size="50,50"/>
                      <button name="buy" active="false" depth="5" size="50,50" click="OnBuy"/></panel>)");
  auto view = root->GetInChildren<TapView>();
  root->Find("offer")->Get<Button>()->onClick.Set([&] { root->Find("buy")->SetActive(true); });
  auto bought = [&] {
    return std::ranges::count_if(std::exchange(view->heard, {}), [](auto& what) { return what.starts_with("buy"); });
  };
  // The first tap reveals buy on top of offer, and the second arrives .2 seconds later at the same
  // place. It was meant for offer, so it must not buy anything.
  Tap(0, 0), Loop::StepFor(.2), Tap(0, 0);
  EXPECT_EQ(bought(), 0);
  Tap(0, 0);
  EXPECT_EQ(bought(), 1) << "it was there at the last tap";
  root->Find("buy")->SetActive(false);
  Tap(0, 0), Loop::StepFor(.6), Tap(0, 0);
  // The button is new again, but .6 seconds have passed, so the pause alone makes the tap count.
  EXPECT_EQ(bought(), 1) << "he has seen it";
}

TEST_F(Stage, ADragGoesToWhoTakesItAndClicksNothing) {
  auto root = Show(
      R"(<panel class="DragView"><tapArea name="x" size="50,50"/><tapArea name="y" size="50,50" at="100,0"/></panel>)");
  auto view = root->GetInChildren<DragView>();
  int clicks = 0;
  root->Find("x")->Get<TapArea>()->onClick.Add([&] { ++clicks; });
  Input::Down(0, Pixel(0, 0));
  // Each place is seen by the step that follows it, so a move is the difference between two
  // frames.
  for (float x : {5.f, 20.f, 100.f, 0.f}) {
    Loop::Step(.1);
    Input::Move(0, Pixel(x, 0));
  }
  Input::Up(0, Pixel(0, 0));
  Loop::Steps(2);
  // The first 5 units are not reported. After that, 5 to 20 gives 15, 20 to 100 gives 80, and the
  // way back gives -100. The finger ends over x, where it began, and still there is no click.
  EXPECT_EQ(view->heard, "take by 15 by 80 by -100 end over x");
  EXPECT_EQ(clicks, 0);
  view->heard.clear();
  Input::Move(0, Pixel(100, 0));
  Input::Scroll(-2);
  Loop::Step(.1);
  // The wheel goes to the taker around whatever lies under the pointer, here y, without any finger
  // down.
  EXPECT_EQ(view->heard, "wheel -2");
}

TEST_F(Stage, TheCanvasFitsTheScreen) {
  struct {
    int width, height, manual;
  } cases[] = {{1920, 1080, 540}, {2400, 1080, 540}, {1024, 768, 720}, {1280, 960, 720}};
  for (auto& c : cases) {
    Loop::Reset();
    Screen::SetSize(c.width, c.height);
    auto root = Show(R"(<panel><sprite name="back" size="960,540" edges="left,right,top,bottom"/>
                               <sprite name="corner" size="40,40" at="-460,250" edges="left,top"/></panel>)");
    EXPECT_EQ(UIRoot::Current()->ManualHeight(), c.manual);
    glm::vec2 canvas = UIRoot::Canvas();
    glm::vec2 corner = root->Find("corner")->LocalPosition();
    EXPECT_LT(glm::distance(root->Find("back")->Get<Sprite>()->Size(), canvas), .01f);
    // At 960×540 the corner sprite touches the left and top edges, its middle 20 from both. It
    // must keep that distance on any canvas: at a width of 1200 its x is 20 - 600 = -580.
    EXPECT_LT(glm::distance(corner, glm::vec2(20 - canvas.x / 2, canvas.y / 2 - 20)), .01f);
    EXPECT_NEAR(root->Find("corner")->Position().y, 1 - 20 * 2 / canvas.y, 1e-5);  // the interface is 2 units high
  }
}

TEST_F(Stage, AStillFrameDoesNothingAndAChangePaintsOnlyWhatChanged) {
  std::string rows;
  for (int i = 0; i < 50; ++i)
    rows += fmt::format(R"(<object at="0,{}"><sprite sprite="row" size="600,64"/><sprite sprite="金币" at="-250,0"/>
      <label text="名字" at="-100,10"/><label text="{}" field="count" at="-100,-10"/><button size="92,40" sprite="button_honey_small" text="领取"/></object>)",
                        i * 72, i);
  auto root = Show("<panel>" + rows + "</panel>");
  // Lets the first painting finish, so that the next frame is a still one.
  Loop::Step(.1);
  auto work = [] {
    Loop::Step(.1);
    return UIRoot::LastWork();
  };
  EXPECT_EQ(work().painted, 0);
  // Static, because the hook is a plain function pointer and its lambda can capture nothing. The
  // flag below is static too, so the hooks are installed once even if the test is repeated.
  static int allocations;
  static const bool counting = __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
  EXPECT_TRUE(counting);
  // Set to 0 right before the step, so that allocations made by the checks above do not count.
  allocations = 0;
  Loop::Step(.1);
  EXPECT_EQ(allocations, 0);
  auto labels = root->GetAllInChildren<Label>();
  for (int i = 0; i < 10; ++i) labels[i]->SetText(fmt::format("{}", 100 + i));
  UIRoot::Work w = work();
  EXPECT_EQ(w.painted, 10);
  // New text repaints its ten labels in place; the lists they belong to are not put together
  // again.
  EXPECT_EQ(w.built, 0);
  root->Child(0)->SetLocalPosition({5, 0, 0});
  // Moving the parent touches everything below it: 50 rows with two sprites, two labels, and a
  // button that has a picture and a text, which makes 6 each.
  EXPECT_EQ(work().painted, 300);
  DrawList::Counted() = {};
  Loop::Step(.1);
  EXPECT_EQ(DrawList::Counted().calls, 0) << "what shows already is not drawn again";
  root->Child(0)->SetLocalPosition({0, 0, 0});
  Loop::Step(.1);
  EXPECT_GT(DrawList::Counted().calls, 0);
}
