#pragma once
#include <string>

#include "engine/Credentials.h"
#include "engine/Preferences.h"

// Passwords and tokens on the device. Earlier versions left them among the preferences: they are still read there, and
// move with the next save.
namespace Secret {
inline std::string Get(const std::string& key) { return Credentials::Get(key).value_or(Preferences::GetString(key)); }
inline void Set(const std::string& key, const std::string& secret) {
  if (Credentials::Set(key, secret)) Preferences::Delete(key);
}
inline void Delete(const std::string& key) {
  Credentials::Delete(key);
  Preferences::Delete(key);
}
}  // namespace Secret
