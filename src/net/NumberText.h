#pragma once
#include <string_view>

// Floating-point numbers as the protocol writes them: general decimal form with at most 7 (float) or 15 (double)
// digits, as in 0.1, 100, 1.234568E+07, 1E-05.
class NumberText {
 public:
  explicit NumberText(float v);
  explicit NumberText(double v);
  operator std::string_view() const { return {text_, size_}; }

  // Throw CodecError if the text is not a number.
  static float ToFloat(std::string_view text);
  static double ToDouble(std::string_view text);

 private:
  template <class T>
  void Write(T v, int digits);
  char text_[32];
  size_t size_ = 0;
};
