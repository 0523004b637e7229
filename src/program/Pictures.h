#pragma once
#include <string>

// Named pictures of the game in telling states, to be looked at: ivralan --picture message --shot message.png
// Each is a few lines in a file of src/program/pictures; it begins in the scene "Main":
//   PICTURE(message) { GlobalManager::instance->messageController->Show("体力不足"); }
struct Pictures {
  static bool Show(const std::string& name);  // false: prints the names that there are
  static bool Add(const char* name, void (*show)());
};
#define PICTURE(name)                                                       \
  static void Picture_##name();                                             \
  static const bool picture_##name = Pictures::Add(#name, &Picture_##name); \
  static void Picture_##name()
