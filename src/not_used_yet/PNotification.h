/*
 * Hands notifications to the phone's side through ActivityBridge, with numbers turned into text.
 * The short forms lead into one another: an immediate message is one with delay 0, a delayed one
 * gets a random id, and the typed one goes on to sendMessageAndroid. Call is the common exit of
 * all of them.
 */
#pragma once
#include <string>

#include "boot/platform/ActivityBridge.h"
#include "engine/Random.h"

// Messages that the phone shows at a later time, also while the game is closed.
class PNotification {
 public:
  static void SendMessageImmediately(const std::string& title, const std::string& context) {
    SendMessageDelay(title, context, 0);
  }
  static void SendMessageDelay(const std::string& title, const std::string& context, int delay) {
    // The drawn id is not returned, so the caller can't name this message again. Use
    // SendMessageDelayDefinedType with a type of your own where that matters.
    SendMessageDelayDefinedType(title, context, delay, Random::Int(200000, 8000000));
  }
  // A later message of the same type has the same id.
  static void SendMessageDelayDefinedType(const std::string& title, const std::string& context, int delay, int type) {
    // The title goes out twice, as it also serves as the ticker text.
    sendMessageAndroid(title, title, context, delay, type);
  }

  static void sendMessage(const std::string& title, const std::string& context, int64_t delay, int ID) {
    if (ActivityBridge::Current().IsAndroid()) sendMessageAndroidHD(title, context, delay, ID);
  }
  static void sendMessageDelay(const std::string& tickerText, const std::string& title, const std::string& context,
                               int delay, int ID) {
    if (ActivityBridge::Current().IsAndroid())
      Call("PNotification_SendMessageDelay", {tickerText, title, context, std::to_string(delay), std::to_string(ID)});
  }
  static void sendMessageAndroid(const std::string& tickerText, const std::string& title, const std::string& context,
                                 int delay, int ID) {
    Call("PNotification_SendMessage", {tickerText, title, context, std::to_string(delay), std::to_string(ID)});
  }
  static void sendMessageAndroidHD(const std::string& title, const std::string& context, int64_t delay, int ID) {
    // Here the id and the delay come first and there is no ticker text, unlike the other two
    // calls. Arguments carry no names, so their order must be kept.
    Call("PNotification_SendMessageHD", {std::to_string(ID), std::to_string(delay), title, context});
  }

 private:
  static void Call(const char* method, const std::vector<std::string>& arguments) {
    ActivityBridge::Current().Call(method, arguments);
  }
};
