#include "engine/ui/Arrangement.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "engine/Window.h"
#include "UiStage.h"

namespace {
using Widgets = UiStage;

class HearingView : public Component {
 public:
  std::string heard;
  HANDLER(OnTab, const UiEvent& e);
  HANDLER(OnText, const UiEvent& e);
  std::string Heard() { return std::exchange(heard, ""); }
};
void HearingView::OnTab(const UiEvent& e) { heard += e.source->name + (e.on ? "+ " : "- "); }
void HearingView::OnText(const UiEvent& e) { heard += std::string(e.text) + "|"; }
COMPONENT(HearingView);

std::string Places(const SceneObject& parent) {
  std::string places;
  for (auto& child : parent.Children())
    if (child->ActiveSelf()) places += fmt::format("{:g},{:g} ", child->LocalPosition().x, child->LocalPosition().y);
  return places;
}
}  // namespace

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
  EXPECT_EQ(view->Heard(), "a- b+ ");
  EXPECT_EQ(shown(), std::pair(false, true));
  EXPECT_TRUE(root->Find("other")->Get<Toggle>()->IsOn()) << "another screen's group";
  Tap(200, 0), Tap(200, 0);
  EXPECT_EQ(view->Heard(), "alone+ alone- ");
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
  auto lines = root->Find("lines")->Get<Grid>();
  EXPECT_EQ(Places(lines->Object()), "0,0 10,0 0,-20 ");
  EXPECT_EQ(Places(*root->Find("down")), "0,0 0,-20 10,0 ");
  EXPECT_EQ(Places(*root->Find("middle")), "-5,10 5,10 -5,-10 ");
  EXPECT_EQ(Places(*root->Find("rows")), "0,-15 0,-35 0,-65 ");

  // Cleared, filled and laid out in one call.
  lines->Object().DestroyChildren();
  for (const char* name : {"3", "1", "2"}) SceneObject::Create(name, &lines->Object());
  lines->before = [](const SceneObject& a, const SceneObject& b) { return a.name < b.name; };
  lines->Reposition();
  EXPECT_EQ(Places(lines->Object()), "0,-20 0,0 10,0 ");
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
  for (int i = 1; i < 10; ++i) grid->AddRow(*grid->Object().Child(0));
  list->ResetPosition();
  EXPECT_FALSE(list->AtEnd());
  const float top = list->Object().LocalPosition().y;
  EXPECT_EQ(At(0, 45), "row");

  auto drag = [](float from, float to) {
    Input::Down(0, Pixel(0, from));
    Loop::Step(1 / 60.);
    for (int i = 1; i <= 5; ++i)
      Input::Move(0, Pixel(0, from + (to - from) * static_cast<float>(i) / 5)), Loop::Step(1 / 60.);
  };
  drag(-40, 40);
  EXPECT_NEAR(list->Object().LocalPosition().y, top + 80, 16.1);  // the first bit tells a drag from a tap
  EXPECT_EQ(At(0, 0).substr(0, 3), "row") << "the region stays while its content moves";
  EXPECT_EQ(At(0, 60), "");
  const float held = list->Object().LocalPosition().y;
  Input::Up(0, Pixel(0, 40));
  Loop::Steps(10);
  EXPECT_GT(list->Object().LocalPosition().y, held + 20) << "it goes on";
  Loop::StepFor(4);
  EXPECT_EQ(heard, "start end ");

  list->SetValue(1);
  EXPECT_TRUE(list->AtEnd());
  EXPECT_FLOAT_EQ(list->Object().LocalPosition().y, top + 300);
  drag(-40, 40);  // beyond the end it yields less, and comes back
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
  EXPECT_EQ(view->Heard(), "小桃|小桃😀[-|");
  press(Input::Key::Left), press(Input::Key::Left);
  press(Input::Key::Backspace);
  EXPECT_EQ(field->Text(), "小桃[-");
  Input::Compose("ni"), Loop::Steps(2);
  EXPECT_EQ(label->Text(), "小桃ni[-");
  EXPECT_EQ(field->Text(), "小桃[-");
  type("你");
  EXPECT_EQ(label->Text(), "小桃你[-");
  press(Input::Key::SelectAll), press(Input::Key::Cut);
  EXPECT_EQ(field->Text(), "");
  EXPECT_EQ(Window::Clipboard(), "小桃你[-");
  field->password = true;
  press(Input::Key::Paste);
  EXPECT_EQ(label->Text(), "●●●●●");
  press(Input::Key::SelectAll);
  Window::SetClipboard("");
  press(Input::Key::Copy);
  EXPECT_EQ(Window::Clipboard(), "") << "a password stays where it is";
  Tap(300, 200);
  type("x");
  EXPECT_EQ(field->Text(), "小桃你[-");
}
