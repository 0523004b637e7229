/*
 * Ties the world, the game server and the account service together and lets the frame loop drive
 * them. The loop's entry stays as long as the program, so it works through one pointer to the
 * newest server. Given a port, a loopback server feeds the same parts from outside.
 */
#include "server/game/LocalServer.h"

#include <fmt/format.h>

#include "engine/Loop.h"

namespace server {
static LocalServer* running = nullptr;
static const bool working = (Loop::AddToPhase(
                                 Loop::Network,
                                 [] {
                                   if (running) running->game.Poll(), running->world.Poll();
                                 },
                                 5),
                             true);

LocalServer::LocalServer(std::string folder, int port) : world(std::move(folder)) {
  running = this;
  auto accept = [this](const std::string& path, Rec<WebSocket> socket) { game.Accept(path, socket); };
  WebSocket::Answer(kInner, accept);
  accounts.gameAddress = kInner;
  if (port < 0) return;
  web_ = std::make_unique<LoopbackServer>(port);
  // Asked of the server, since port 0 lets it take any free one.
  accounts.gameAddress = fmt::format("127.0.0.1:{}", web_->Port());
  accounts.webAddress = "http://" + accounts.gameAddress;
  *ContentService::here = accounts.webAddress + std::string(ContentService::kContent);
  web_->OnSocket(accept);
  web_->OnRequest([this](const ServerRequest& request) {
    return request.method == "POST" ? accounts.Answer(request) : ContentService::Answer(request);
  });
}

// An older server must leave pointer and kInner alone, as both belong to its successor by then.
LocalServer::~LocalServer() {
  if (running != this) return;  // another one has begun
  running = nullptr;
  WebSocket::Answer(kInner, nullptr);
}
}  // namespace server
