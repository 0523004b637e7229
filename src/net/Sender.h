#pragma once
#include <functional>
#include <string_view>

#include "engine/Callback.h"

class Message;
class ReceiveMsg;
class RemoteContext;

// The three kinds of message; every message begins with its kind.
enum MessageKind : int32_t { kRequest = 0x30000, kResponse = 0x30001, kPush = 0x30003 };

// The receiving half of a call: the caller's callback, and the results once they are decoded.
class Reply : public Counted {
 public:
  virtual const Owner& GetOwner() const = 0;   // of the callback
  virtual void Read(ReceiveMsg& results) = 0;  // decodes what the callback takes, from the front; throws CodecError
  virtual void RunState() = 0;                 // what it changes in the player's state: right after Read, in any case
  virtual void Run() = 0;                      // the callback itself; does nothing if its owner is gone
};

// One call on its way to the server.
struct PendingCall {
  std::string_view name;  // the remote function: a literal, sent as it stands
  std::function<void(Message&)>
      write;                   // writes the arguments, again for every resend. They may be secret: never log them
  Rec<Reply> reply;            // none: sent without a callback, so the results are not read
  Rec<RemoteContext> context;  // none: the default one
};

// Takes calls from the request classes: the connection, or a test's.
class Sender {
 public:
  virtual ~Sender() = default;
  virtual void Send(PendingCall call) = 0;
};
