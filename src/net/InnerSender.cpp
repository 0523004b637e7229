/*
 * Carries a call from Send to its reply. Transmit files it in handlerMap under its number and
 * writes it out; the answer takes it from the map, and Finish decodes the result and either runs
 * the reply at once or leaves it in due for RunCallbacks. Watch tells a call's context when the
 * wait grows long. A call that has timed out stays in the map, so a late answer still finds it,
 * but Watch passes over it until Transmit clears waited_.
 */
#include "net/InnerSender.h"

#include <fmt/format.h>

#include <limits>
#include <map>

#include "engine/Clock.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "entities/BizException.h"
#include "entities/PushContent.h"
#include "net/AbsPusher.h"
#include "net/AbsRequest.h"
#include "net/Log.h"
#include "net/ManagedException.h"
#include "net/MessageServerController.h"
#include "net/ReceiveMsg.h"
#include "net/RemoteContext.h"
#include "net/Route.h"

namespace {
constexpr double kLongTime = 180;  // seconds without any message
constexpr double kNow = std::numeric_limits<double>::infinity();

struct State {
  std::map<int32_t, Rec<OutMessage>> handlerMap;  // calls without an answer, by number
  std::vector<Rec<OutMessage>> due;               // answered: their callbacks run at the end of the frame
  int32_t autoMsgId = 0;                          // rises for the life of the process
  int32_t ShowWaitingMsg = 0;                     // the last call that asked for the waiting mask
  int32_t MaxRetMsg = 0;                          // the highest call whose callback has run
  int32_t MaxSendMsg = 0, loginStartMsgId = 0;
  // Starts at the present, not at 0, so a new state does not look like a long silence.
  double lastReceivedPackageTime = Clock::Real();
  double asked = kNow;
};
PerRun<State> s;

// Nobody needs the value: initializing it sets the sender and enters both steps in the frame loop.
const bool working = [] {
  AbsRequest::sender = &InnerSender::Get();
  Loop::AddToPhase(Loop::Network, [] { InnerSender::Get().Watch(); }, 20);  // behind the messages of this frame
  Loop::AddToPhase(Loop::End, [] { InnerSender::Get().RunCallbacks(); });
  return true;
}();
}  // namespace

InnerSender& InnerSender::Get() {
  static InnerSender sender;
  return sender;
}

void InnerSender::Send(PendingCall call) {
  if (!call.context) call.context = DefaultContext::GetDefault();
  // The first number is 1, so the 0 that ShowWaitingMsg and MaxRetMsg begin with means no call
  // yet.
  auto message = New<OutMessage>(std::move(call), ++s->autoMsgId);
  // Set only here: a repeated call keeps the time of its first asking, while Transmit renews
  // sentAt_.
  message->askedAt_ = Clock::Real();
  if (message->call.reply && message->call.reply->GetOwner().kind == Owner::Free && currentView)
    message->view_ = currentView();
  Log::i(fmt::format("outMsg: id={} , func = {}", message->msgId, message->call.name));
  Transmit(*message);
}

bool InnerSender::Resend(const Rec<OutMessage>& call) {
  call->onOffer = false;
  if (!call->IsRetryable()) return false;
  ++call->retryTime;
  Log::b(fmt::format("resending:{}", call->call.name));
  Transmit(*call);
  return true;
}

void InnerSender::ResendLost() {
  // Gathered first, because Transmit calls into a context, which may change handlerMap during the
  // walk.
  std::vector<Rec<OutMessage>> lost;
  for (auto& [id, call] : s->handlerMap)
    if (!call->waited_) lost.push_back(call);
  for (auto& call : lost) Transmit(*call);
}

void InnerSender::WriteHead(Message& msg, const OutMessage& call) const {
  msg.Send(int32_t{kRequest}), msg.Send(call.msgId), msg.Send(call.call.name);
}

// A call that cannot go out is kept all the same: its wait decides what follows.
void InnerSender::Transmit(OutMessage& m) {
  m.call.context->OnRequestStart();
  Message msg;
  WriteHead(msg, m);
  m.call.write(msg);
  m.sentAt_ = Clock::Real();
  m.askedForMask_ = m.waited_ = false;
  // Filed before the route is tried, so the call is watched whatever Send answers. A repeated call
  // lands under its old key.
  s->handlerMap[m.msgId] = Rec<OutMessage>(&m);
  s->MaxSendMsg = m.msgId;
  bool sent = Route::GetDefault()->Send(msg.Format());
  Log::i(fmt::format("send id = {} {}", m.msgId, sent));
}

void InnerSender::HandleMsg(std::string frame) {
  ReceiveMsg msg = ReceiveMsg::OfFrame(std::move(frame));
  // Noted before the kind is looked at, so a frame of an unknown kind also counts as a sign of
  // life.
  s->lastReceivedPackageTime = Clock::Real();
  switch (msg.ReceiveInt()) {
    case kResponse: return HandleResponse(msg);
    case kPush: {
      msg.ReceiveInt(), msg.ReceiveBool();  // not used
      return AbsPusher::HandlePush(msg.ReceiveString(), msg);
    }
    default: return;
  }
}

void InnerSender::HandleResponse(ReceiveMsg& msg) {
  int32_t id = msg.ReceiveInt();
  bool success = msg.ReceiveBool();
  std::string name = msg.ReceiveString();
  Log::w(fmt::format("{} : {} returns {}", id, name, success));
  // The pushes lie between the name and the results, so they have to be read before Finish can
  // decode anything. They reach their listeners even if no call waits for this answer.
  for (const Rec<PushContent>& push : msg.ReceiveObj<List<PushContent>>()) {
    if (!push) continue;
    Guarded("a push that came along", [&] {
      // Each push is read from a message of its own, so one that breaks off halfway does not shift
      // the position in msg.
      ReceiveMsg values(std::string(push->content.begin(), push->content.end()));
      AbsPusher::HandlePush(push->name, values);
    });
  }
  auto found = s->handlerMap.find(id);
  if (found == s->handlerMap.end()) return;  // answered before
  // Taken out before Finish: code that runs there finds the call no longer waiting, and a second
  // answer with this number finds nothing. The moved handle keeps the call alive.
  Rec<OutMessage> call = std::move(found->second);
  s->handlerMap.erase(found);
  Finish(call, msg, success);
}

void InnerSender::Finish(const Rec<OutMessage>& call, ReceiveMsg& results, bool success) {
  const PendingCall& c = call->call;
  // The clock counts seconds and the limit milliseconds: an answer 2.5 s after the last sending
  // counts as 2500. A late answer is still decoded and its state half runs; only the step at the
  // end of the frame is dropped. A call on offer has no limit.
  bool tooLate = !call->onOffer && (Clock::Real() - call->sentAt_) * 1000 > c.context->GetCallbackLimit();
  call->answered_ = true;
  MessageServerController::getInstance().Answered(call);
  try {
    if (!success) {
      call->failure_ = results.ReceiveObj<Rec<BizException>>();
      // RunCallbacks knows a failure by failure_ being set, so an absent exception is replaced by
      // an empty one.
      if (!call->failure_) call->failure_ = New<BizException>();
    } else if (c.reply) {
      c.reply->Read(results);
    }
  } catch (const CodecError& e) {
    // An unreadable answer ends here: neither half of the reply runs, and the context hears
    // OnReadResponseFailed in place of OnResponseReturn.
    Report(fmt::format("the answer of {} cannot be read: {}", c.name, e.what()));
    auto failure = New<BizException>();
    failure->code = ExceptionInfo::UnkownLocalException, failure->info = e.what();
    return c.context->OnReadResponseFailed(failure);
  }
  if (success && c.reply) Guarded("a reply's state half", [&] { c.reply->RunState(); });
  c.context->OnResponseReturn();
  if (!c.reply) return;
  // Failures go into due as well; RunCallbacks hands them to the context instead of the reply.
  if (call->RunsAtEndOfFrame()) {
    if (!tooLate) s->due.push_back(call);
  } else if (success) {
    RunReply(*call);
  }
}

void InnerSender::RunReply(const OutMessage& call) {
  s->asked = call.askedAt_;
  Guarded("a reply", [&] { call.call.reply->Run(); });
  s->asked = kNow;
}

void InnerSender::RunCallbacks() {
  // Swapped out first: a callback may cause changes to due, which must not disturb this loop. What
  // is added meanwhile waits for the next round.
  for (const Rec<OutMessage>& call : std::exchange(s->due, {})) {
    if (!call->SomebodyWaits()) continue;
    if (call->failure_) {
      call->call.context->OnManagedFailed(call->failure_);
      continue;
    }
    s->MaxRetMsg = std::max(s->MaxRetMsg, call->msgId);
    RunReply(*call);
  }
}

void InnerSender::Watch() {
  if (s->handlerMap.empty()) return;
  std::vector<Rec<OutMessage>> all;  // a reaction may send or forget calls
  for (auto& [id, call] : s->handlerMap)
    if (!call->waited_) all.push_back(call);
  for (auto& call : all) Watch(call);
}

void InnerSender::Watch(const Rec<OutMessage>& call) {
  RemoteContext& context = *call->call.context;
  double waited = (Clock::Real() - call->sentAt_) * 1000;
  if (!call->call.reply) {  // nobody asks for the answer: without one, only the mask that came with the call ends
    if (waited < context.GetWaitingTimeout()) return;
    s->handlerMap.erase(call->msgId);
    return context.OnResponseReturn();
  }
  // Tried once per sending, as Transmit clears the flag. When the callback of call 9 has run, call
  // 7 no longer asks for the mask.
  if (!call->askedForMask_ && waited >= context.GetWaitingDialogDelay()) {
    call->askedForMask_ = true;
    if (s->MaxRetMsg < call->msgId) {
      s->ShowWaitingMsg = call->msgId;
      context.OnShowWaiting();
    }
  }
  if (waited < context.GetWaitingTimeout()) return;
  // Set before the context is told: its reaction may be a Resend, whose Transmit clears the flag.
  // Set afterwards, it would hide the repeated call from Watch.
  call->waited_ = true;
  // Long silence goes before the count of retries. With a limit of 3, a call sent again 0 to 2
  // times gets OnTimeout, and from 3 on OnServeralTimeout.
  if (IsLongTimeNoReceived()) context.OnLongTimeNoConnection(call);
  else if (call->retryTime < context.GetServeralRetryTime()) context.OnTimeout(call);
  else context.OnServeralTimeout(call);
}

// If call 7 asked for the mask and the callback of call 8 has run, 7 > 8 is false and the mask is
// not needed.
bool InnerSender::NeedShowWaiting() { return s->ShowWaitingMsg > s->MaxRetMsg; }
bool InnerSender::NeedsMask() {
  return std::ranges::any_of(s->handlerMap, [](auto& waiting) {
    return !waiting.second->waited_ && waiting.second->call.context->IsMasked();
  });
}
double InnerSender::Asked() { return s->asked; }
bool InnerSender::IsLongTimeNoReceived() { return Clock::Real() - s->lastReceivedPackageTime > kLongTime; }
void InnerSender::MarkLogin() { s->loginStartMsgId = s->MaxSendMsg; }
// The last call sent before MarkLogin does not count as before the login: with 12 as the mark, 11
// does and 12 does not.
bool InnerSender::IsBeforeLogin(int32_t msgId) { return msgId < s->loginStartMsgId; }
void InnerSender::Forget() { s->handlerMap.clear(), s->due.clear(); }
void InnerSender::Forget(const Rec<RemoteContext>& context) {
  // An unanswered call is in handlerMap and an answered one may still be in due, so both are
  // searched.
  const auto its = [&](const Rec<OutMessage>& call) { return call->call.context == context; };
  std::erase_if(s->handlerMap, [&](auto& waiting) { return its(waiting.second); });
  std::erase_if(s->due, its);
}
