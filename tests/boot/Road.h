#pragma once
#include "assets/ContentUpdate.h"
#include "config/DbUtil.h"
#include "engine/Files.h"
#include "engine/Settings.h"
#include "Person.h"
#include "server/game/LocalServer.h"
#include "state/Global.h"
#include "state/Hooks.h"
#include "ui/Screens.h"

// Tests of the way into the game, on a server of their own that is reached over real sockets.
struct Road : Screens {
  std::unique_ptr<server::LocalServer> local;
  Person person;

  void SetUp() override {
    Screens::SetUp();
    templates.clear();
    for (const std::string& folder : {DbUtil::path, std::string(ContentUpdate::kFolder)})
      Files::Private().Delete(folder);  // nobody has played here
    local = std::make_unique<server::LocalServer>("", 0);
    Settings::Set("accountService", local->accounts.webAddress + "/");
    Hooks::EnterHub.Set([] { Scenes::Load("Main"); });
  }
  void TearDown() override {
    local = nullptr;
    Screens::TearDown();
  }

  // To the login panel, without the film.
  void Begin() {
    Global->ignoreOp = true;
    Scenes::Load("BeginGame");
    ASSERT_TRUE(person.Sees("账号登录"));
    person.TapThing("checkPrivacy");
  }
  void LogIn(const std::string& name, const std::string& password) {
    person.TapThing("inputUserName"), person.Type(name);
    person.TapThing("inputPassword"), person.Type(password);
    person.Tap("登 录");
  }
  // The box has these words; it is closed by its button.
  void ReadAndClose(const std::string& words, const std::string& button = "确定") {
    ASSERT_TRUE(person.Sees(words)) << words << " among " << Texts();
    person.Wait(0.6);  // the box does not take a hasty tap
    ASSERT_TRUE(person.Tap(button));
    person.Wait(0.6);
  }
  bool IsReady() {
    return person.WaitFor([] { return Texts().find("正在") == std::string::npos && Person::Find("1服"); });
  }
};
