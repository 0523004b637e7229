#pragma once
#include "engine/ui/Widget.h"

// A bar that is filled from the left up to its value: a trough with a fill inside it, both sprites.
class ProgressBar : public Widget {
 public:
  float Value() const { return value_; }
  void SetValue(float value);  // 0 to 1
  Event<float> onChange;

  void SetTrough(std::string_view sprite) { trough_ = sprite, Changed(); }
  void SetFill(std::string_view sprite) { fill_ = sprite, Changed(); }
  float inset = 2.5f;  // between the trough's edge and the fill
  void Paint(Painter& painter) override;

 private:
  float value_ = 0;
  std::string trough_, fill_;
};
