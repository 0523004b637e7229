#pragma once
#include <string>
#include <string_view>

// Small values that outlive the program: settings, the last server, what was seen already. A value is a whole number,
// a decimal or a text; reading it as another kind gives the default.
namespace Preferences {
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetString(std::string_view key, std::string_view otherwise = "");
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);
// Whether a value was ever set, whatever it is.
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
// Writes what has changed, now, for the end of the program. The frame loop does it once a second.
bool Save();
}  // namespace Preferences
