#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Numbers as texts and back, delimited texts, lengths in UTF-16 units, and the codings of texts and bytes.
// Nothing here throws: what cannot be read is none, and a format without its argument leaves the place empty.
namespace Texts {

// What can stand in a format: a text, or a number in its shortest decimal form.
struct Value {
  Value(bool value) : text(value ? "True" : "False") {}
  template <std::integral T>
  Value(T value) : text(std::to_string(value)), isNumber(true) {}
  Value(float value);
  Value(double value);
  Value(const char* value) : text(value) {}
  Value(std::string_view value) : text(value) {}
  Value(std::string value) : text(std::move(value)) {}

  std::string text;
  bool isNumber = false;
};

// --- Numbers as texts

// A number by a pattern: "0.##" (at most two decimals), "00" (at least two digits), "#,##0", "D2", "F2", "N0".
std::string Number(const Value& value, std::string_view pattern);
// "{0:00}:{1:00}" with its arguments; {{ and }} stand for braces.
std::string FormatAll(std::string_view format, const Value* values, size_t count);
template <class... A>
std::string Format(std::string_view format, const A&... values) {
  std::array<Value, sizeof...(A)> all{Value(values)...};
  return FormatAll(format, all.data(), all.size());
}
// Rounds to so many decimals; a value in the middle goes to the even neighbour: 0.5 to 0, 1.5 to 2.
double RoundHalfEven(double value, int decimals = 0);

// --- Texts as numbers

// The number that the whole text stands for, with blanks around it ignored; none when it is not one or does not fit.
template <class T>  // int32_t, int64_t, float, double, or bool ("True", "false")
std::optional<T> Parse(std::string_view text);
template <class T>
T ParseOr(std::string_view text, std::type_identity_t<T> otherwise) {
  return Parse<T>(text).value_or(otherwise);
}
// The number, or 0.
inline int ToInt(std::string_view text) { return ParseOr<int>(text, 0); }

// --- Pieces

// The parts between any of the separators, also empty ones; an empty text has none.
std::vector<std::string> Split(std::string_view text, std::string_view separators);
// As Split, without empty parts.
std::vector<std::string> Words(std::string_view text, std::string_view separators);
// The numbers of a list like "3,4,5"; a part that is no number counts as 0.
std::vector<int> Ints(std::string_view text, std::string_view separators = ",");
// The rows of a table like "kind,id,count;kind,id,count", without empty rows.
std::vector<std::vector<int>> IntRows(std::string_view text, std::string_view rows = ";",
                                      std::string_view columns = ",");
std::string Join(const std::vector<std::string>& parts, std::string_view between);
std::string Trim(std::string_view text);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);

// --- Unicode: texts are UTF-8, lengths that players see count UTF-16 units

size_t Length(std::string_view text);
// At most so many units from a position; a character of two units is never cut in half.
std::string Part(std::string_view text, size_t from, size_t count = std::string::npos);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

// --- Codings

// 32 lower-case hexadecimal digits.
std::string Md5(std::string_view bytes);
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);
// For a part of an address or of a form: all but letters, digits and "-_.~" becomes %XX.
std::string ToUrl(std::string_view text);
std::string FromUrl(std::string_view text);
// AES-128 in CBC mode with PKCS#7 padding; key and start vector have 16 bytes. None when they have not, and when the
// bytes were not encrypted with them.
std::optional<std::string> Encrypt(std::string_view bytes, std::string_view key, std::string_view start);
std::optional<std::string> Decrypt(std::string_view bytes, std::string_view key, std::string_view start);
}  // namespace Texts
