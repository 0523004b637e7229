#pragma once
#include <filesystem>

#include "boot/Person.h"
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "hub/MainGameController.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"

// What a player presses from the hub on, and what is still there when the server has started anew:
//   TEST_F(Road, TheChestStaysOpen) { person.Tap("任务"); …; Restart(); person.Tap("任务"); … }
struct Road : Session {
  Person person{[] { Loop::Step(1 / 30.); }};

  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Screen::SetSize(960, 540);
    templates["scenes/Main"] = "<object name='UIManager' layer='UI'><UIRoot/><UIManager/></object>";
    Template::Forget("scenes/Main");
    Enter("Main");
    folder = OwnFolder("road");
    std::filesystem::remove_all(folder);
    Play("level60");
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.Sees("活动", 10)) << Texts();
    person.Wait(1);
  }
  void TearDown() override {
    Session::TearDown();
    std::filesystem::remove_all(folder);
  }
  void Restart() {
    local->game.CloseAll();
    local = nullptr;
    person.Wait(1);
    local = std::make_unique<server::LocalServer>(folder);
    ASSERT_TRUE(person.Sees("重新连接服务器成功", 60)) << Texts();
    person.Wait(3);
  }
  void TapAt(int x, int y) { person.TapAt(UIRoot::Current()->ToPixel({x - 480, 270 - y})); }
  void Back() {  // by the button at the upper left
    TapAt(38, 28);
    person.Wait(1);
  }
  // Presses what brings things, and closes the pop-up that shows them.
  void Claim(const char* button) {
    person.Tap(button);
    ASSERT_TRUE(person.Sees("恭喜获得", 5)) << button << Texts();
    person.Tap("确定");
    person.Wait(1);
  }
};
