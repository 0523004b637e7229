#pragma once
#include <memory>
#include <string>

#include "engine/Callback.h"

// What carries a WebSocket's messages: a network connection or a pair inside the program. It outlives its WebSocket
// until its last work is done, which is why the events lie here.
class SocketLink : public std::enable_shared_from_this<SocketLink> {
 public:
  virtual ~SocketLink() = default;
  virtual void Send(std::string bytes, bool binary) = 0;
  virtual void Close() = 0;
  virtual void Cut() = 0;

  // The WebSocket is gone: nobody listens any more.
  void Abandon() { onOpen.Clear(), onMessage.Clear(), onError.Clear(), onClose.Clear(); }
  bool IsOpen() const { return state_ == Open; }

  Event<> onOpen, onClose;
  Event<const std::string&, bool> onMessage;
  Event<const std::string&, const std::string&> onError;

 protected:
  enum State { Connecting, Open, Closing, Closed };

  void Opened() {
    if (state_ != Connecting) return;
    state_ = Open;
    onOpen();
  }
  void Received(const std::string& bytes, bool binary) {
    if (state_ == Open) onMessage(bytes, binary);
  }
  // The end, whatever brought it; with a reason if it was a fault that nobody here asked for.
  void Ended(const std::string& reason);

  State state_ = Connecting;
};

// Implemented on the network (BeastWebSocket.cpp).
std::shared_ptr<SocketLink> ConnectLink(bool secure, const std::string& host, const std::string& port,
                                        const std::string& path);
void PollNetwork();
