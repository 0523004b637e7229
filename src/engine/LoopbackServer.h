#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/WebSocket.h"

struct ServerRequest {
  std::string method;                          // "GET", "POST"
  std::string path;                            // as sent, without the query
  std::string query;                           // what followed the "?"
  std::map<std::string, std::string> headers;  // names in lower case
  std::string body;
};

struct ServerReply {
  int status = 200;
  std::string body;
  std::string type = "text/plain; charset=utf-8";
  size_t cutAfter = std::string::npos;  // breaks the connection after so many bytes of the body, for tests
};

// A small server for HTTP and WebSocket on this machine's loopback address, on the same loop as everything else:
// WebSocket::Poll lets it work. Pages of other sites that reach it through a browser are refused.
class LoopbackServer {
 public:
  // Listens on the port; 0 takes any free one.
  explicit LoopbackServer(int port = 0);
  // Stops listening and ends all web requests. The sockets handed out belong to whoever keeps them.
  ~LoopbackServer();
  LoopbackServer(const LoopbackServer&) = delete;

  // The port it listens on; 0 when it could not.
  int Port() const;
  // Answers a web request. Without a handler everything is 404.
  void OnRequest(std::function<ServerReply(const ServerRequest&)> handler);
  // Gets each new socket with the path that it was opened for. Whoever lets the socket go closes it.
  void OnSocket(WebSocket::Handler handler);

 private:
  std::shared_ptr<struct Listener> listener_;
};
