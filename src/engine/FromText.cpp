/*
 * Turns template text into values, with one overload for each type. The numeric ones share Number,
 * which demands that the whole text is a number, and the vectors build on it through Numbers,
 * which splits at commas. Results are gathered in locals first and copied to the caller's value
 * only on success.
 */
#include "engine/FromText.h"

#include <charconv>
#include <vector>

namespace {
template <class T>
bool Number(std::string_view t, T& value) {
  while (!t.empty() && t.front() == ' ') t.remove_prefix(1);
  while (!t.empty() && t.back() == ' ') t.remove_suffix(1);
  // from_chars stops at the first character it cannot use, so the end is compared too: "12px"
  // fails, " 12 " passes once its spaces are gone.
  T v{};
  auto [end, error] = std::from_chars(t.data(), t.data() + t.size(), v);
  if (error != std::errc() || end != t.data() + t.size()) return false;
  value = v;
  return true;
}

// Up to four numbers with commas between; 0 when one of them is no number.
size_t Numbers(std::string_view t, float (&v)[4]) {
  // "1,2" returns 2. A fifth number or a trailing comma returns 0, by which time v may be partly
  // overwritten.
  for (size_t n = 0; n < 4; ++n) {
    size_t comma = t.find(',');
    if (!Number(t.substr(0, comma), v[n])) return 0;
    if (comma == t.npos) return n + 1;
    t.remove_prefix(comma + 1);
  }
  return 0;
}
}  // namespace

bool FromText(std::string_view t, bool& v) {
  if (t != "true" && t != "false") return false;
  v = t == "true";
  return true;
}
bool FromText(std::string_view t, int& v) { return Number(t, v); }
bool FromText(std::string_view t, float& v) { return Number(t, v); }
bool FromText(std::string_view t, std::string& v) {
  v = t;
  return true;
}
bool FromText(std::string_view t, glm::vec2& v) {
  float f[4];
  size_t n = Numbers(t, f);
  if (n == 1) v = glm::vec2(f[0]);
  else if (n == 2) v = {f[0], f[1]};
  return n == 1 || n == 2;
}
bool FromText(std::string_view t, glm::vec3& v) {
  float f[4];
  size_t n = Numbers(t, f);
  if (n == 1) v = glm::vec3(f[0]);
  else if (n == 2) v = {f[0], f[1], 0};
  else if (n == 3) v = {f[0], f[1], f[2]};
  return n >= 1 && n <= 3;
}
bool FromText(std::string_view t, glm::vec4& v) {
  if (!t.empty() && t[0] == '#') {
    uint32_t bits = 0;
    auto [end, error] = std::from_chars(t.data() + 1, t.data() + t.size(), bits, 16);
    // The length is checked as well, since from_chars would also take "#fff".
    if (error != std::errc() || end != t.data() + t.size() || (t.size() != 7 && t.size() != 9)) return false;
    // Six digits get full opacity: "#ff8000" becomes ff8000ff, that is 1, 0.502, 0, 1.
    if (t.size() == 7) bits = bits << 8 | 0xff;
    v = glm::vec4(bits >> 24, bits >> 16 & 255, bits >> 8 & 255, bits & 255) / 255.f;
    return true;
  }
  float f[4];
  if (Numbers(t, f) != 4) return false;
  v = {f[0], f[1], f[2], f[3]};
  return true;
}
