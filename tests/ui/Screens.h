#pragma once
#include <map>

#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "Stepped.h"
#include "ui/RemoteTemplates.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

// Tests of screens without a display: templates of the test come before the shipped ones, and what the screens did can be read as text.
struct Screens : Stepped {
  inline static std::map<std::string, std::string> templates;
  inline static std::string said;
  static void Say(const std::string& what) { said += what + " "; }
  static std::string Said() { return std::exchange(said, ""); }

  void SetUp() override {
    Stepped::SetUp();
    Clock::SetDevice(1'800'000'000'000, 0);  // dates follow the steps
    said.clear();
    ScreenHooks::checkHideTop.Set(nullptr);  // the top bar has tests of its own
    templates = {
        {"scenes/BeginGame", "<object name=\"UIManager\"><UIManager isInGame=\"false\"/></object>"},
        {"scenes/Main", "<object name=\"UIManager\"><UIManager/></object>"},
        {"scenes/Fight", "<object name=\"UIManager\"><UIManager/></object>"},
    };
    Template::SetSource([](const std::string& path) {
      auto it = templates.find(path);
      return it != templates.end() ? std::optional(it->second) : Content::Read("templates/" + path + ".xml");
    });
  }
  void TearDown() override {
    Template::SetSource(nullptr);
    Stepped::TearDown();
  }

  static void Enter(const std::string& scene) {
    Scenes::Load(scene);
    Loop::Steps(3);
  }
  // The views that show, from back to front.
  static std::string Shown() {
    std::string names;
    for (auto& o : UIManager::getGameObject()->Children())
      if (o->Active() && !o->Get<UIloadingView>() && !(o->Get<Panel>() && o->Get<Panel>()->Toast()))
        names += (names.empty() ? "" : " ") + Name(*o);
    return names;
  }
  // The texts that are there, from back to front; a Person tells which can be read.
  static std::string Texts(SceneObject* under = UIManager::getGameObject()) {
    std::string texts;
    for (auto& label : under->GetAllInChildren<Label>())
      if (!label->Text().empty()) texts += (texts.empty() ? "" : "|") + label->Text();
    return texts;
  }
  // Presses a button by its caption, the frontmost one, without a finger: for templates that a test writes itself. In
  // front of the game's own screens a Person taps.
  static void Tap(const std::string& caption) {
    auto buttons = UIManager::getGameObject()->GetAllInChildren<Button>();
    auto it = std::find_if(buttons.rbegin(), buttons.rend(),
                           [&](auto& b) { return b->Caption() && b->Caption()->Text() == caption; });
    ASSERT_NE(it, buttons.rend()) << "no button " << caption << " among " << Texts();
    (*it)->Clicked({});
  }
  static std::string Children() {
    std::string names;
    for (auto& o : UIManager::getGameObject()->Children())
      if (!o->Get<UIloadingView>()) names += Name(*o) + " ";
    return names;
  }

 private:
  static std::string Name(const SceneObject& o) { return o.name.substr(0, o.name.find('(')); }
};
