/*
 * Encodes each push when it is made and keeps it until one of the Take methods empties the queue,
 * so that it travels once.
 */
#include "net/PushOutbox.h"

#include "entities/PushContent.h"
#include "net/Message.h"
#include "net/Sender.h"

void PushOutbox::Push(std::string_view name, const std::function<void(Message&)>& write) {
  Message values(version);
  write(values);
  std::string bytes = values.FormatLocal();
  Rec<PushContent> push = New<PushContent>();
  push->name = name;
  push->content.assign(bytes.begin(), bytes.end());
  waiting_.push_back(push);
}

List<PushContent> PushOutbox::Take() { return std::exchange(waiting_, {}); }

std::vector<std::string> PushOutbox::TakeMessages() {
  std::vector<std::string> messages;
  for (const Rec<PushContent>& push : Take()) {
    Message m(version);
    m.Send(int32_t{kPush});
    m.Send(int32_t{0});  // two values that clients skip
    m.Send(true);
    m.Send(push->name);
    // The values go out as they were encoded, with no length in front; SendByteArray would add
    // one.
    for (uint8_t b : push->content) m.Send(b);
    messages.push_back(m.Format());
  }
  return messages;
}
