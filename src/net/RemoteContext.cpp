/*
 * Turns what happens to a call into requests to one listener, the MessageServerController, which
 * is asked to show, close or end things. The base class holds the common reactions; the contexts
 * derived from it replace single ones or steer them through IsMasked and the timeouts. Nothing
 * about a call is kept here between events.
 */
#include "net/RemoteContext.h"

#include <fmt/format.h>

#include "entities/BizException.h"
#include "net/InnerSender.h"
#include "net/Log.h"
#include "net/ManagedException.h"
#include "net/MessageServerController.h"

static MessageServerController& Listener() { return MessageServerController::getInstance(); }

// Not virtual: a context opts out through IsMasked, as LateContext does.
void RemoteContext::OnRequestStart() {
  if (IsMasked()) Listener().RequestStart();
}
void RemoteContext::OnShowWaiting() { Listener().ShowServerWaitingPanel(); }
void RemoteContext::OnResponseReturn() { Listener().ResponseReturn(); }
void RemoteContext::OnTimeout(const Rec<OutMessage>& call) { TimeoutRetryStrategy(call); }
void RemoteContext::OnServeralTimeout(const Rec<OutMessage>&) {
  Listener().LoadingClose();
  Listener().TokenTimeOut("网络状态不佳，请重新登录");
}

void RemoteContext::OnLongTimeNoConnection(const Rec<OutMessage>& call) {
  Listener().LoadingClose();
  Listener().SendConnectionFailed(call);
}

void RemoteContext::OnReadResponseFailed(const Rec<BizException>& failure) {
  Log::w("本地解析出错啦，提示给玩家 " + ManagedException::getInstance().get(failure->code) + " 详细错误是：" +
         failure->info);
  Listener().ReadResponseFailed(failure);
  Listener().LoadingClose();
}

// The code picks one reaction, and the listed codes return before the general ManagedFailed. For
// 10007 the listener gets the text "10007", not the message that was looked up and logged.
void RemoteContext::OnManagedFailed(const Rec<BizException>& failure) {
  std::string text = ManagedException::getInstance().get(failure->code);
  Log::w("调用出错啦，提示给玩家 " + text + " 详细错误是：" + failure->info);
  switch (failure->code) {
    case 10001:  // banned: for good, or until a date
      return Listener().Termination(failure->info == "-1" ? "你的账号已经永久封停" : "你的账号封停至:" + failure->info);
    case 10002: return Listener().TokenTimeOut(text);
    case 10007:  // gold
    case 10009:  // diamonds
    case 30002:  // energy
      return Listener().MoneyNotEnought(std::to_string(failure->code));
    default: Listener().ManagedFailed(failure);
  }
}

// A call from before the login, or one that may not be repeated, is ended as if its response had
// come, so no retry is offered for it.
void RemoteContext::TimeoutRetryStrategy(const Rec<OutMessage>& call) {
  if (InnerSender::IsBeforeLogin(call->msgId) || !call->IsRetryable()) return Listener().ResponseReturn();
  Listener().LoadingClose();
  Log::w(fmt::format("OnTimeout：wto:{}, wdd:{}", GetWaitingTimeout(), GetWaitingDialogDelay()));
  Listener().Timeout(call);
}

// Replaces the base's reaction: the player is told nothing, and nothing is logged here.
void SimpleContext::OnReadResponseFailed(const Rec<BizException>&) { Listener().LoadingClose(); }

// onTimeout_ must hold a function, since calling an empty std::function throws.
void IgnoreStateContext::OnTimeout(const Rec<OutMessage>&) {
  Listener().LoadingClose();
  onTimeout_();
}
