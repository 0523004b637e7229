/*
 * Filters and judges what players type. Plain drops control characters, IsName takes only text
 * that Plain and WithoutMarkup leave as it is, and FaultOfPlayersName adds the length and whether
 * somebody has the name.
 */
#include "server/game/Written.h"

#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "server/game/World.h"

namespace server {
static bool Controls(char32_t c) {
  const auto among = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
  // U+200B, for instance, is a space without width, with which two different names would look the
  // same. U+200D goes as well, so joined emoji fall into their parts.
  const bool unseen = c == 0xad || among(0x200b, 0x200d) || among(0x2060, 0x2064) || c == 0xfeff;
  const bool turns = c == 0x061c || among(0x200e, 0x200f) || among(0x202a, 0x202e) || among(0x2066, 0x2069);
  return (c < 0x20 && c != '\n') || among(0x7f, 0x9f) || among(0x2028, 0x2029) || unseen || turns;
}

std::string Written::Plain(const std::string& text) {
  std::string plain;
  for (std::string_view left = text; !left.empty();) {
    const std::string_view before = left;
    // NextCharacter takes one character off the front of left, and the difference in size is its
    // bytes: from 5 to 3 left, 2 bytes are copied.
    if (!Controls(NextCharacter(left))) plain += before.substr(0, before.size() - left.size());
  }
  return plain;
}

bool Written::IsName(const std::string& text) {
  return Plain(text) == text && WithoutMarkup(text) == text && text.find('\n') == text.npos;
}

int Written::FaultOfPlayersName(const World& world, const std::string& name) {
  constexpr int kLongest = 12, kTaken = 10014, kBadLength = 10015, kBadContent = 10106;
  if (Texts::Trim(name).empty() || Texts::Length(name) > kLongest) return kBadLength;
  if (!IsName(name)) return kBadContent;
  for (auto& [id, other] : world.Accounts())
    if (other->player && other->player->name == name) return kTaken;
  for (auto& [id, unreadable] : world.Unreadables())
    if (unreadable.name == name) return kTaken;
  return 0;
}

std::string Written::AsCode(std::string text) {
  // Both functions need an unsigned char, as a negative value is undefined for them. "ab 12c"
  // becomes "AB12C".
  std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
  return text;
}
}  // namespace server
