/*
 * Connects to a test server in place of the usual login and lets subclasses act in TestStart once
 * the connection is open. For that it swaps two things that all requests share, their sender and
 * the function that supplies the login, and puts them back in OnDestroy. Only one such object may
 * be there at a time, which go keeps track of.
 */
#include "features/shows/TestServerObject.h"

#include "config/DbUtil.h"
#include "config/ReqBattleLocal.h"
#include "engine/PerRun.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "entities/PlayerExtra.h"
#include "features/shows/TestScene.h"
#include "net/AbsPusher.h"
#include "net/AbsRequest.h"
#include "net/InnerSender.h"
#include "net/MessageServerController.h"
#include "net/session/ServerListenerView.h"
#include "net/session/ServerObjectView.h"
#include "net/TestCall.h"
#include "requests/PushDefault.h"
#include "requests/ReqBattle.h"
#include "requests/ReqLogin.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"

namespace {
constexpr int64_t kSnapshot = 7863;  // the battle that is written down: the prepared players have won its first wave
constexpr int kWaves = 3;

// A setting that can't be read as a number gives account 0.
int64_t TestAccount() { return Texts::ParseOr<int64_t>(Settings::Get("testAccount"), 0); }

class TestSender : public InnerSender {
  void WriteHead(Message& msg, const OutMessage& call) const override {
    TestCall::WriteHead(msg, call.msgId, call.call.name, TestAccount());
  }
};
// AbsRequest::sender holds only its address, so it lives as long as the program and not inside a
// component.
TestSender sender;
PerRun<Ref<TestServerObject>> go;
}  // namespace

void TestServerObject::Start() {
  // The earlier test goes at once, before InitServer: its OnDestroy gives the game's login back.
  // Otherwise login_ here would keep the earlier test's function as the game's own.
  if (*go) (*go)->Object().DestroyNow();
  *go = this;
  Object().SurviveScenes();
  Add<ServerListenerView>();  // shows waiting and refusals, as in play
  ScreenHooks::loggedOut.Add(On(this, [this] { Object().Destroy(); }));
  InitServer();
}

void TestServerObject::InitServer() {
  ServerObjectView::LogOut();  // it would bring its own connection back
  AbsPusher::UnregistAll();
  PushDefault().PushSessionNotLogin(On(this, [this](int) {
    TestScene::Tell("这个账号需要登录");
    Object().Destroy();
  }));
  if (!Complex::sysVersion) Complex::sysVersion = DbUtil::DataVersion();
  login_ = std::exchange(Route::login, [] { return GameLogin{TestAccount(), "", "", "1", 1}; });
  AbsRequest::sender = &sender;
  route_ = Route::ReloadDefault(Settings::Get("testServer"));
  TestScene::Tell("连接 " + route_->uri);
  route_->Connect(On(this, [this](bool open) {
    TestScene::Tell(open ? "已连接" : "连接失败");
    if (open) TestStart();
  }));
}

void TestServerObject::OnDestroy() {
  // InitServer sets route_; an object destroyed before that has swapped nothing, and its empty
  // login_ must not replace the real one.
  if (!route_) return;
  route_->Disconnect();
  InnerSender::Forget();
  MessageServerController::getInstance().BackToLogin();
  UILoading::Close(UILoading::REQUESTING);
  AbsRequest::sender = &InnerSender::Get();
  Route::login = login_;
}

// Asks for one wave at a time, the next when the last is saved: TestStart begins with 2, 2 < 3
// leads to 3, and there it ends.
void TestBattleField::Record(int wave) {
  auto save = [this, wave](const Rec<BattleField>& field) {
    ReqBattleLocal::Save(field, wave);
    TestScene::Tell(fmt::format("第{}波已保存", wave));
    if (wave < kWaves) Record(wave + 1);
  };
  ReqBattle().PveNext(On(this, save), kSnapshot, wave, 0);
}

void TestBeforeBattle::TestStart() {
  ReqLogin().QueryPlayerExtra(On(this, [](const Rec<PlayerExtra>& extra) {
    TestScene::Tell(fmt::format("玩家数据已到达：{}个角色", extra->fighters.size()));
  }));
}
