#pragma once
#include <map>

#include "engine/LoopbackServer.h"
#include "server/game/World.h"

namespace server {
// The account service: registers guests, logs in, and tells the game servers. Each operation is a web form whose
// "method" names it; the answer is JSON with a "status", "1" for success, or a refusal with its "errorInfo".
class AccountService {
 public:
  explicit AccountService(World& world) : world_(world) {}
  ServerReply Answer(const ServerRequest& request);

  std::string gameAddress;  // "host:port", told to clients
  std::string webAddress;   // "http://host:port"

 private:
  using Form = std::map<std::string, std::string>;
  Json Register(const Form& form);
  Json Login(const Form& form);
  Json Partitions(const Form& form);
  Json ContentAddresses() const;
  World& world_;
};
}  // namespace server
