#pragma once
#include "engine/LoopbackServer.h"
#include "server/game/GameServer.h"
#include "server/web/AccountService.h"
#include "server/web/ContentService.h"

namespace server {
// All that the client talks to, on this machine: the account service, the content and the game server. It works in the
// frame loop, of its own program or of a test. A test connects to it under kInner without a network:
//   server::LocalServer local;
//   server::Account& me = *local.world.Prepare("level60");
class LocalServer {
 public:
  static constexpr const char* kInner = "127.0.0.1:1";  // where nobody answers once the server is gone

  // Keeps the players in this folder; an empty one keeps nothing. Listens on the port, 0 takes any free one; none (-1)
  // only inside the program.
  explicit LocalServer(std::string folder = "", int port = -1);
  ~LocalServer();
  LocalServer(const LocalServer&) = delete;

  int Port() const { return web_ ? web_->Port() : 0; }

  World world;
  GameServer game{world};
  AccountService accounts{world};

 private:
  std::unique_ptr<LoopbackServer> web_;
};
}  // namespace server
