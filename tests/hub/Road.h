#pragma once
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "hub/MainGameController.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"
#include "ui/StaticModelController.h"

// Somebody in front of the screen, and a server that keeps its players: what a road through the game begins with.
struct Journey : Session {
  enum Scenes { Plain, Whole };  // whole ones for who goes into battles or sees stages
  explicit Journey(Scenes scenes = Plain) : scenes_(scenes) {}

  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    ScreenHooks::checkHideTop.Set(&StaticModelController::CheckHideTop);  // its buttons are pressed
    Screen::SetSize(960, 540);
    templates.clear();
    if (scenes_ == Plain)
      templates["scenes/Main"] = "<object name='UIManager' layer='UI'><UIRoot/><UIManager/></object>";
    Template::Forget();
    Enter("Main");
    KeepPlayers();
  }
  void Begin(const std::string& as) { Play(as), OpenHub(); }
  void OpenHub() {
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
    ASSERT_TRUE(person.Sees("任务", 10)) << Texts();
    person.Wait(1);
  }
  void TapAt(int x, int y) { person.TapAt(UIRoot::Current()->ToPixel({x - 480, 270 - y})); }  // as the look measures
  void Back() {
    TapAt(38, 28);
    person.Wait(1);
  }

 private:
  Scenes scenes_;
};

// What a player presses from the hub on, and what is still there when the server has started anew:
//   TEST_F(Road, TheChestStaysOpen) { person.Tap("任务"); …; Restart(); person.Tap("任务"); … }
struct Road : Journey {
  void SetUp() override { Journey::SetUp(), Begin("level60"); }
  void Confirm() {
    ASSERT_TRUE(person.Sees("恭喜获得", 8)) << Texts();
    person.Wait(0.7);  // it has come to rest
    person.Tap("确定");
    person.Wait(1);
  }
  // Takes something, sees it in the pop-up and closes that.
  void Claim(const std::string& button) {
    ASSERT_TRUE(person.Tap(button)) << button << " among " << Texts();
    Confirm();
  }
};
