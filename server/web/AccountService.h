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

  // For tests: what the answers to a method say instead. Members replace those of the answer, anything else all of it.
  std::map<std::string, Json> instead;

 private:
  using Form = std::map<std::string, std::string>;
  Json Operate(const ServerRequest& request, Form& form);
  Json Register(const Form& form);
  Json Bind(const Form& form);
  Json Login(const Form& form);
  Json LoginBy(const Form& form);
  Json LoggedIn(Account& account);
  Json Partitions(const Form& form);
  Json OwnServers(const Form& form);
  Json ChangePhone(const Form& form);
  Json Registered(const std::string& name, const std::string& password) const;
  Json ContentAddresses() const;
  World& world_;
};
}  // namespace server
