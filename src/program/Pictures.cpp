#include "program/Pictures.h"

#include <cstdio>
#include <map>

namespace {
struct Picture {
  void (*show)();
  const char* player;
  double after;
};
std::map<std::string, Picture>& All() {
  static std::map<std::string, Picture> all;
  return all;
}
}  // namespace

bool Pictures::Add(const char* name, void (*show)(), const char* player, double after) {
  return All().emplace(name, Picture{show, player, after}).second;
}

std::string Pictures::Player(const std::string& name) {
  auto it = All().find(name);
  return it == All().end() ? "" : it->second.player;
}
double Pictures::After(const std::string& name) {
  auto it = All().find(name);
  return it == All().end() ? 1 : it->second.after;
}

bool Pictures::Show(const std::string& name) {
  auto it = All().find(name);
  if (it != All().end()) return it->second.show(), true;
  std::fprintf(stderr, "there is no picture %s; there are:\n", name.c_str());
  for (auto& [known, picture] : All()) std::fprintf(stderr, "  %s\n", known.c_str());
  return false;
}
