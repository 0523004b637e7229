/*
 * Turns numbers into texts and back, cuts and joins delimited texts, and converts between UTF-8
 * and UTF-16. FormatAll finds the places in a format and hands each argument to Number, which
 * picks a Shape from the pattern and lets it write the Decimal made from the argument's text.
 * Parse reads the patterns' digit counts and the formats' indices as well as the callers' numbers.
 * Length, Part and ToUtf16 all step through a text with NextCharacter, so they agree on how many
 * units a broken byte takes. No state is kept between calls.
 */
#include "engine/Texts.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {
constexpr std::string_view kBlanks = " \t\r\n\v\f";

std::string_view Trimmed(std::string_view text) {
  size_t from = text.find_first_not_of(kBlanks);
  // For a text of blanks alone `from` is npos, and substr would throw on it.
  return from == text.npos ? std::string_view() : text.substr(from, text.find_last_not_of(kBlanks) + 1 - from);
}

// Without a precision, to_chars writes the fewest digits that read back as the same value. The
// fixed form keeps exponents out, which Decimal could not take apart. Negative zero also passes
// the test for 0 and loses its sign.
template <class T>
std::string Shortest(T value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  if (value == 0) return "0";
  // Tiny values need even more room than huge ones: 5e-324 takes 326 characters.
  char buffer[400];  // the largest double has 309 digits
  return {buffer, std::to_chars(buffer, std::end(buffer), value, std::chars_format::fixed).ptr};
}

// A decimal number taken apart: its digits can be rounded as they are read, so 1.005 gives 1.01.
struct Decimal {
  bool negative;
  std::string whole, fraction;

  // "-12.50" becomes negative, "12" and "50"; without a point the fraction stays empty.
  explicit Decimal(std::string_view text) : negative(text.starts_with('-')) {
    if (negative) text.remove_prefix(1);
    size_t point = std::min(text.find('.'), text.size());
    whole = text.substr(0, point);
    if (point < text.size()) fraction = text.substr(point + 1);
  }

  // Rounds halves away from zero, since the sign is kept apart. 9.995 to two decimals: the digits
  // "0999" carry to "1000", which is cut into "10" and "00".
  void RoundTo(size_t decimals) {
    if (fraction.size() <= decimals) return;
    bool up = fraction[decimals] >= '5';
    std::string digits = "0" + whole + fraction.substr(0, decimals);
    // `up` is the carry: a 9 turns to 0 and passes it on, any other digit takes it and ends the
    // loop. The 0 put in front makes sure that the carry finds a place.
    for (size_t i = digits.size(); up && i-- > 0;) up = digits[i] == '9', digits[i] = up ? '0' : digits[i] + 1;
    whole = digits.substr(0, digits.size() - decimals);
    fraction = digits.substr(digits.size() - decimals);
    // Drops leading zeros but keeps the last digit, so "00" becomes "0".
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size() - 1));
  }

  bool IsZero() const { return (whole + fraction).find_first_not_of('0') == std::string::npos; }
};

// How a pattern wants a number written.
struct Shape {
  size_t wholeDigits = 0, leastDecimals = 0, mostDecimals = 0;
  bool grouped = false;
  std::string before, after;  // other characters of the pattern

  // None means that the pattern is to be read by Custom. A letter alone gives one digit for D and
  // two decimals for F and N. D allows no decimals, so 2.5 by "D2" is rounded to "03".
  static std::optional<Shape> Standard(std::string_view pattern) {  // "D2", "F2", "N0"
    if (pattern.empty() || std::string_view("DdFfNn").find(pattern[0]) == pattern.npos) return {};
    size_t digits = pattern.size() == 1 ? 2 : 0;
    if (pattern.size() > 1) {
      auto number = Texts::Parse<int>(pattern.substr(1));
      if (!number || *number < 0 || *number > 99) return {};
      digits = static_cast<size_t>(*number);
    }
    if (pattern[0] == 'D' || pattern[0] == 'd') return Shape{pattern.size() == 1 ? 1 : digits};
    return Shape{1, digits, digits, pattern[0] == 'N' || pattern[0] == 'n'};
  }

  // A 0 demands a digit, while a # merely allows one more decimal and means nothing before the
  // point. "0.0#" thus gives one whole digit, at least one decimal and at most two.
  static Shape Custom(std::string_view pattern) {  // "0.##", "#,##0"
    Shape shape;
    bool inFraction = false, begun = false;
    for (char c : pattern) {
      if (c == '0') ++(inFraction ? shape.leastDecimals : shape.wholeDigits);
      if (c == '0' || c == '#') shape.mostDecimals += inFraction, begun = true;
      else if (c == '.') inFraction = begun = true;
      else if (c == ',') shape.grouped = true;
      else (begun ? shape.after : shape.before) += c;
    }
    return shape;
  }

  // Takes a copy because it edits the digits. Rounding comes first, as it can lengthen the whole
  // part and decides whether the number still needs a sign.
  std::string Write(Decimal number) const {
    number.RoundTo(mostDecimals);
    std::string &whole = number.whole, &fraction = number.fraction;
    // A lone 0 is no digit that must be shown: 0.5 gives ".5" by "#.##", and "0.5" by "0.##",
    // where the padding puts it back.
    if (whole == "0") whole.clear();
    if (whole.size() < wholeDigits) whole.insert(0, wholeDigits - whole.size(), '0');
    while (fraction.size() > leastDecimals && fraction.back() == '0') fraction.pop_back();
    if (fraction.size() < leastDecimals) fraction.append(leastDecimals - fraction.size(), '0');
    // Tested on the rounded digits, so -0.001 by "0.00" is "0.00" without a minus.
    std::string sign = number.negative && !number.IsZero() ? "-" : "";
    if (grouped)
      for (size_t i = whole.size(); i > 3;) whole.insert(i -= 3, ",");
    return sign + before + whole + (fraction.empty() ? "" : "." + fraction) + after;
  }
};

// Reads one character and moves on; a byte that is no UTF-8 reads as the replacement character.
char32_t NextCharacter(std::string_view text, size_t& at) {
  // `least` is indexed by the number of following bytes and holds the smallest character that
  // needs that many; a smaller one was written too long and is refused.
  constexpr char32_t kBroken = 0xFFFD, least[] = {0, 0x80, 0x800, 0x10000};
  auto lead = static_cast<unsigned char>(text[at++]);
  if (lead < 0x80) return lead;
  size_t more = lead >= 0xF0 && lead < 0xF8 ? 3 : lead >= 0xE0 && lead < 0xF0 ? 2 : lead >= 0xC0 && lead < 0xE0 ? 1 : 0;
  // Here `at` is just past the first byte, so after a failure reading resumes at the very next
  // byte, and a broken sequence may give several replacement characters.
  if (more == 0 || at + more > text.size()) return kBroken;
  // Keeps the payload of the first byte: 5, 4 or 3 bits for 1, 2 or 3 following bytes.
  char32_t c = lead & (0x3Fu >> more);
  for (size_t i = 0; i < more; ++i) {
    auto next = static_cast<unsigned char>(text[at + i]);
    if ((next & 0xC0) != 0x80) return kBroken;
    c = c << 6 | (next & 0x3F);
  }
  if (c < least[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return kBroken;
  at += more;
  return c;
}

void Append(std::string& out, char32_t c) {
  if (c < 0x80) out += static_cast<char>(c);
  else {
    int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    // The shifted 0xFF00 leaves the length mark in the low byte: C0, E0 or F0. U+20AC has two
    // following bytes and becomes E2 82 AC.
    out += static_cast<char>(0xFF00 >> (more + 1) | c >> (6 * more));
    while (more-- > 0) out += static_cast<char>(0x80 | (c >> (6 * more) & 0x3F));
  }
}

size_t Units(char32_t c) { return c >= 0x10000 ? 2 : 1; }
}  // namespace

namespace Texts {
// NaN and the infinities are not marked as numbers, so Number returns them as they are and Decimal
// never sees them.
Value::Value(float value) : text(Shortest(value)), isNumber(std::isfinite(value)) {}
Value::Value(double value) : text(Shortest(value)), isNumber(std::isfinite(value)) {}

std::string Number(const Value& value, std::string_view pattern) {
  if (!value.isNumber || pattern.empty()) return value.text;
  return Shape::Standard(pattern).value_or(Shape::Custom(pattern)).Write(Decimal(value.text));
}

std::string FormatAll(std::string_view format, const Value* values, size_t count) {
  std::string out;
  for (size_t i = 0; i < format.size(); ++i) {
    char c = format[i];
    // The doubled brace is tested before a place is looked for; skipping one of the two makes
    // "{{0}}" come out as "{0}".
    if ((c == '{' || c == '}') && i + 1 < format.size() && format[i + 1] == c) ++i;
    else if (size_t end; c == '{' && (end = format.find('}', i)) != format.npos) {
      std::string_view place = format.substr(i + 1, end - i - 1);
      size_t colon = std::min(place.find(':'), place.size());
      // Braces without a usable index, as in "{x}", are no place: the brace is copied and reading
      // goes on behind it.
      if (auto index = Parse<int>(place.substr(0, colon)); index && *index >= 0) {
        if (static_cast<size_t>(*index) < count)
          out += Number(values[*index], place.substr(std::min(colon + 1, place.size())));
        i = end;
        continue;
      }
    }
    out += c;
  }
  return out;
}

double RoundHalfEven(double value, int decimals) {
  double scale = std::pow(10, decimals);
  // nearbyint follows the current rounding mode, which by default sends halves to the even
  // neighbour: 0.125 to two decimals is 12.5, then 12, then 0.12.
  return std::nearbyint(value * scale) / scale;
}

template <class T>
std::optional<T> Parse(std::string_view text) {
  text = Trimmed(text);
  // from_chars takes no plus sign, so it is dropped here. "+-5" keeps its plus and fails instead
  // of being read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // Reading must have used the whole text, so "12a" gives none, as does a number too large for T.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}
template <>
std::optional<bool> Parse(std::string_view text) {
  std::string lower(Trimmed(text));
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  if (lower == "true") return true;
  if (lower == "false") return false;
  return {};
}
// The template's body is visible in this file alone, so another type needs its own line here
// before other files can link to it.
template std::optional<int32_t> Parse(std::string_view);
template std::optional<int64_t> Parse(std::string_view);
template std::optional<float> Parse(std::string_view);
template std::optional<double> Parse(std::string_view);

std::vector<std::string> Split(std::string_view text, std::string_view separators) {
  std::vector<std::string> parts;
  if (text.empty()) return parts;
  // `from` may equal the size, which gives the empty part after a closing separator: "a,b," has
  // three parts.
  for (size_t from = 0; from <= text.size();) {
    size_t to = std::min(text.find_first_of(separators, from), text.size());
    parts.emplace_back(text.substr(from, to - from));
    from = to + 1;
  }
  return parts;
}

std::vector<std::string> Words(std::string_view text, std::string_view separators) {
  auto parts = Split(text, separators);
  std::erase(parts, "");
  return parts;
}

// Empty parts count as 0 too, so that the others keep their positions: "3,,5" gives 3, 0, 5.
std::vector<int> Ints(std::string_view text, std::string_view separators) {
  std::vector<int> numbers;
  for (const std::string& part : Split(text, separators)) numbers.push_back(ToInt(part));
  return numbers;
}

std::vector<std::vector<int>> IntRows(std::string_view text, std::string_view rows, std::string_view columns) {
  std::vector<std::vector<int>> table;
  for (const std::string& row : Words(text, rows)) table.push_back(Ints(row, columns));
  return table;
}

std::string Join(const std::vector<std::string>& parts, std::string_view between) {
  std::string out;
  // Compares addresses, not texts, so a later part equal to the first still gets its separator.
  for (const std::string& part : parts) out.append(&part == parts.data() ? "" : between).append(part);
  return out;
}

std::string Trim(std::string_view text) { return std::string(Trimmed(text)); }

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
  std::string out;
  for (size_t from = 0;;) {
    // An empty `what` would be found at once without moving on, and the loop would never end; the
    // text is returned unchanged instead. Inserted text is not searched again.
    size_t to = what.empty() ? text.npos : text.find(what, from);
    out += text.substr(from, to - from);
    if (to == text.npos) return out;
    out += with;
    from = to + what.size();
  }
}

size_t Length(std::string_view text) {
  size_t units = 0;
  for (size_t at = 0; at < text.size();) units += Units(NextCharacter(text, at));
  return units;
}

std::string Part(std::string_view text, size_t from, size_t count) {
  // `begin` at the end of the text means that the start has not been reached, so a `from` past the
  // end gives an empty text.
  size_t unit = 0, begin = text.size(), at = 0;
  while (at < text.size()) {
    if (unit >= from && begin == text.size()) begin = at;
    size_t next = at, units = Units(NextCharacter(text, next));
    // Units are counted from `from` even if it falls inside a pair. The pair is then left out, but
    // its second unit uses up count: two units from 1 of a pair followed by "ab" give "a".
    if (unit >= from && unit - from + units > count) break;
    at = next, unit += units;
  }
  return std::string(text.substr(begin, at - std::min(begin, at)));
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string out;
  for (size_t at = 0; at < text.size();) {
    char32_t c = NextCharacter(text, at);
    // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 adds to the upper bits. U+1F600 becomes D83D
    // DE00.
    if (Units(c) == 1) out += static_cast<char16_t>(c);
    else out += {static_cast<char16_t>(0xD7C0 + (c >> 10)), static_cast<char16_t>(0xDC00 + (c & 0x3FF))};
  }
  return out;
}

std::string ToUtf8(std::u16string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    char32_t c = text[i];
    bool pair = c >= 0xD800 && c < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
    if (pair) c = 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00);
    // A half pair that found no partner has no UTF-8 form and becomes the replacement character.
    Append(out, c >= 0xD800 && c < 0xE000 ? 0xFFFD : c);
  }
  return out;
}
}  // namespace Texts
