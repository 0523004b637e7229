#pragma once
#include <optional>
#include <string>
#include <string_view>

// Secrets of the user: passwords and login tokens. They lie in the desktop's secret service where one answers, else in
// a file that only this user can read. With a chosen private folder (IVRALAN_HOME, tests) always in that folder's file.
namespace Credentials {
std::optional<std::string> Get(std::string_view key);
// False when the secret could not be stored.
bool Set(std::string_view key, std::string_view secret);
void Delete(std::string_view key);
}  // namespace Credentials
