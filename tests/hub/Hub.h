#pragma once
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "hub/UIMainGameView.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"

// Tests of the hub as a player uses it, against the local server.
struct Hub : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    templates["UIPrefab/Window"] = "<panel/>";  // of windows that stand in for those of other features
    Screen::SetSize(960, 540);
  }
  void LogIn(const std::string& as) { Play(as); }
  static void Open() {
    UIManager::NextMoudle(New<MainGameController>());
    Loop::StepFor(2);
  }
  static Ref<UIMainGameView> hub() { return UIMainGameView::Instance(); }
  static std::string Stage() {  // who stands there
    std::string names;
    for (auto& place : hub()->teamObj->teamPosList)
      for (auto& child : place->Children())
        if (child->Active()) names += child->name + " ";
    return names;
  }
  static bool Dot(const Ref<Button>& button) { return button->Object().Child("RedPoint")->Active(); }
  static bool Shows(const Ref<Button>& button) { return button->Object().Active(); }
  static bool OnTop() { return UIManager::getCurrUIController() == hub()->controller; }
};
