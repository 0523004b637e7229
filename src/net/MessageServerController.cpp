/*
 * Collects flags, texts and calls from the connection until they are shown, and runs queued
 * actions in the Input phase of the loop. A call can wait in timeoutMsgList, in failedCalls or in
 * both, once in each, until Answered removes it. ResetFlags clears only what concerns the old
 * socket and leaves the waiting calls in place.
 */
#include "net/MessageServerController.h"

#include <algorithm>

#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "entities/BizException.h"

static const bool draining = (Loop::AddToPhase(Loop::Input,
                                               [] {
                                                 auto& next = MessageServerController::getInstance().nextFrameDo;
                                                 if (next.empty()) return;
                                                 // Taken off the queue before it runs, so that the
                                                 // action itself may queue more or call BackToLogin,
                                                 // which replaces the queue.
                                                 auto action = std::move(next.front());
                                                 next.pop_front();
                                                 action();
                                               }),
                              true);

MessageServerController& MessageServerController::getInstance() {
  static PerRun<MessageServerController> instance;
  return *instance;
}

void MessageServerController::RequestStart() {
  if (mask) mask();
}

void MessageServerController::Timeout(const Rec<OutMessage>& call) {
  call->onOffer = true;
  isTimeOut = true;
  if (std::ranges::find(timeoutMsgList, call) == timeoutMsgList.end()) timeoutMsgList.push_back(call);
}

// Without a call only the flag is set, and there is nothing to send again later.
void MessageServerController::SendConnectionFailed(const Rec<OutMessage>& call) {
  if (call) call->onOffer = true;
  if (call && std::ranges::find(failedCalls, call) == failedCalls.end()) failedCalls.push_back(call);
  isConnectionFailed = true;
}

void MessageServerController::TokenTimeOut(std::string text) { LoginTimeOutInfo = std::move(text); }
void MessageServerController::Termination(std::string text) { TerminationInfo = std::move(text); }

void MessageServerController::Answered(const Rec<OutMessage>& call) {
  std::erase(timeoutMsgList, call);
  std::erase(failedCalls, call);
}

void MessageServerController::ResetFlags() {
  errInfo = nullptr;
  LoginTimeOutInfo.clear();
  isConnectionFailed = false;
}

void MessageServerController::BackToLogin() {
  // Moved out first because the assignment below empties every member; only the static mask is
  // untouched by it.
  auto payments = std::move(nextFrameDo);  // results of payments are still to be taken in
  *this = {};
  nextFrameDo = std::move(payments);
}
