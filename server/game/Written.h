#pragma once
#include <string>

namespace server {
class World;

// What players write and others read: it says what its letters say, and changes nothing around it.
namespace Written {
// The text without control characters, except line ends: without those that nobody sees, or that turn the direction of
// writing.
std::string Plain(const std::string& text);
// Whether it can be a name: one line, as plain, and without colour marks.
bool IsName(const std::string& text);
// Why somebody cannot take this name: the code of the refusal, or 0.
int FaultOfPlayersName(const World& world, const std::string& name);
// A code as it is stored, however somebody types it: small letters, blanks around it and inside.
std::string AsCode(std::string text);
}  // namespace Written
}  // namespace server
