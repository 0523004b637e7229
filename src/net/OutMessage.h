#pragma once
#include "net/Sender.h"

struct BizException;

// One call under way: its number, how long it has waited, and what came of it. It is sent again under the same number,
// so that the server can tell the repeat from a new call.
class OutMessage : public Counted {
 public:
  OutMessage(PendingCall c, int32_t id) : call(std::move(c)), msgId(id) {}

  const PendingCall call;
  const int32_t msgId;
  int retryTime = 0;
  bool onOffer = false;     // the player is asked whether to try again; an answer that comes meanwhile counts
  bool wasOffered = false;  // the player was asked once, or had just agreed to a retry when it got no answer

  // Whether anybody still waits for the answer whom a retry would serve.
  bool IsRetryable() const;
  double SentAt() const { return sentAt_; }  // the last time, in real time

 private:
  friend class InnerSender;
  bool RunsAtEndOfFrame() const;
  bool SomebodyWaits() const;

  Ref<Living> view_;                 // the view that was current at sending, for callbacks that belong to nobody
  double askedAt_ = 0, sentAt_ = 0;  // at first, and the last time
  bool askedForMask_ = false, waited_ = false, answered_ = false;
  Rec<BizException> failure_;
};
