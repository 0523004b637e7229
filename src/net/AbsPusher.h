#pragma once
#include <cstdint>
#include <string>

#include "engine/Callback.h"
#include "net/List.h"

class ReceiveMsg;

// Base of PushDefault, which subscribes handlers to the server's pushes by name:
//   PushDefault().PushTalkMessage(On(this, &MainView::HearTalk));
// A subscription lasts until the same handler is taken out, through any such object, or until its owner is gone.
class AbsPusher {
 public:
  // Decodes a push once and hands the same values to all who listen. Values that cannot be read are a CodecError, and
  // reach nobody; a handler that fails stops no other.
  static void HandlePush(std::string_view name, ReceiveMsg& values);
  static void UnregistAction(std::string_view name);  // takes out all who listen to this push
  static void UnregistAll();

 protected:
  // Decodes a push's values and gives them on.
  using Reader = void (*)(ReceiveMsg& msg, const std::function<void(const void* values)>& give);
  static void Subscribe(std::string_view name, Reader reader, const Callback<const void*>& handler, bool reg);
};
