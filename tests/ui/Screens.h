#pragma once
#include <map>

#include "engine/Scenes.h"
#include "Stepped.h"
#include "ui/RemoteTemplates.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

// Tests of screens without a display: templates come from a map, and what the screens did can be read as text.
struct Screens : Stepped {
  inline static std::map<std::string, std::string> templates;
  inline static std::string said;
  static void Say(const std::string& what) { said += what + " "; }
  static std::string Said() { return std::exchange(said, ""); }

  void SetUp() override {
    Stepped::SetUp();
    said.clear();
    templates = {
        {"scenes/BeginGame", "<object name=\"UIManager\"><UIManager isInGame=\"false\"/></object>"},
        {"scenes/Main", "<object name=\"UIManager\"><UIManager/></object>"},
        {"scenes/Fight", "<object name=\"UIManager\"><UIManager/></object>"},
        {"UIPrefab/Common/Mask",
         "<object class=\"UIloadingView\"><object field=\"spMask\"/><object field=\"spLoading\"/></object>"},
    };
    Template::SetSource([](const std::string& path) {
      auto it = templates.find(path);
      return it == templates.end() ? std::nullopt : std::optional(it->second);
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
      if (o->Active() && !o->Get<UIloadingView>()) names += (names.empty() ? "" : " ") + Name(*o);
    return names;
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
