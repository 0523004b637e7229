#pragma once
#include <filesystem>

#include "boot/Person.h"
#include "net/InnerSender.h"
#include "net/MessageServerController.h"
#include "net/Route.h"
#include "net/session/ServerObjectView.h"
#include "requests/ReqLogin.h"
#include "server/game/LocalServer.h"
#include "server/game/Secrets.h"
#include "state/PlayerArrives.h"
#include "state/UserInstance.h"
#include "ui/Screens.h"

// A test of what stands above the connection: a scene, a local server inside the program, and a player on it.
//   Play("level60");                         // logs in and loads the player's data
//   me().player->gold                        // as the server knows him
//   person.Tap("任务")                       // what he does, where the scene has an interface
struct Session : Screens {
  std::unique_ptr<server::LocalServer> local;
  std::string folder;  // in which the server keeps its players: none
  Person person{[] { Loop::Step(1 / 30.); }};
  int64_t id = 0;
  std::string token;
  server::Account& me() { return *local->world.Find(id); }

  void SetUp() override {
    Screens::SetUp();
    Enter("Main");
  }
  void TearDown() override {
    local = nullptr;
    Route::login = nullptr;
    Screens::TearDown();
    std::filesystem::remove_all(folder);
  }

  // Players are kept on disk from now on, so that they outlast a restart.
  void KeepPlayers() {
    folder = OwnFolder("players");
    std::filesystem::remove_all(folder);
  }
  // The server is killed and started again. Who played comes back by himself.
  void Restart() {
    const bool there = local && me().connected;
    if (there) local->game.CloseAll();
    local = nullptr;
    person.Wait(1);
    local = std::make_unique<server::LocalServer>(folder);
    if (there) ASSERT_TRUE(person.WaitFor([this] { return me().connected; })) << Texts();
    person.Wait(3);
  }
  // For person.WaitFor: this screen is in front, and has loaded.
  static std::function<bool()> Open(const char* screen) {
    return [screen] {
      const Rec<BaseController> top = UIManager::getCurrUIController();
      return top && top->Name() == screen && !UILoading::Showing();
    };
  }

  void Prepare(const std::string& as) {
    local = std::make_unique<server::LocalServer>(folder);
    server::Account& account = *local->world.Prepare(as);
    id = account.id, token = server::Secrets::NewToken(account);
    Route::login = [this] { return GameLogin{id, token, "", "1", 1}; };
    ServerObjectView::Start(server::LocalServer::kInner);
  }
  void Play(const std::string& as) {
    Prepare(as);
    Loop::StepFor(0.5);
    Login();
    Loop::Steps(20);
    ASSERT_TRUE(UserInstance::instance->playerExtra);
    // No window opens over the hub by itself
    UserInstance& own = *UserInstance::instance;
    own.isShowActivity = own.isShowActivityCenter = own.isShowPromotion = own.isShowReturnReward = true;
  }

  // The road to the hub, each step when the one before was answered.
  static void Login() {
    ReqLogin().ShowServerVersion(
        [](int version) {
          Complex::sysVersion = version;
          GameLogin who = Route::login();
          ReqLogin().FastEnterGame(&Entered, 1, who.serverId, who.accountId, who.token, "", "", "", "", "");
        },
        1, "1", "", "", "", "", "");
  }

 private:
  static void Entered(int status, int64_t, const Rec<Player>& player) {
    ASSERT_EQ(status, 0);
    ServerObjectView::LoginCompleted();
    UserInstance::SetUserData(New<UserData>(player));
    ReqLogin().QueryPlayerExtra(&PlayerArrives);
  }
};
