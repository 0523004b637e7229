/*
 * Update polls the notes that the network code leaves in MessageServerController and takes each
 * one with std::exchange, so that it is shown once. Lost calls lead to a retry question, a lost
 * connection to a question of its own, and failures to ExceptionHandler or a toast. The calls that
 * the player confirms go to ServerObjectView, which sends them when the connection allows it. The
 * notes are shared, so the order of the steps in Update matters.
 */
#include "net/session/ServerListenerView.h"

#include <string_view>

#include "engine/Clock.h"
#include "engine/Report.h"
#include "entities/BizException.h"
#include "net/InnerSender.h"
#include "net/ManagedException.h"
#include "net/MessageServerController.h"
#include "net/Route.h"
#include "net/session/ExceptionHandler.h"
#include "net/session/ServerObjectView.h"
#include "net/session/SessionHooks.h"
#include "state/Global.h"
#include "ui/MessageController.h"
#include "ui/MessagerView.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

namespace {
constexpr int kFailuresUntilLogin = 5;
constexpr float kRetryDelay = 2;  // seconds, from the second failure on
constexpr const char* kRetryText = "网络中断，是否重试";

MessageServerController& Notes() { return MessageServerController::getInstance(); }
void ToLogin() { UIManager::BackMainMenu(); }

// Runs during static initialisation and gives the network layer its ways into the UI: the wait
// mask and the view that is current when it asks.
const bool hooked = [] {
  MessageServerController::mask = [] { UILoading::Mask(UILoading::REQUESTING); };
  InnerSender::currentView = [] {
    Rec<BaseController> current = UIManager::getCurrUIController();
    return current ? Ref<Living>(current->GetView()) : Ref<Living>();
  };
  return true;
}();

// What is missing, and where to get it. What costs money is offered only where charging is shown.
struct Shortage {
  std::string_view code;
  const char *text, *button;
  void (*go)();
  const char* withoutCharge;  // none: costs no money
};
constexpr std::string_view kNoEnergy = "30002";  // a purchase of its own, with a number a day
constexpr Shortage kShortages[] = {
    {"10007", "您的金币不足，快去购买吧！", "购买", [] { ScreenHooks::buyGold(); }, nullptr},
    {"10009", "您的钻石不足，去充点小钱吧！", "充值",
     [] { SessionHooks::CloseItemDetails(), SessionHooks::OpenCharge(SessionHooks::CHARGE); }, "您的钻石不足"},
    {"10035", "VIP不足，充值提升享受超爽特权", "查看VIP", [] { SessionHooks::OpenCharge(SessionHooks::VIP); },
     "VIP不足"},
};
}  // namespace

void ServerListenerView::Update() {
  MessageServerController& notes = Notes();
  // One answer does not lift the mask while another call still needs it.
  if (std::exchange(notes.isResponseReturn, false) && !ServerObjectView::NeedsMask())
    UILoading::Close(UILoading::REQUESTING);
  if (std::exchange(notes.isShowWaiting, false) && InnerSender::NeedShowWaiting())
    UILoading::Show(UILoading::REQUESTING);
  // Before the test of isTimeOut, because it may raise that flag: a question that was pushed aside
  // is then put again in the same frame.
  RememberRetry();
  CloseAnswered();
  if (std::exchange(notes.isTimeOut, false) && !notes.timeoutMsgList.empty()) OfferRetry();
  // The note is emptied before the reaction runs, so a failure noted during the reaction stays for
  // the next frame.
  if (auto failure = std::exchange(notes.errInfo, nullptr)) ShowFailure(*failure);
  if (std::exchange(notes.isConnectionFailed, false)) OfferConnection();
  if (auto text = std::exchange(notes.LoginTimeOutInfo, ""); !text.empty()) Dialog().ShowPro(text, &ToLogin);
  if (auto text = std::exchange(notes.TerminationInfo, ""); !text.empty()) Dialog().Show(text, &ToLogin);
  if (auto code = std::exchange(notes.MoneyNotEnoughtCode, ""); !code.empty()) OfferMoney(code);
  if (std::exchange(notes.isLoadingClose, false)) {
    UILoading::Close(UILoading::IMPORTANTREQ);
    // The important request has ended, but other calls may still wait and need their mask back.
    if (ServerObjectView::NeedsMask()) UILoading::Mask(UILoading::REQUESTING);
  }
  if (std::exchange(notes.isReconnectLogin, false)) ServerObjectView::Relogin();
}

// One "确定" sends all of them again, and once those that were on their way then and get no answer either.
void ServerListenerView::OfferRetry() {
  auto& lost = Notes().timeoutMsgList;
  // Walks a copy, because the loop erases from the list. With a retry agreed at 100 s, a call sent
  // at 98 s and not offered before goes out again silently; one sent at 101 s stays for the
  // question.
  for (const Rec<OutMessage>& call : std::vector(lost.begin(), lost.end()))
    if (!std::exchange(call->wasOffered, true) && call->SentAt() < retriedAt_)
      std::erase(lost, call), ServerObjectView::Resend(call);
  if (lost.empty()) return;
  SessionHooks::ContinueInBattle();
  auto again = On(this, [this] {
    retriedAt_ = Clock::Real();
    // Takes the list as it is at the click, with calls that were lost or answered while the box
    // was open.
    const auto calls = std::exchange(Notes().timeoutMsgList, {});
    if (calls.empty()) return;  // answered meanwhile
    UILoading::Mask(UILoading::REQUESTING);
    for (const Rec<OutMessage>& call : calls) ServerObjectView::Resend(call);
  });
  // retry_ is cleared first, or RememberRetry would take the closed box for one that was pushed
  // aside.
  auto leave = [this] { retry_ = nullptr, ToLogin(); };
  Dialog().Show("提示", kRetryText, "确定", "退出", again, On(this, leave));
  retry_ = Dialog().view();
}

// Another message may take the box before the question is answered: then it comes again after that one.
void ServerListenerView::RememberRetry() {
  // WasSet tells a box that has gone from one that never was. After a confirmed retry the list is
  // empty, so the flag raised below asks nothing.
  if (!retry_.WasSet() || (retry_ && retry_->MessageEnabled) || !Route::GetDefault()->IsInited()) return;
  retry_ = nullptr;
  Notes().isTimeOut = true;
}

// The answers may come while it is still asked, also to another call: a battle asks for its wave anew.
void ServerListenerView::CloseAnswered() {
  if (!retry_) return;
  // Calls that can no longer be retried leave the list; the box is withdrawn when none remains.
  std::erase_if(Notes().timeoutMsgList, [](const Rec<OutMessage>& call) { return !call->IsRetryable(); });
  if (Notes().timeoutMsgList.empty()) Dialog().Withdraw(kRetryText);
}

void ServerListenerView::ShowFailure(const BizException& failure) {
  bool shown = false;
  Guarded("the reaction to an error code", [&] { shown = ExceptionHandler::HandleMoreException(failure); });
  // Also reached when the handler only logged the code.
  if (!shown) Toast(ManagedException::getInstance().get(failure.code));
}

void ServerListenerView::OfferConnection() {
  // The first failure asks at once, later ones after a pause. The count returns to 0 when
  // ServerObjectView gets a connection.
  if (++Notes().ConnectionServerErrorCount == 1) AskAboutConnection();
  else StartRoutine(OfferConnectionLater());
}

Routine ServerListenerView::OfferConnectionLater() {
  co_await Seconds(kRetryDelay);
  co_await NextFrame();
  if (Notes().ConnectionServerErrorCount == 0) {  // it stands again: there is nothing to ask
    for (const Rec<OutMessage>& call : std::exchange(Notes().failedCalls, {})) ServerObjectView::Resend(call);
    co_return;
  }
  // Failures 2 to 4 ask again; the fifth gives up and leads to a new login.
  if (Notes().ConnectionServerErrorCount < kFailuresUntilLogin) AskAboutConnection();
  else Notes().LoadingClose(), Notes().TokenTimeOut("网络状态不佳，请重新登录");
}

void ServerListenerView::AskAboutConnection() {
  UILoading::Close(UILoading::REQUESTING);
  auto retry = [] {
    UILoading::Mask(UILoading::REQUESTING);
    ServerObjectView::Retry(std::exchange(Notes().failedCalls, {}));
  };
  Dialog().ShowPro("", "连接服务器错误，是否重试", retry, &ToLogin, MessageController::kRetry);
}

void ServerListenerView::OfferMoney(const std::string& code) {
  if (code == kNoEnergy) return ExceptionHandler::OfferEnergy("您的体力不足，前往购买吧！", "购买");
  for (const Shortage& s : kShortages) {
    if (s.code != code) continue;
    // Without charging, 10009 only says that diamonds are short, while 10007 has no such text and
    // still offers gold. A code outside the table shows nothing.
    if (s.withoutCharge && !Global->ShowCharge()) return Toast(s.withoutCharge);
    return Dialog().Show("", s.text, s.button, "取消", s.go, {});
  }
}
