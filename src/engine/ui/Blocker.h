#pragma once
#include "engine/ui/TapArea.h"

// Catches every tap on the whole screen that nothing in front of it takes: behind windows, and while a player has to
// wait. With a click handler it closes what it stands behind.
class Blocker : public TapArea {
 public:
  Box Area() const override { return {-kFar, -kFar, kFar, kFar}; }

 private:
  static constexpr float kFar = 1e5;
};
