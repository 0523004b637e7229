/*
 * Writes the head of a test call and turns a received one into an ordinary request frame plus its
 * account. WriteHead and Read must agree on the order: kind, id, bare name, a byte, the account, a
 * long.
 */
#include "net/TestCall.h"

#include "net/ReceiveMsg.h"
#include "net/RemoteFunction.h"
#include "net/Sender.h"

namespace {
constexpr int32_t kKind = 0x20000;

// Functions go without the letter of their route: "BattleCareerHandler.pveNext".
std::string_view Bare(std::string_view function) { return function.substr(function.find(':') + 1); }

// "BattleArenaHandler.search" gives "G:BattleArenaHandler.search". The result views the table's
// name, not the argument, so it outlasts the temporary string that Read passes.
std::string_view Whole(const std::string& bare) {
  for (const RemoteFunction& function : AllFunctions())
    if (Bare(function.name) == bare) return function.name;
  throw CodecError("no such function: " + bare);
}
}  // namespace

void TestCall::WriteHead(Message& msg, int32_t id, std::string_view function, int64_t account) {
  msg.Send(kKind), msg.Send(id), msg.Send(Bare(function));
  msg.Send(uint8_t{1}), msg.Send(account), msg.Send(int64_t{0});
}

std::optional<TestCall::Received> TestCall::Read(const std::string& frame, int version) {
  ReceiveMsg call = ReceiveMsg::OfFrame(frame, version);
  if (call.ReceiveInt() != kKind) return {};
  Message ordinary(version);
  ordinary.Send(int32_t{kRequest}), ordinary.Send(call.ReceiveInt()), ordinary.Send(Whole(call.ReceiveString()));
  call.ReceiveByte();
  const int64_t account = call.ReceiveLong();
  call.ReceiveLong();
  // The arguments are copied as raw bytes, without decoding them or adding a length.
  for (char byte : call.ReadSize(call.Left())) ordinary.Send(static_cast<uint8_t>(byte));
  return Received{account, ordinary.Format()};
}
