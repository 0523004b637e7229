/*
 * Drives the widgets with simulated fingers, keys and frames and checks what shows from outside:
 * positions, texts, the handlers called and the name a tap would meet. Layouts come as XML through
 * Show, which also runs one frame; after that the tests send input by Tap, Drag or Input itself
 * and step the loop before they look at the result. HearingView collects the events that a layout
 * names, and HeadItem records where a drag ended. Places are counted from the middle of a canvas
 * of 960 by 540, with y upwards.
 */
#include "engine/ui/Arrangement.h"
#include "engine/ui/CenterOnChild.h"
#include "engine/ui/DragDropItem.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/WrapContent.h"
#include "engine/Window.h"
#include "UiStage.h"

namespace {
using Widgets = UiStage;

// Layouts attach it by class="HearingView" and name its handlers in attributes such as
// change="OnTab". The handlers append to one string, so a test can check the order of the calls as
// well as what they brought.
class HearingView : public Component {
 public:
  std::string heard;
  HANDLER(OnTab, const UiEvent& e);
  HANDLER(OnText, const UiEvent& e);
  // Takes the text out, so that a second look tells only what was called since the first.
  std::string Heard() { return std::exchange(heard, ""); }
};
// Turning a off and then b on gives "a- b+ "; the space after the sign belongs in the expected
// string.
void HearingView::OnTab(const UiEvent& e) { heard += e.source->name + (e.on ? "+ " : "- "); }
void HearingView::OnText(const UiEvent& e) { heard += std::string(e.text) + "|"; }
COMPONENT(HearingView);

// Lists the active children in child order, not in order of place, as x,y pairs with a space after
// each. The g format drops needless zeros, so -5.0 reads -5.
std::string Places(const SceneObject& parent) {
  std::string places;
  for (auto& child : parent.Children())
    if (child->ActiveSelf()) places += fmt::format("{:g},{:g} ", child->LocalPosition().x, child->LocalPosition().y);
  return places;
}
}  // namespace

// Both panels use the group name tabs, yet a and other are on at the same time: a group reaches no
// further than its own screen. The toggle alone has no group, so a second tap turns it off again.
TEST_F(Widgets, OfAGroupOfTogglesOneIsOnAndShowsItsPanel) {
  auto root = Show(R"(<panel class="HearingView">
      <toggle name="a" at="-200,0" size="50,50" group="tabs" on="true" change="OnTab" shows="goods"/>
      <toggle name="b" size="50,50" group="tabs" change="OnTab" shows="gifts"/>
      <toggle name="alone" at="200,0" size="50,50" change="OnTab"/>
      <object name="goods"/><object name="gifts"/>
    </panel><panel><toggle name="other" at="300,200" group="tabs" on="true"/></panel>)");
  auto view = root->GetInChildren<HearingView>();
  auto shown = [&] { return std::pair(root->Find("goods")->Active(), root->Find("gifts")->Active()); };
  EXPECT_EQ(shown(), std::pair(true, false));
  Tap(-200, 0);  // it is on already
  EXPECT_EQ(view->Heard(), "");
  Tap(0, 0);
  // The order is fixed: the toggle that goes off is heard before the one that comes on.
  EXPECT_EQ(view->Heard(), "a- b+ ");
  EXPECT_EQ(shown(), std::pair(false, true));
  EXPECT_TRUE(root->Find("other")->Get<Toggle>()->IsOn()) << "another screen's group";
  Tap(200, 0), Tap(200, 0);
  EXPECT_EQ(view->Heard(), "alone+ alone- ");
  // SetQuietly still swaps the panels, but calls no handler.
  root->Find("a")->Get<Toggle>()->SetQuietly(true);
  EXPECT_EQ(view->Heard(), "");
  EXPECT_EQ(shown(), std::pair(true, false));
}

TEST_F(Widgets, GridsAndTablesPlaceWhatShows) {
  auto root = Show(R"(<panel>
    <grid name="lines" cell="10,20" perLine="2"><object/><object active="false"/><object/><object/></grid>
    <grid name="down" cell="10,20" perLine="2" flow="down"><object/><object/><object/></grid>
    <grid name="middle" cell="10,20" perLine="2" centred="true"><object/><object/><object/></grid>
    <table name="rows" gap="0,5"><tapArea size="50,30"/><tapArea active="false" size="9,9"/>
      <object><tapArea size="50,10" at="0,-5"/><tapArea size="50,10" at="0,-15"/></object><tapArea size="50,10"/></table></panel>)");
  // With two cells of 10 by 20 to a line the hidden child takes no cell: the three active ones get
  // 0,0, then 10,0, then a new line at 0,-20. Flowing down, the second goes below the first
  // instead. Centred, the block spans 10 by 20 between its outer cells' middles, so everything
  // shifts by -5,10.
  auto lines = root->Find("lines")->Get<Grid>();
  EXPECT_EQ(Places(lines->Object()), "0,0 10,0 0,-20 ");
  EXPECT_EQ(Places(*root->Find("down")), "0,0 0,-20 10,0 ");
  EXPECT_EQ(Places(*root->Find("middle")), "-5,10 5,10 -5,-10 ");
  // Rows follow by their measured height with 5 between. The first, 30 high, has its middle at -15
  // and ends at -30. The next starts at -35, and as its two parts hang from 0 to -20 below its
  // origin, the origin itself goes there. It ends at -55, so the last, 10 high from -60, has its
  // middle at -65.
  EXPECT_EQ(Places(*root->Find("rows")), "0,-15 0,-35 0,-65 ");

  // Cleared, filled and laid out in one call.
  lines->Object().DestroyChildren();
  for (const char* name : {"3", "1", "2"}) SceneObject::Create(name, &lines->Object());
  lines->before = [](const SceneObject& a, const SceneObject& b) { return a.name < b.name; };
  // Sorting by name changes the cells, not the order of the children: 3 was created first and is
  // listed first, but gets the third cell at 0,-20. The destroyed children must hold no cell any
  // more, though no frame has passed.
  lines->Reposition();
  EXPECT_EQ(Places(lines->Object()), "0,-20 0,0 10,0 ");
}

TEST_F(Widgets, AStripShowsWhereItGoesOn) {
  auto root = Show(R"(<panel><scrollView name="strip" way="horizontal" size="200,60">
      <grid name="grid" cell="60"><sprite size="60,60"/></grid></scrollView></panel>)");
  auto strip = root->Find("strip")->Get<ScrollView>();
  EXPECT_FALSE(root->Find("ScrollEnds"));  // all of it is in sight
  // Ten cells of 60 make 600 in a window of 200, so now there is something to scroll to.
  for (int i = 1; i < 10; ++i) root->Find("grid")->Get<Grid>()->AddRow(*root->Find("grid")->Child(0));
  // Paints the marks into a plain list of vertices, so no device is needed. Four vertices are
  // taken as one mark, and the sign of the first one's x tells its side.
  auto marksAt = [&](float place) {
    strip->SetValue(place);
    std::vector<Vertex> drawn;
    Painter painter;
    painter.out = &drawn;
    root->Find("ScrollEnds")->Get<Widget>()->Paint(painter);
    std::string sides;
    for (size_t i = 0; i < drawn.size(); i += 4) sides += drawn[i].at.x < 0 ? "left " : "right ";
    return sides;
  };
  EXPECT_EQ(marksAt(0), "right ");
  EXPECT_EQ(marksAt(.5f), "left right ");
  EXPECT_EQ(marksAt(1), "left ");
}

TEST_F(Widgets, AScrollViewFollowsTheFingerGoesOnAndStopsAtItsEnds) {
  auto root = Show(R"(<panel><scrollView name="list" size="200,100" bar="scroll">
      <grid name="grid" cell="200,40"  perLine="1"><tapArea name="row" size="200,40"/></grid></scrollView></panel>)");
  auto list = root->Find("list")->Get<ScrollView>();
  auto grid = root->Find("grid")->Get<Grid>();
  std::string heard;
  list->onDragStarted.Add([&] { heard += "start "; });
  list->onDragFinished.Add([&] { heard += "end "; });
  EXPECT_EQ(list->Value(), 0);
  EXPECT_TRUE(list->AtEnd());
  // Ten rows of 40 make 400 in a window of 100, which leaves 300 to scroll. With a single row
  // there was nothing to scroll, so Value was 0 and AtEnd was true together.
  for (int i = 1; i < 10; ++i) grid->AddRow(*grid->Object().Child(0));
  list->ResetPosition();
  EXPECT_FALSE(list->AtEnd());
  const float top = list->Object().LocalPosition().y;
  EXPECT_EQ(At(0, 45), "row");

  // Leaves the finger down, so that the held state can be looked at; the caller must send
  // Input::Up itself. From -40 to 40 it moves in five frames of 16 units, which is why 80 is
  // checked to within 16.1.
  auto drag = [](float from, float to) {
    Input::Down(0, Pixel(0, from));
    Loop::Step(1 / 60.);
    for (int i = 1; i <= 5; ++i)
      Input::Move(0, Pixel(0, from + (to - from) * static_cast<float>(i) / 5)), Loop::Step(1 / 60.);
  };
  drag(-40, 40);
  EXPECT_NEAR(list->Object().LocalPosition().y, top + 80, 16.1);  // the first bit tells a drag from a tap
  EXPECT_EQ(At(0, 0).substr(0, 3), "row") << "the region stays while its content moves";
  // The window reaches from -50 to 50, so a row that has moved above it cannot be tapped.
  EXPECT_EQ(At(0, 60), "");
  const float held = list->Object().LocalPosition().y;
  Input::Up(0, Pixel(0, 40));
  Loop::Steps(10);
  EXPECT_GT(list->Object().LocalPosition().y, held + 20) << "it goes on";
  // Four seconds let the glide run out: drag and glide together give one start and one end.
  Loop::StepFor(4);
  EXPECT_EQ(heard, "start end ");

  list->SetValue(1);
  EXPECT_TRUE(list->AtEnd());
  EXPECT_FLOAT_EQ(list->Object().LocalPosition().y, top + 300);
  drag(-40, 40);  // beyond the end it yields less, and comes back
  // The finger travels 80 as before, but the content passes its end at 300 by no more than 10 to
  // 45.
  EXPECT_GT(list->Object().LocalPosition().y, top + 310);
  EXPECT_LT(list->Object().LocalPosition().y, top + 345);
  Input::Up(0, Pixel(0, 40));
  Loop::StepFor(2);
  EXPECT_NEAR(list->Object().LocalPosition().y, top + 300, .1);

  list->ScrollTo(*grid->Object().Child(0));
  EXPECT_NEAR(list->Value(), 0, 1e-5);
}

TEST_F(Widgets, TextIsTypedAsOnADesktop) {
  auto root = Show(R"(<panel class="HearingView">
    <inputField name="field" size="200,40" limit="6" hint="名字" change="OnText" label="word"/></panel>)");
  auto view = root->GetInChildren<HearingView>();
  auto field = root->Find("field")->Get<InputField>();
  auto label = field->Object().GetInChildren<Label>();
  auto type = [](const std::string& text) { Input::Type(text), Loop::Steps(2); };
  auto press = [](Input::Key key) { Input::Press(key), Loop::Steps(2); };
  type("x");
  EXPECT_EQ(field->Text(), "") << "it was not tapped yet";
  EXPECT_EQ(label->Text(), "名字");
  Tap(0, 0);
  type("小桃");
  type("😀[-]");  // an emoji counts as two
  // The limit is 6: two characters, two for the emoji, then [ and - fill it, and ] is dropped. The
  // handler gets the whole text each time, not just what was added.
  EXPECT_EQ(view->Heard(), "小桃|小桃😀[-|");
  // Two steps left put the caret between the emoji and [. One Backspace then removes the emoji
  // whole, although it counts as two.
  press(Input::Key::Left), press(Input::Key::Left);
  press(Input::Key::Backspace);
  EXPECT_EQ(field->Text(), "小桃[-");
  // What is being composed is shown by the label at the caret but is not yet part of Text();
  // typing 你 then takes its place.
  Input::Compose("ni"), Loop::Steps(2);
  EXPECT_EQ(label->Text(), "小桃ni[-");
  press(Input::Key::Backspace);  // changes what is composed, not the text
  EXPECT_EQ(field->Text(), "小桃[-");
  type("你");
  EXPECT_EQ(label->Text(), "小桃你[-");
  press(Input::Key::SelectAll), press(Input::Key::Cut);
  EXPECT_EQ(field->Text(), "");
  EXPECT_EQ(Window::Clipboard(), "小桃你[-");
  // From here the label shows a dot for each character, five for 小桃你[-, while Text() and onSubmit
  // still give the real text.
  field->password = true;
  press(Input::Key::Paste);
  EXPECT_EQ(label->Text(), "●●●●●");
  std::string sent;
  field->onSubmit.Add([&sent](InputField& of) { sent = of.Text(); });
  // The typed text has to be taken before the key of the same frame, or x would be missing from
  // what is sent.
  Input::Type("x"), press(Input::Key::Enter);  // both in one frame
  EXPECT_EQ(sent, "小桃你[-x");
  press(Input::Key::Backspace);
  press(Input::Key::SelectAll);
  Window::SetClipboard("");
  press(Input::Key::Copy);
  EXPECT_EQ(Window::Clipboard(), "") << "a password stays where it is";
  // Typing over a selection replaces it, so the field reads y, then y again, then yz. The ! comes
  // just before the tap elsewhere and still counts; the x after it finds no field listening.
  type("y"), press(Input::Key::SelectAll), type("y"), type("z");
  Input::Type("!"), Tap(300, 200);  // both in one frame
  type("x");
  EXPECT_EQ(field->Text(), "yz!");
}

TEST_F(Widgets, KeysLeadThroughAForm) {
  auto root = Show(R"(<panel class="HearingView"><inputField name="name" size="200,40"/>
    <inputField name="hidden" active="false" size="200,40"/>
    <inputField name="word" at="0,-60" size="200,40" submit="OnText"/></panel>)");
  Tap(0, 0);
  // Tab goes from name to word, passing over the inactive field between them, and from word round
  // to name, where a is added to ann. The two Enters after that give one submit, with the text of
  // word.
  for (auto [text, key] : {std::pair("ann", Input::Key::Tab),
                           {"secret", Input::Key::Tab},
                           {"a", Input::Key::Enter},
                           {"", Input::Key::Enter}})
    Input::Type(text), Input::Press(key), Loop::Steps(2);
  EXPECT_EQ(root->Find("name")->Get<InputField>()->Text(), "anna");
  EXPECT_EQ(root->GetInChildren<HearingView>()->Heard(), "secret|");
}

namespace {
// What the team editor does: heads go into slots, one that must stay refuses.
class HeadItem : public DragDropItem {
 public:
  // When set, the base class does not hear of the press, so no drag begins and `over` keeps its
  // value.
  bool refuses = false;
  std::string over;
  void OnPress(bool pressed) override {
    if (!refuses) DragDropItem::OnPress(pressed);
  }
  void OnDragDropRelease(Ref<SceneObject> surface) override {
    over = surface ? surface->name : "nothing";
    // `parent` is set before the base class settles the item, and the position after it: being
    // relative to the slot, zero puts the item in the slot's middle.
    if (over == "slot") parent = surface;
    DragDropItem::OnDragDropRelease(surface);
    if (over == "slot") Object().SetLocalPosition({0, 0, 0});
  }
};
COMPONENT(HeadItem, DragDropItem::DescribeDrag(a));

// Takes points counted from the middle of the canvas, at least one. Each gets one frame, so a
// wider gap between them makes a faster stroke; the last two frames let the release settle.
void Drag(std::vector<glm::vec2> points) {
  Input::Down(0, points[0] + glm::vec2(480, 270));
  Loop::Step(1 / 60.);
  for (glm::vec2 p : points) Input::Move(0, p + glm::vec2(480, 270)), Loop::Step(1 / 60.);
  Input::Up(0, points.back() + glm::vec2(480, 270));
  Loop::Steps(2);
}
}  // namespace

TEST_F(Widgets, AHeadIsCarriedIntoASlotOrReturns) {
  auto root = Show(R"(<panel>
    <scrollView name="list" at="-200,0" size="100,300"><grid name="heads" cell="100,100" perLine="1">
      <tapArea name="1" class="HeadItem" restriction="horizontal" size="90,90"/><tapArea name="2" size="90,90"/>
      <tapArea size="90,90"/><tapArea size="90,90"/><tapArea size="90,90"/></grid></scrollView>
    <tapArea name="slot" at="200,0" size="100,100"/></panel>)");
  auto head = root->GetInChildren<HeadItem>();
  auto list = root->Find("list"), heads = root->Find("heads"), slot = root->Find("slot");
  // The list's window reaches from y 150 to -150, so the first cell of 100 has its middle at 100.
  // Five cells make 500 in a height of 300, which leaves room to scroll.
  const glm::vec2 first(-200, 100);
  const float top = list->LocalPosition().y;
  int clicks = 0;
  head->Get<TapArea>()->onClick.Add([&] { ++clicks; });

  // The horizontal restriction leaves a stroke along the list to the scroll view; a sideways one,
  // as below, carries the head.
  Drag({first, {-200, 150}, {-200, 200}});  // a stroke upwards scrolls
  EXPECT_GT(list->LocalPosition().y, top);
  EXPECT_EQ(head->Object().Parent(), heads.get());
  list->Get<ScrollView>()->ResetPosition();

  head->refuses = true;
  Drag({first, {0, 100}, {200, 0}});
  EXPECT_EQ(head->over, "");
  head->refuses = false;
  Drag({first, {0, 100}, {0, 200}});
  EXPECT_EQ(head->over, "nothing");
  EXPECT_EQ(At(first.x, first.y), "1") << "back at its place";
  Drag({first, {0, 100}, {200, 0}});
  EXPECT_EQ(head->Object().Parent(), slot.get());
  EXPECT_EQ(At(200, 0), "1") << "it can be taken again";
  EXPECT_EQ(At(first.x, first.y), "2") << "the others moved up";
  // A press that turned into a scroll or a carry must not count as a click as well.
  EXPECT_EQ(clicks, 0);

  Drag({{200, 0}, {100, 0}, {0, 100}});
  EXPECT_EQ(At(200, 0), "1") << "back also where no grid puts it";
  // With cloneOnDrag the finger carries a copy while the head stays, so a copy left behind would
  // make the count 2.
  head->cloneOnDrag = true;
  Drag({{200, 0}, {100, 0}, {0, 100}});
  EXPECT_EQ(root->GetAllInChildren<HeadItem>().size(), 1) << "a copy that found no place is gone";
  head->cloneOnDrag = false;

  // In pixels this is the slot's middle, 480 + 200, and then 80 to the left: enough to carry the
  // head, with the finger still down.
  Input::Down(0, {680, 270}), Loop::Step(1 / 60.);
  Input::Move(0, {600, 270}), Loop::Step(1 / 60.);
  ASSERT_TRUE(head->Carried());
  root->Destroy();  // its screen closes under the finger
  Input::Up(0, {600, 270}), Loop::Steps(2);
  EXPECT_FALSE(head) << "nothing hangs over the next screen";
}

TEST_F(Widgets, FewObjectsShowALongList) {
  auto root = Show(R"(<panel><scrollView name="list" size="100,200">
    <object name="rows"><tapArea size="100,200"/><tapArea size="100,200"/></object></scrollView></panel>)");
  auto list = root->Find("list")->Get<ScrollView>();
  auto rows = root->Find("rows")->Add<WrapContent>();
  // Rows count downwards from 0 to -4, which makes five for two objects. The callback names an
  // object after its row, so row -3 answers to 3.
  rows->itemSize = 200, rows->minIndex = -4;
  rows->onInitializeItem.Set([](SceneObject& o, int, int real) { o.name = std::to_string(-real); });
  rows->SortChildren();
  list->ResetPosition();
  std::string seen;
  for (int i = 0; i < 40; ++i) {
    // A row is noted once while it stays under the probe. The probe sits at 3 and not at 0,
    // because after five steps of 20 the edge between two rows of 200 lies right on 0. The 40
    // steps make 800, four rows, and no frame passes between them, so the objects must change rows
    // within MoveBy.
    if (std::string now = At(0, 3); !seen.ends_with(now)) seen += now;
    list->MoveBy({0, 20});
  }
  EXPECT_EQ(seen, "01234");
  EXPECT_EQ(rows->Object().ChildCount(), 2);
  for (int i = 0; i < 40; ++i) list->MoveBy({0, -20});
  EXPECT_EQ(At(0, 0), "0");
}

TEST_F(Widgets, AListStandsWithOneChildInItsMiddle) {
  auto root =
      Show(R"(<panel><scrollView name="list" way="horizontal" size="300,100"><grid name="cards" class="CenterOnChild"
    cell="200,100"><tapArea name="a" size="190,90"/><tapArea name="b" size="190,90"/><tapArea name="c" size="190,90"/></grid>
    </scrollView></panel>)");
  auto center = root->GetInChildren<CenterOnChild>();
  std::string heard;
  // Listening starts after Show, so what the list does in its first frame is not heard.
  center->onCenter.Add([&](SceneObject& o) { heard += o.name; });
  // The stroke covers 60, less than half of a cell of 200, and still moves the list on to the next
  // card.
  Drag({{100, 0}, {60, 0}, {40, 0}});  // a short flick is enough
  Loop::StepFor(2);
  EXPECT_EQ(At(0, 0), "b");
  center->CenterOn(root->Find("c").get());
  Loop::StepFor(2);
  EXPECT_EQ(heard, "bc");
}

TEST_F(Widgets, ChoicesAndShares) {
  auto root = Show(
      R"(<panel class="HearingView"><dropDown name="names" at="0,200" size="200,40" items="甲,乙,丙" change="OnText"/>
    <tapArea name="below" size="200,160" at="0,90"/><slider name="volume" at="0,-100" size="200,10" value="0.5"/></panel>)");
  auto view = root->GetInChildren<HearingView>();
  auto names = root->Find("names")->Get<DropDown>();
  Tap(0, 200);
  // The open list lies over `below`, which spans y from 10 to 170, and must take the tap before
  // it. Once the choice has closed the list, the same place gives `below` again.
  Tap(0, 110);  // the second of the list
  EXPECT_EQ(view->Heard(), "乙|");
  EXPECT_EQ(names->Caption()->Text(), "乙");
  EXPECT_EQ(At(0, 110), "below");
  Tap(0, 200);
  Tap(300, -200);  // beside it: nothing is chosen
  EXPECT_FALSE(names->IsOpen());
  EXPECT_EQ(names->Choice(), 1);

  auto volume = root->Find("volume")->Get<Slider>();
  // The bar spans y from -95 to -105, so a tap 5 below it still counts. Along x it runs from -100
  // to 100: -50 is 50 of 200, or .25. The drag afterwards runs out to 500 and is held at 1, though
  // the finger has left the bar.
  Tap(-50, -110);
  EXPECT_FLOAT_EQ(volume->Value(), .25f);
  Drag({{-50, -100}, {0, -100}, {500, 0}});
  EXPECT_FLOAT_EQ(volume->Value(), 1);
}
