#pragma once
#include <optional>

#include "net/Message.h"

// How the developers' scenes call a server: without a login, as each call names the account that it speaks for.
namespace TestCall {
// What comes before the arguments.
void WriteHead(Message& msg, int32_t id, std::string_view function, int64_t account);

struct Received {
  int64_t account;
  std::string frame;  // the same call, as one sends it who has logged in
};
std::optional<Received> Read(const std::string& frame, int version);  // none: it is an ordinary call
}  // namespace TestCall
