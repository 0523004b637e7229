#pragma once
#include <string_view>

// The switchable diagnostic log. All switches are off unless somebody looks for a fault; whoever builds a costly text
// asks the switch first. What must always be seen goes to the engine's log instead.
struct Log {
  inline static bool exdebug = false;  // byte dumps of any length
  inline static bool debug = false, info = false, warn = false, error = false, business = false;

  static void d(std::string_view text) { Write(debug, text); }
  static void i(std::string_view text) { Write(info, text); }
  static void w(std::string_view text) { Write(warn, text); }
  static void e(std::string_view text) { Write(error, text); }
  static void b(std::string_view text) { Write(business, text); }
  static void dl(std::string_view bytes, bool ex = false);  // in decimal; long ones only with ex or exdebug

 private:
  static void Write(bool on, std::string_view text) {
    if (on) Line(text);
  }
  static void Line(std::string_view text);
};
