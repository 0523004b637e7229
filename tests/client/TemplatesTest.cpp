/*
 * Walks the page templates under content/templates on three canvas sizes and turns each fault into
 * a test failure. Pages gathers their names from the folder and Views tells which view type
 * belongs to a screen's template, so that a page is walked together with the component that its
 * fields and handlers are looked up in. A second test holds templates with a window frame against
 * the window flag of their screen. The last one runs the walk over small snippets with known
 * faults, so that a walk that has stopped finding things shows up too.
 */
#include <filesystem>
#include <regex>
#include <set>

#include "client/TemplateWalk.h"
#include "engine/Content.h"
#include "engine/Report.h"
#include "engine/ui/Label.h"
#include "Stepped.h"
#include "ui/BaseController.h"
#include "ui/Frames.h"
#include "ui/ScreenType.h"

namespace {
using Templates = Stepped;

// Relative, so the tests have to run where content/ lies; the folder iterator throws when there is
// no such folder.
constexpr const char* kFolder = "content/templates";
// Compared with the first folder of a page's path alone: scenes/a/b.xml is left out, a folder of
// that name further down is not.
const std::set<std::string> kScenes{"effects", "scenes", "stages"};  // these hold no pages

// A template that asks its includer for something is seen there.
bool IsPart(const std::string& page) {
  // Braces around word characters alone, as in {title}, mark a question to the includer. Static,
  // so that the pattern is built once and not for every page.
  static const std::regex asks(R"(\{\w+\})");
  // A file that can't be read counts as no part. It stays among the pages, where loading it is put
  // to the test, and does not drop out unseen.
  return std::regex_search(Content::Read("templates/" + page + ".xml").value_or(""), asks);
}

std::vector<std::string> Pages() {
  std::vector<std::string> pages;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(kFolder)) {
    auto path = std::filesystem::relative(entry.path(), kFolder);
    if (entry.path().extension() == ".xml" && !kScenes.count(path.begin()->string()))
      if (std::string page = path.replace_extension().string(); !IsPart(page)) pages.push_back(page);
  }
  // Folders are listed in no set order; sorting keeps failures in the same order from run to run.
  std::ranges::sort(pages);
  return pages;
}

// A screen's template gets its view when the screen opens.
std::map<std::string, const ViewType*> Views() {
  // The keys must be spelled as Pages spells them, folder first and no extension, or a page is
  // walked without its view. Screens that make no controller, or one of another kind, are left
  // out. The controllers die within the loop; the map keeps only pointers to their view types.
  std::map<std::string, const ViewType*> views;
  for (const ScreenType* type : ScreenType::All())
    if (Rec<BaseController> made = type->make ? type->make() : nullptr)
      if (auto* screen = dynamic_cast<IEasyBaseController*>(made.get()))
        views["UIPrefab/" + screen->TemplatePath()] = &ViewType::Of(*type->view);
  return views;
}

// The view of the snippets that say class="WalkedView". It knows OnBuy but not OnSell, and wants a
// label_Name that those snippets do not hold, so both a missing handler and an unfilled field can
// be provoked.
class WalkedView : public Component {
  FIELD(Label, label_Name);
  HANDLER(OnBuy);
};
// Empty because the walk compares handler names and calls none.
void WalkedView::OnBuy() {}
COMPONENT(WalkedView);
}  // namespace

// Every fault names the template and the widget.
TEST_F(Templates, AllAreWholeAndFitTheirScreens) {
  const auto views = Views();
  for (const std::string& page : Pages()) {
    Rec<SceneObject> prototype = Template::Load(page);
    if (!prototype) {
      ADD_FAILURE() << LastReport();
      continue;
    }
    // A page that no screen names is not found here and is walked as the template stands.
    auto view = views.find(page);
    for (glm::vec2 canvas : {glm::vec2(960, 540), {960, 720}, {1200, 540}}) {
      // Each canvas gets a fresh clone, since a walk changes what it looks at: it binds fields,
      // lays things out and writes a character into empty labels, which a second walk would take
      // for real text.
      Rec<SceneObject> shown = prototype->CloneAsPrototype();
      // Has to come before the walk, whose constructor binds the fields and looks for the
      // handlers.
      if (view != views.end() && view->second->make) shown->Add(view->second->make());
      for (const std::string& fault : TemplateWalk(*shown, canvas).faults) ADD_FAILURE() << page << ": " << fault;
      if (testing::Test::HasFailure()) break;  // the other screens would say the same
    }
  }
  ResetReports();
}

// Else it would take the screen below away before it shows.
TEST_F(Templates, WhatLooksLikeAWindowOpensAsOne) {
  for (const ScreenType* type : ScreenType::All())
    if (const Rec<BaseController> made = type->make(); auto* screen = dynamic_cast<IEasyBaseController*>(made.get())) {
      const Rec<SceneObject> page = Template::Load("UIPrefab/" + screen->TemplatePath());
      // Only a frame on the root object makes a page a window. A page that does not load passes
      // here.
      EXPECT_TRUE(!page || !page->Get<WindowFrame>() || type->window)
          << type->name << ": its SCREEN line says no Window";
    }
}

TEST_F(Templates, TheWalkFindsWhatIsWrong) {
  // Two 60×40 buttons set 40 and 10 apart share 20×30, more than the slack of 3, so they overlap.
  // A 20×20 button inside one of 60×40 has 400 of its 2400 units, less than six tenths, and counts
  // as standing on a card. Hidden things are left out of the overlaps but not of the grounds and
  // tap sizes, hence the cases with active="false" that still expect a fault.
  struct {
    const char* xml;
    const char* fault;
  } cases[] = {
      {R"(<panel><label size="40,20" text="太长的文字"/></panel>)", "label: its text needs 90×22"},
      {R"(<panel><button size="60,40" text="太长的文字"/></panel>)", "button/Label: its text needs 110×26 of 60×40"},
      {R"(<panel><label size="60,20" fit="shrink" text="太长的文字"/></panel>)", ""},
      {R"(<panel><button name="a" size="60,40"/><button name="b" size="60,40" at="40,10"/></panel>)",
       "a and b overlap"},
      {R"(<panel><button name="a" size="60,40"/><button name="b" size="60,40" at="40,10" active="false"/></panel>)",
       ""},
      {R"(<panel><button name="a" size="60,40"/><button name="b" size="20,20" at="20,10"/></panel>)", ""},
      {R"(<panel><button name="a" size="60,40" at="470,0"/></panel>)", "a lies off a canvas of 960×540"},
      {R"(<panel><toggle on="true" shows="a" size="9,9"/><toggle shows="b" size="9,9" at="99,0"/><button name="a" size="60,40"/><button name="b" at="9,9" size="60,40"/></panel>)",
       ""},
      {R"(<panel><sprite sprite="panel_cream" size="90,40" depth="9" active="false"><label text="价格"/></sprite></panel>)",
       "sprite/label lies below its own ground sprite"},
      {R"(<panel><sprite sprite="panel_cream" size="90,40" depth="1"/><label/></panel>)",
       "label lies below its own ground sprite"},
      {R"(<panel><label name="a" text="价格"/><sprite sprite="panel_cream" size="90,40"/></panel>)",
       "a is covered by sprite"},
      {R"(<panel><label text="价格"/><sprite sprite="panel_cream" size="90,40" active="false"/></panel>)", ""},
      {R"(<panel><label text="价格"/><sprite sprite="white" size="90,2"/></panel>)", ""},
      {R"(<panel><button name="a" size="60,40"/><button name="b" size="60,40"/></panel>)", "a and b overlap"},
      {R"(<panel><sprite sprite="panel_cream" size="90,40"><Panel depth="9"/><label text="价格"/></sprite></panel>)",
       ""},
      {R"(<panel><object name="a" active="false"><TapArea click="OnBuy"/></object></panel>)", "a can't be tapped"},
      {R"(<panel><object><TapArea/><label text="价格"/></object></panel>)", ""},
      {R"(<panel clip="100,100"><button name="a" size="60,40" at="0,900"/></panel>)", ""},
      {R"(<panel class="WalkedView"><button click="OnBuy"/><button click="OnSell"/></panel>)",
       "no handler OnSell for button"},
      {R"(<panel class="WalkedView"/>)", "WalkedView.label_Name"},
  };
  for (auto& c : cases) {
    Rec<SceneObject> page = Template::Parse(c.xml, "case");
    std::string found;
    for (auto& fault : TemplateWalk(*page, {960, 540}).faults) found += fault + "; ";
    // An expected fault may stand among others; an empty one demands that the walk finds nothing
    // at all.
    if (*c.fault) EXPECT_NE(found.find(c.fault), found.npos) << c.xml << " → " << found;
    else EXPECT_EQ(found, "") << c.xml;
  }
}
