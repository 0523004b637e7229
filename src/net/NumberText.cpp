/*
 * Converts between floating-point numbers and their protocol text, without regard to the locale
 * when writing. Write fills the fixed buffer text_, and Parse is the strict way back: the whole
 * text must be a number.
 */
#include "net/NumberText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>

#include "net/Message.h"

NumberText::NumberText(float v) { Write(v, 7); }
NumberText::NumberText(double v) { Write(v, 15); }

template <class T>
void NumberText::Write(T v, int digits) {
  std::string_view special = std::isnan(v)   ? "NaN"
                             : std::isinf(v) ? (v < 0 ? "-Infinity" : "Infinity")
                             : v == 0        ? "0"
                                             : "";
  char* end = special.empty() ? std::to_chars(text_, std::end(text_), v, std::chars_format::general, digits).ptr
                              : std::copy(special.begin(), special.end(), text_);
  // to_chars writes a small e, the protocol a capital one: 1e-05 becomes 1E-05.
  if (special.empty()) std::replace(text_, end, 'e', 'E');
  size_ = static_cast<size_t>(end - text_);
}

template <class T>
static T Parse(std::string_view text) {
  std::string_view digits = text;
  // from_chars does not accept a leading plus.
  if (digits.starts_with('+')) digits.remove_prefix(1);
  T v{};
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), v);
  // "12x" fails because characters are left over; an empty text leaves none over and is caught by
  // the error code.
  if (end != digits.data() + digits.size() || error == std::errc::invalid_argument)
    throw CodecError("not a number: " + std::string(text.substr(0, 40)));
  if (error == std::errc::result_out_of_range) {  // too small for T is 0, too large is a fault
    // from_chars leaves v unset here, so strtod decides: as a float, 1E-50 becomes 0 and 1E+50
    // infinity.
    v = static_cast<T>(std::strtod(std::string(digits).c_str(), nullptr));
    if (std::isinf(v)) throw CodecError("number too large: " + std::string(text.substr(0, 40)));
  }
  return v;
}
float NumberText::ToFloat(std::string_view text) { return Parse<float>(text); }
double NumberText::ToDouble(std::string_view text) { return Parse<double>(text); }
