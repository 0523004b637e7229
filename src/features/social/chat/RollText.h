#pragma once
#include <cmath>

#include "engine/Tween.h"
#include "engine/ui/Label.h"

// Runs a text across its strip, from right to left: `seconds` long, and longer for one of more than 1000 units.
inline void RollText(Label& text, float from, float to, float seconds, Callback<> done) {
  const float width = text.TextSize().x;
  text.Object().SetLocalPosition({from, 0, 0});
  Tween::MoveLocal(&text.Object(), {to - width, 0, 0}, width <= 1000 ? seconds : std::floor(width / 100))
      ->OnDone(std::move(done));
}
