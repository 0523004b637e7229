/*
 * Maps progress from 0 to 1 onto a curve and reads the names of curves from text. Eased settles
 * both ends itself and picks a formula for what lies between; the Out curves are mostly the In
 * curves turned around, 1 - f(1 - t). The default curve is shared by the whole program, so
 * changing it affects every later call with Ease::Default.
 */
#include "engine/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
Ease byDefault = Ease::OutQuad;
// The position of a name is the number of its Ease, since FromText casts the index: both orders
// must change together.
constexpr const char* kNames[] = {"Default",   "Linear",     "InSine",   "OutSine",  "InOutSine",  "InQuad",
                                  "OutQuad",   "InOutQuad",  "InCubic",  "OutCubic", "InOutCubic", "InQuart",
                                  "OutQuart",  "InOutQuart", "InExpo",   "OutExpo",  "InBack",     "OutBack",
                                  "InOutBack", "OutElastic", "OutBounce"};

float Power(float t, int n) { return std::pow(t, static_cast<float>(n)); }
// Joins two halves at 0.5. With n = 2, t = 0.25 gives 0.5² / 2 = 0.125 and t = 0.75 gives 1 -
// 0.125 = 0.875.
float InOut(float t, int n) { return t < 0.5f ? Power(2 * t, n) / 2 : 1 - Power(2 - 2 * t, n) / 2; }
// Four parabolas that meet at 1, where the ball touches: at t = 1 / d the first gives n / d² = 1,
// and the second starts there with n * (0.5 / d)² + 0.75 = 1.
float Bounce(float t) {
  constexpr float n = 7.5625f, d = 2.75f;
  if (t < 1 / d) return n * t * t;
  if (t < 2 / d) return t -= 1.5f / d, n * t * t + 0.75f;
  if (t < 2.5f / d) return t -= 2.25f / d, n * t * t + 0.9375f;
  return t -= 2.625f / d, n * t * t + 0.984375f;
}
// Runs below 0 before it rises: t = 0.5 gives about -0.088. Callers must bear values outside 0 to
// 1.
float Back(float t) { return 2.70158f * t * t * t - 1.70158f * t * t; }
}  // namespace

// Default must not stand for itself, or Eased would call itself without end.
void SetDefaultEase(Ease ease) { byDefault = ease == Ease::Default ? Ease::OutQuad : ease; }

float Eased(Ease ease, float t) {
  // Makes the ends exact, which not all formulas are: InExpo would give 2^-10, about 0.001, at 0.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  constexpr float pi = std::numbers::pi_v<float>;
  switch (ease) {
    case Ease::Default: return Eased(byDefault, t);
    case Ease::Linear: return t;
    case Ease::InSine: return 1 - std::cos(t * pi / 2);
    case Ease::OutSine: return std::sin(t * pi / 2);
    case Ease::InOutSine: return (1 - std::cos(t * pi)) / 2;
    case Ease::InQuad: return Power(t, 2);
    case Ease::OutQuad: return 1 - Power(1 - t, 2);
    case Ease::InOutQuad: return InOut(t, 2);
    case Ease::InCubic: return Power(t, 3);
    case Ease::OutCubic: return 1 - Power(1 - t, 3);
    case Ease::InOutCubic: return InOut(t, 3);
    case Ease::InQuart: return Power(t, 4);
    case Ease::OutQuart: return 1 - Power(1 - t, 4);
    case Ease::InOutQuart: return InOut(t, 4);
    case Ease::InExpo: return std::exp2(10 * t - 10);
    case Ease::OutExpo: return 1 - std::exp2(-10 * t);
    case Ease::InBack: return Back(t);
    case Ease::OutBack: return 1 - Back(1 - t);
    case Ease::InOutBack: return t < 0.5f ? Back(2 * t) / 2 : 1 - Back(2 - 2 * t) / 2;
    // A sine that dies away around 1, so it overshoots before it settles.
    case Ease::OutElastic: return std::exp2(-10 * t) * std::sin((10 * t - 0.75f) * 2 * pi / 3) + 1;
    case Ease::OutBounce: return Bounce(t);
  }
  return t;
}

// The name must match exactly, capitals included; for an unknown one `ease` keeps its value.
bool FromText(std::string_view text, Ease& ease) {
  auto it = std::find(std::begin(kNames), std::end(kNames), text);
  if (it == std::end(kNames)) return false;
  ease = static_cast<Ease>(it - std::begin(kNames));
  return true;
}
