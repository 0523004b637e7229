#pragma once
#include <string>

// Named pictures of the game in telling states, to be looked at: ivralan --picture message --shot message.png
// Each is a few lines in a file of src/program/pictures; it begins in the scene "Main":
//   PICTURE(message) { Dialog().Show("体力不足"); }
//   PICTURE(hub, "level60") { UIManager::NextMoudle(New<MainGameController>()); }      needs somebody who plays
//   PICTURE(victory, "", 6) { … }                                                      stands after six seconds
struct Pictures {
  static bool Show(const std::string& name, int of = 0);  // false: prints the names that there are
  static int Of(int otherwise);                           // whom the picture shows that is being made
  static std::string Player(const std::string& name);     // as whom the picture wants to be seen; empty: as anybody
  static double After(const std::string& name);           // the seconds until it tells most
  static bool Add(const char* name, void (*show)(), const char* player = "", double after = 1);
};
// Taps what has that text on it, or that name, once its screen is there: the frontmost one.
void TapSoon(const std::string& what, float seconds = 1.2f);

#define PICTURE(name, ...)                                                                             \
  static void Picture_##name();                                                                        \
  static const bool picture_##name = Pictures::Add(#name, &Picture_##name __VA_OPT__(, ) __VA_ARGS__); \
  static void Picture_##name()
