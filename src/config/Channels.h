#pragma once

// How builds for different shops name themselves. Login, payment and pushes compare the running build with these.
struct PublishChannel {
  static constexpr const char *QUICK = "8888", *IOS = "apple", *GOOGLE = "google", *LOCAL = "android", *BRISKO = "0000",
                              *WXH5 = "0001", *IP = "6666";
};
struct TerminalConst {
  static constexpr const char *QUICK = "QUICK", *IOS = "APPLE", *GOOGLE = "google", *LOCAL = "TEST", *BRISKO = "STD",
                              *IP = "STD";
};
struct CuostomType {
  static constexpr const char *DEFAULT = "default", *BRISKO = "brisko", *IOS = "apple", *GOOGLE = "google",
                              *WECHAT = "WeChat";
};
