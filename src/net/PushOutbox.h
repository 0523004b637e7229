#pragma once
#include <functional>
#include <string>

#include "net/Complex.h"

class Message;
struct PushContent;

// Base of ServerPushes. Pushes wait here until they travel: with the next reply, or each in a message of its own.
class PushOutbox {
 public:
  explicit PushOutbox(int version = Complex::sysVersion) : version(version) {}

  int version;  // the data version that the client knows
  bool Empty() const { return waiting_.empty(); }
  List<PushContent> Take();                 // for a reply
  std::vector<std::string> TakeMessages();  // whole frames, ready for the connection

 protected:
  void Push(std::string_view name, const std::function<void(Message&)>& write);

 private:
  List<PushContent> waiting_;
};
