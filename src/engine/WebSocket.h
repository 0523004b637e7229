#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/Callback.h"

// One end of a WebSocket connection. All events come from Poll, never from inside a call to the socket, so a handler
// may close or destroy its own socket. A destroyed socket closes and sends no more events.
class WebSocket : public Counted {
 public:
  // What the error event says when no connection came about; its second text tells the reason.
  static constexpr const char* kUnreachable = "Unable to connect to the remote server";

  // Starts connecting to "ws://host:port/path" or "wss://…", with certificates checked. Add the handlers right after.
  explicit WebSocket(const std::string& address);
  explicit WebSocket(std::shared_ptr<class SocketLink> link);  // for servers: an end that is open already
  ~WebSocket() override;
  WebSocket(const WebSocket&) = delete;

  // Sends one message. Before the socket is open and after it has closed this does nothing and returns false.
  bool Send(std::string bytes);
  bool SendText(std::string text);
  // Sends what is still waiting, says goodbye and closes. No more messages arrive; the close event tells when it is done.
  void Close();
  // Cuts the connection without a goodbye, as a lost network does.
  void Cut();
  bool IsOpen() const;

  Event<>& OnOpen();
  Event<const std::string&, bool>& OnMessage();              // the bytes, and whether they are binary or text
  Event<const std::string&, const std::string&>& OnError();  // a text to act on and its reason; a close follows
  Event<>& OnClose();                                        // once, however the connection ended

  // Lets all sockets and servers send, receive and call their handlers. The frame loop does it.
  static void Poll();

  // Answers connections to a host ("game:1") inside the program, without a network: the handler gets the path and the
  // other end. No handler takes the host off the list again. For tests that step everything by hand.
  using Handler = std::function<void(const std::string& path, Rec<WebSocket> other)>;
  static void Answer(const std::string& host, Handler handler);

 private:
  std::shared_ptr<SocketLink> link_;
};
