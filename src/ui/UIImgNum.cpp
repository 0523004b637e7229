/*
 * Passes a number on as text for the digit pictures, unless it is unchanged.
 */
#include "ui/UIImgNum.h"

namespace {
using ImgNum = UIImgNum;
COMPONENT(ImgNum, Widget::Describe(a); a("font", &ImgNum::SetFont), a("num", &ImgNum::SetNum));
}  // namespace

void UIImgNum::SetNum(int num) {
  if (num == num_) return;
  num_ = num;
  SetText(std::to_string(num));
}
