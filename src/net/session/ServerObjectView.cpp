/*
 * Keeps one root object per session and carries it through connecting, logging in and sending
 * again. Start opens the first connection; later ones come from the periodic check or from a
 * retry, and Connected decides by the reason what follows. Once the first login is complete, each
 * new socket leads through Login to LoginRet, which releases the calls kept in afterRelogin_.
 * loggedIn_ falls with each new connection, loginCompleted_ stays for the session, and ended_
 * stops all further attempts.
 */
#include "net/session/ServerObjectView.h"

#include "engine/PerRun.h"
#include "entities/BizException.h"
#include "entities/Player.h"
#include "net/AbsPusher.h"
#include "net/InnerSender.h"
#include "net/Log.h"
#include "net/MessageServerController.h"
#include "net/RemoteContext.h"
#include "net/Route.h"
#include "net/session/ConnectionStrategy.h"
#include "net/session/PushedData.h"
#include "net/session/ServerListenerView.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqLogin.h"
#include "state/Global.h"
#include "state/HeartCountdown.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

namespace {
constexpr double kCheckSeconds = 5;
constexpr float kMergeSeconds = 0.5;  // between the toast and the player's new values
constexpr int kFirstErrorStatus = 100;

PerRun<Ref<ServerObjectView>> root;

// Logging in again. Without a usable answer the connection is given up: the next check opens another one, and the player
// is asked whether he wants to wait for it.
struct ReloginContext : EmptyContext {
  explicit ReloginContext(bool mask) : mask_(mask) {}
  bool IsMasked() const override { return mask_; }
  int GetWaitingTimeout() const override { return 15000; }
  int GetCallbackLimit() const override { return GetWaitingTimeout(); }
  void OnTimeout(const Rec<OutMessage>&) override { GiveUp(); }
  void OnLongTimeNoConnection(const Rec<OutMessage>&) override { GiveUp(); }
  void OnReadResponseFailed(const Rec<BizException>&) override { GiveUp(); }
  void OnManagedFailed(const Rec<BizException>& failure) override {
    // A banned or expired login would fail again on each new socket, so reconnecting ends there.
    // Other failures drop the connection and try anew.
    EmptyContext::OnManagedFailed(failure);
    constexpr int kBanned = 10001, kExpired = 10002;
    if (failure->code == kBanned || failure->code == kExpired) ServerObjectView::StopReconnecting();
    else GiveUp();
  }

 private:
  static void GiveUp() {
    // The closed route is what DisconnectCheck looks for; the note below makes the listener ask
    // the player.
    Route::GetDefault()->Disconnect();
    MessageServerController::getInstance().SendConnectionFailed(nullptr);
  }
  bool mask_;
};

const PushedData session([](PushDefault& pushes) {
  pushes.PushSessionNotLogin([](int) {
    Toast("正在尝试重连，请稍候");
    // Only a note: ServerListenerView::Update takes it up and calls Relogin.
    MessageServerController::getInstance().isReconnectLogin = true;
  });
  pushes.PushSessionKill([](int) {
    // The message needs a logged-in player, but reconnecting stops in either case.
    if (UserInstance::isLogin()) MessageServerController::getInstance().TokenTimeOut("登录状态已过期");
    ServerObjectView::StopReconnecting();
  });
});

const bool hooked = [] {
  ScreenHooks::loggedOut.Add(&ServerObjectView::LogOut);
  return ScreenHooks::connected.Set(&ServerObjectView::isExit);
}();
}  // namespace

// --- The session

Ref<ServerObjectView> ServerObjectView::instance() { return *root; }

Ref<ServerObjectView> ServerObjectView::Start(std::string server) {
  // The old session must be gone before the new one is built, since its OnDestroy resets the
  // shared sender and notes. Pushers are cleared before they subscribe, so that the last session's
  // handlers do not remain beside the new ones.
  LogOut();
  AbsPusher::UnregistAll();
  PushedData::SubscribeAll();
  Ref<SceneObject> object = SceneObject::Create("Prefab_ServerObject");
  object->SurviveScenes();
  object->Add<ServerListenerView>();
  object->Add<HeartCountdown>();
  *root = object->Add<ServerObjectView>();
  (*root)->route_ = Route::ReloadDefault(std::move(server));
  (*root)->Connect(First);
  return *root;
}

void ServerObjectView::LoginCompleted() {
  InnerSender::MarkLogin();
  if (auto r = instance()) r->loginCompleted_ = r->loggedIn_ = true;
}

void ServerObjectView::LogOut() {
  // At once, not at the end of the frame: Start relies on OnDestroy having run when this returns.
  if (auto r = instance()) r->Object().DestroyNow();
}

void ServerObjectView::OnDestroy() {
  Log::b("Session Closed ");
  route_->Disconnect();
  InnerSender::Forget();
  MessageServerController::getInstance().BackToLogin();
  UILoading::Close(UILoading::REQUESTING);
}

void ServerObjectView::StopListening() {
  if (auto r = instance()) r->Get<ServerListenerView>()->SetEnabled(false);
}

void ServerObjectView::StopReconnecting() {
  if (auto r = instance()) r->ended_ = true;
}

// --- The connection

void ServerObjectView::Connect(Why why) {
  // A new socket is not logged in yet, and a login still under way belonged to the old one, so its
  // context is forgotten.
  loggedIn_ = false;
  InnerSender::Forget(login_);
  route_->Connect(On(this, [this, why](bool ok) { Connected(why, ok); }));
}

void ServerObjectView::Connected(Why why, bool ok) {
  if (why == First) {
    if (!Global->connectionStrategy) Global->connectionStrategy = New<AndroidConnectionStrategy>();
    // The periodic check starts only if the strategy lets the session go on. Under the base class
    // that holds even after a failure, and the check then tries again.
    if (Global->connectionStrategy->OnFirstConnection(ok)) StartRoutine(DisconnectCheck());
    return;
  }
  if (!ok) {
    // A confirmed retry that fails puts the question again. A silent attempt asks only if calls
    // are waiting.
    if (why == Retried) MessageServerController::getInstance().SendConnectionFailed(nullptr);
    else MessageServerController::getInstance().ResponseReturn(), OfferStored();  // a login that was lost with its mask
    return;
  }
  // Resets the listener's count of failures; a delayed question that finds 0 is dropped.
  MessageServerController::getInstance().ConnectionServerErrorCount = 0;
  if (loginCompleted_) Login(why);
  else SendStored();  // steps of the first login
}

Routine ServerObjectView::DisconnectCheck() {
  for (;;) {
    co_await RealSeconds(kCheckSeconds);
    if (!route_->IsConnected()) DoReconnectServer();
  }
}

void ServerObjectView::DoReconnectServer() {
  auto r = instance();
  // An attempt under way is left alone, so a slow connection is not restarted by each 5-second
  // check.
  if (r && !r->ended_ && !r->route_->IsConnecting()) r->Connect(Silent);
}

void ServerObjectView::Retry(const std::vector<Rec<OutMessage>>& calls) {
  auto r = instance();
  if (!r) return;
  if (r->ended_) return r->Refuse();
  // Stored before connecting, because LoginRet sends what it finds here.
  r->afterRelogin_.insert(r->afterRelogin_.end(), calls.begin(), calls.end());
  r->Connect(Retried);
}

void ServerObjectView::Resend(const Rec<OutMessage>& call) {
  auto r = instance();
  if (!r) return;
  if (r->ended_) return r->Refuse();
  r->afterRelogin_.push_back(call);
  // Goes out at once on a usable connection, also during the first login. Otherwise the call waits
  // for Connected or LoginRet.
  if (r->route_->IsInited() && (r->loggedIn_ || !r->loginCompleted_)) r->SendStored();
}

bool ServerObjectView::NeedsMask() {
  auto r = instance();
  return InnerSender::NeedsMask() || (r && !r->afterRelogin_.empty());
}

void ServerObjectView::SendStored() {
  // The list is emptied before the loop, so a call stored again while sending waits for the next
  // round.
  for (const Rec<OutMessage>& call : std::exchange(afterRelogin_, {}))
    if (!InnerSender::Get().Resend(call))
      MessageServerController::getInstance().ResponseReturn();  // nobody waits for it
}

// The server stays away: who confirmed a retry is asked again, and does not wait behind the mask until it returns. While he
// is asked about the connection, that answer counts for the calls too.
void ServerObjectView::OfferStored() {
  MessageServerController& notes = MessageServerController::getInstance();
  // With a connection question pending the calls stay here, and its retry sends them after the
  // login.
  if (afterRelogin_.empty() || notes.ConnectionServerErrorCount > 0) return;
  notes.LoadingClose();
  // Timeout hands them back to the listener, which asks about them.
  for (const Rec<OutMessage>& call : std::exchange(afterRelogin_, {})) notes.Timeout(call);
}

// --- Logging in again

void ServerObjectView::Relogin() {
  auto r = instance();
  // The exchange stands last, so loggedIn_ falls only when a login really starts. A second request
  // meanwhile finds it false and returns.
  if (!r || !r->loginCompleted_ || !r->route_->IsInited() || !std::exchange(r->loggedIn_, false)) return;
  r->Login(Retried);
}

void ServerObjectView::Login(Why why) {
  const GameLogin who = Route::login ? Route::login() : GameLogin();
  Callback<int, int64_t, Rec<Player>> done =
      On(this, [this, why](int status, int64_t, const Rec<Player>& player) { LoginRet(why, status, player); });
  // Kept as a member so that the next Connect can forget it. Only the silent login asks for a mask
  // of its own.
  login_ = New<ReloginContext>(why == Silent);
  ReqLogin request(login_);
  if (why == Silent)
    request.FastEnterGame(done, who.logicServerId, who.serverId, who.accountId, who.token, who.username,
                          Global->publishChannel, Global->DeviceId, Global->terminal, "terminalDetail");
  else
    request.Reconnect(done, who.logicServerId, who.serverId, who.username, who.accountId, who.token, Global->terminal);
}

void ServerObjectView::LoginRet(Why why, int status, const Rec<Player>& player) {
  // Status 99 still counts as logged in; 100 and above end the session.
  if (status >= kFirstErrorStatus) return Refuse();
  loggedIn_ = true;
  // Calls lost with the old socket go first, those that the player confirmed follow in SendStored.
  InnerSender::Get().ResendLost();
  SessionHooks::LoggedInAgain();
  Toast(why == Silent ? "重新连接服务器成功" : "重新连接服务器成功！");
  auto merge = [player] {  // unless a push has brought newer values meanwhile
    // Checked when the delay is over: if a push has set the time to 200, an answer from 190 is
    // dropped.
    if (UserInstance::isLogin() && UserInstance::UserData()->servertime < player->serverTime)
      PushedData::PushPlayerInfo(player);
  };
  if (player) PersistInstance::DelayExecute(kMergeSeconds, On(this, merge));
  SendStored();
  MessageServerController& notes = MessageServerController::getInstance();
  notes.isTimeOut = !notes.timeoutMsgList.empty();  // the question about the connection has replaced theirs
}

void ServerObjectView::Refuse() {
  // Set before the dialog, so that the check opens no new connection while the player reads it.
  // Only a new Start gives a root that reconnects.
  ended_ = true;
  UILoading::Close(UILoading::REQUESTING);
  Dialog().Show("提示", "您的登录信息已过期，请重新登录", [] { UIManager::BackMainMenu(); });
}
