/*
 * Puts small widgets on a stage from lines of markup, taps and holds them through made-up input,
 * and compares their state with exact numbers. Input is taken up by the frame loop, so a test
 * steps the loop between an act and its check. Callbacks report through Say, and Said() empties
 * that log, so a check sees what came since the one before.
 */
#include "engine/Clock.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiStage.h"
#include "ui/ClickEffect.h"
#include "ui/FastCountInputer.h"
#include "ui/Frames.h"
#include "ui/LoopScrollView.h"
#include "ui/UISwitch.h"

namespace {
struct SmallWidgetsTest : UiStage {
  std::string said;
  void Say(const std::string& what) { said += what + " "; }
  std::string Said() { return std::exchange(said, ""); }
  static void Wait(double seconds) {
    for (double t = 0; t < seconds - 0.001; t += 0.05) Loop::Step(0.05);
  }
};

TEST_F(SmallWidgetsTest, ACountIsPickedByHolding) {
  auto inputer = Show(R"(<object class="FastCountInputer"><label field="useCountLabel"/>
    <button field="minusOneBtn" at="-100,0" sprite="minus" size="40"/>
    <button field="addOneBtn" at="100,0" sprite="plus" size="40"/></object>)")
                     ->GetInChildren<FastCountInputer>();
  inputer->OnUseCountChanged = [&](int count) { Say(std::to_string(count)); };
  Tap(100, 0);
  EXPECT_EQ(Said(), "1 ");  // there is nothing more: told all the same
  inputer->InitMaxCount(500);
  Tap(100, 0);
  Tap(100, 0);  // right after the first
  Tap(-100, 0);
  EXPECT_EQ(Said(), "2 3 2 ");

  auto hold = [&](float x, int frames) {
    Input::Down(0, Pixel(x, 0));
    for (int i = 0; i < frames; ++i) Loop::Step(0.01);
    Input::Up(0, Pixel(x, 0));
    Loop::Steps(3);
  };
  // A frame lasts 0.01 s here, so 45 of them stay below the 0.5 s after which a held button
  // repeats, and it counts once.
  hold(100, 45);
  EXPECT_EQ(Said(), "3 ");
  hold(100, 75);  // at once, after 0.5 s, then 0.11 s later
  EXPECT_EQ(Said(), "4 5 6 7 ");
  // Eight seconds at one count in 0.11 s would give about 70, so reaching 500 shows that holding
  // speeds up; the maximum then stops it.
  hold(100, 800);
  EXPECT_EQ(inputer->useCount, 500);
  Said();
  hold(-100, 300);
  int before = 500, most = 0;
  std::istringstream counts(Said());
  // Reads the told counts one by one and keeps the largest fall between two neighbours.
  for (int count; counts >> count; before = count) most = std::max(most, before - count);
  EXPECT_EQ(most, 3);
  inputer->InitMaxCount(8);
  inputer->useCount = 5;
  inputer->OnClickPlusButtonByCount(10);
  EXPECT_EQ(inputer->useCount, 8);
}

TEST_F(SmallWidgetsTest, ALongListUsesTheCellsOfAFewPages) {
  auto page = Show(R"(<scrollView size="200,160"><loopScrollView itemSize="200"/>
    <object name="page" class="PageItem"><object field="grid"><Grid cell="20" perLine="1"/>
      <label field="childItem"/></object></object></scrollView>)");
  auto list = page->GetInChildren<LoopScrollView>();
  auto item = page->Find("page")->Get<PageItem>();
  std::set<int> shown;
  auto show = [&](int count) {
    shown.clear();
    return list->Show<Label>(item, count, [&](Label& cell, int index) {
      cell.SetText(index);
      shown.insert(index);
    });
  };
  EXPECT_EQ(show(0), 0);
  // A page holds ten rows of 20 in its 200 units, and Show returns the pages needed: 25 rows make
  // three.
  EXPECT_EQ(show(10), 1);
  EXPECT_EQ(list->Object().ChildCount(), 1);
  EXPECT_EQ(show(25), 3);
  // Two pages are enough for a view 160 high, so rows 20 to 24 are not filled yet.
  EXPECT_EQ(list->Object().ChildCount(), 2);
  EXPECT_EQ(*shown.rbegin(), 19);
  auto view = page->GetInChildren<ScrollView>();
  auto scrollThrough = [&](int steps) {
    for (int i = 0; i < steps; ++i) {
      view->MoveBy({0, 20});
      Loop::Step(0.01);
      const Box in = view->Area();
      for (float at = in.bottom + 30; at < in.top - 10; at += 20) {  // no gap where a row should be
        const auto rows = list->Object().GetAllInChildren<Label>();
        EXPECT_TRUE(std::ranges::any_of(
            rows, [&](auto& row) { return std::abs(view->Object().ToLocal(row->Object().Position()).y - at) <= 10; }))
            << i << " " << at;
      }
    }
  };
  scrollThrough(16);
  EXPECT_EQ(shown.size(), 25u);
  EXPECT_EQ(list->Object().GetAllInChildren<Label>().size(), 15u);  // the last page has five
  show(25);
  EXPECT_EQ(view->Value(), 0);  // a new list begins at its start
  view->SetSize({200, 450});    // higher than two pages
  show(60);
  scrollThrough(36);
}

TEST_F(SmallWidgetsTest, TapsSparkAndAShineFollowsTheFinger) {
  auto root = Show("");
  root->Add<ClickEffect>();
  ClickEffect::effectEnable() = false;
  Tap(0, 0);
  EXPECT_EQ(root->ChildCount(), 0);
  ClickEffect::effectEnable() = true;
  Input::Down(0, Pixel(10, 20));
  Loop::Step(0.01);
  EXPECT_EQ(root->ChildCount(), 2);
  SceneObject* shine = root->Child(1);
  EXPECT_EQ(shine->LocalPosition(), glm::vec3(10, 20, 0));
  // Moved by hand, to show that the shine adds the finger's way to its place instead of jumping to
  // the finger: 100 + 5 and 0 - 3.
  shine->SetLocalPosition({100, 0, 0});
  Input::Move(0, Pixel(15, 17));
  Loop::Step(0.01);
  EXPECT_EQ(shine->LocalPosition(), glm::vec3(105, -3, 0));
  Input::Up(0, Pixel(15, 17));
  for (int i = 0; i < 100; ++i) Loop::Step(0.01);
  // The shine is put to sleep and kept, so the one child left is the shine.
  EXPECT_FALSE(shine->Active());
  EXPECT_EQ(root->ChildCount(), 1);  // the spark has ended itself
}

TEST_F(SmallWidgetsTest, ASwitchShowsItsValue) {
  auto one = Show(R"(<switch size="64,34" falsePressedSprite="held"/>)")->GetInChildren<UISwitch>();
  // Reads the value while the click is told, so "off" after the first tap shows that the value
  // changes before the listeners hear of it.
  one->onClick.Add([&] { Say(one->Value() ? "on" : "off"); });
  auto sprite = one->Get<Sprite>();
  EXPECT_EQ(sprite->Name(), "switch_on");
  Tap(0, 0);
  EXPECT_EQ(Said() + sprite->Name(), "off switch_off");
  // The switch is off now, hence the sprite for a false value held down.
  Input::Down(0, Pixel(0, 0));
  Loop::Steps(2);
  EXPECT_EQ(sprite->Name(), "held");
  Input::Up(0, Pixel(0, 0));
  Loop::Steps(2);
  EXPECT_EQ(Said() + sprite->Name(), "on switch_on");
}

// What lies over the list, beside it and under it, on a window of 4:3.
TEST_F(SmallWidgetsTest, APageTakesTheHeightThatIsThere) {
  Screen::SetSize(960, 720);
  auto page = Show(R"(<sheet paper="812,452">
    <label name="over" at="200,160" size="200,30"/>
    <scrollView name="list" at="200,0" size="300,280"/>
    <button name="under" at="200,-200" size="200,52"/>
    <sprite name="beside" at="-200,-25" size="60,60"/>
    <window size="400,236"><button name="inWindow" at="0,-80" size="99,44"/></window></sheet>)");
  auto y = [&](const char* name) { return page->Find(name)->LocalPosition().y; };
  auto look = [&] {
    return fmt::format("{} {} {} {} {}", y("over"), page->Find("list")->Get<Panel>()->ClipSize().y, y("under"),
                       y("beside"), page->GetInChildren<WindowFrame>()->Object().Find("inWindow")->LocalPosition().y);
  };
  // The window is 180 higher than the 540 set below: the list gains all of it, what lies over and
  // under it moves outwards by half, 90, and what lies beside it or in a window stays.
  EXPECT_EQ(look(), "250 460 -290 -25 -80");
  Screen::SetSize(960, 540);  // the window is made lower
  Loop::Steps(2);
  EXPECT_EQ(look(), "160 280 -200 -25 -80");
}
}  // namespace
