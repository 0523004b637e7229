#pragma once
#include <string>

// What a deployment chooses: addresses, shared words, keys. They stand in content/settings.json; the environment's
// IVRALAN_SET_<name> goes before it, and a test may set its own.
namespace Settings {
// The value; a name that nobody set is reported and empty.
std::string Get(const std::string& name);
// For this run; emptied with it.
void Set(const std::string& name, std::string value);
}  // namespace Settings
