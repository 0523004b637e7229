#include "program/Pictures.h"

#include <cstdio>
#include <map>

namespace {
std::map<std::string, void (*)()>& All() {
  static std::map<std::string, void (*)()> all;
  return all;
}
}  // namespace

bool Pictures::Add(const char* name, void (*show)()) { return All().emplace(name, show).second; }

bool Pictures::Show(const std::string& name) {
  auto it = All().find(name);
  if (it != All().end()) return it->second(), true;
  std::fprintf(stderr, "there is no picture %s; there are:\n", name.c_str());
  for (auto& [known, show] : All()) std::fprintf(stderr, "  %s\n", known.c_str());
  return false;
}
