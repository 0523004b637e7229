#pragma once
#include <string>

#include "boot/platform/WeChat.h"
#include "engine/Routine.h"

// Logging in through WeChat, in its mini-game: the login code, and the device that the account service is told of.
class WxLogin {
 public:
  struct Code : Counted {
    bool success = false;
    std::string text;
  };
  static Routine WechatLogin(Rec<Code> code);  // ends when WeChat has answered
  static void LoadSystemInfo();                // and sets what the app's own share menu shows
  static bool Done();                          // the device is known, or given up

  static const std::string& OpenId();       // who logged in last
  static std::pair<int, int> ScreenInfo();  // width and height; 0 while unknown

  // The card that is shared: the service's newest one, else the built-in one.
  static WeChat::ShareCard CreateStaticShareParam();
  static Routine LoadWebShareParam(Callback<const WeChat::ShareCard&> loaded, bool orStatic);
};
