/*
 * Looks a setting up in three places, and the first that has it wins: what Set stored for this
 * run, the environment, then settings.json, which is read once, at the first lookup, and kept
 * until the program ends.
 */
#include "engine/Settings.h"

#include <cstdlib>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/Content.h"
#include "engine/PerRun.h"
#include "engine/Report.h"

static PerRun<std::map<std::string, std::string>> chosen;

static std::map<std::string, std::string> Shipped() {
  std::map<std::string, std::string> all;
  Guarded("settings.json", [&] {
    auto file = nlohmann::json::parse(Content::Read("settings.json").value_or("{}"));
    all = file.get<std::map<std::string, std::string>>();
  });
  return all;
}

std::string Settings::Get(const std::string& name) {
  static const std::map<std::string, std::string> shipped = Shipped();
  if (auto found = chosen->find(name); found != chosen->end()) return found->second;
  // A variable that is set but empty still counts as found and hides the shipped value.
  if (const char* own = std::getenv(("IVRALAN_SET_" + name).c_str())) return own;
  if (auto found = shipped.find(name); found != shipped.end()) return found->second;
  Report("no setting " + name);
  return {};
}

void Settings::Set(const std::string& name, std::string value) { (*chosen)[name] = std::move(value); }
