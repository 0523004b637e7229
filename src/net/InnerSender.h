#pragma once
#include <functional>
#include <string>

#include "net/OutMessage.h"

class ReceiveMsg;

// Carries the calls of the request classes over the connection: numbers them, watches how long they wait, and brings the
// answers to their callbacks. When a callback runs goes by its owner:
//   component, also hidden        at the end of the frame in which the answer came
//   free function                 likewise, while the view that was current at sending lives
//   plain object                  at once, behind the pushes that came along; failures reach only the context's
//                                 OnResponseReturn
//   On(owner, state, view)        the state half at once in any case, the view half like any callback of its owner
// A callback whose owner is gone is dropped.
class InnerSender : public Sender {
 public:
  static InnerSender& Get();

  void Send(PendingCall call) override;
  // Sends a call again under its old number; nothing when it was answered or nobody waits any more.
  bool Resend(const Rec<OutMessage>& call);
  // A new login stands: what still waits goes out again, as the connection before may have lost it or its answer.
  void ResendLost();
  // Takes a message of the server: an answer or a push.
  void HandleMsg(std::string frame);

  // Whether a call that asked for the waiting mask still waits, and none after it was answered.
  static bool NeedShowWaiting();
  // Whether a call that shows the wait mask from the start still waits.
  static bool NeedsMask();
  // When the answer was asked for whose callback runs now; outside of one it is later than anything.
  static double Asked();
  static bool IsLongTimeNoReceived();  // more than three minutes
  // The login is complete: what timed out before it is not offered again.
  static void MarkLogin();
  static bool IsBeforeLogin(int32_t msgId);
  // Gives up all calls: their connection is closed for good.
  static void Forget();
  static void Forget(const Rec<RemoteContext>& context);  // only the calls under this one

  inline static std::function<Ref<Living>()> currentView;  // the screens set it

  // For the frame loop
  void Watch();         // looks how long each call has waited
  void RunCallbacks();  // those that are due at the end of this frame

 protected:
  virtual void WriteHead(Message& msg, const OutMessage& call) const;  // what comes before the arguments

 private:
  void Transmit(OutMessage& call);
  void HandleResponse(ReceiveMsg& msg);
  void Finish(const Rec<OutMessage>& call, ReceiveMsg& results, bool success);
  static void RunReply(const OutMessage& call);
  void Watch(const Rec<OutMessage>& call);
};
