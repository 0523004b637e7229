/*
 * Moves a factor between 0 and 1 in real time, bends it through an ease or keys and hands it to
 * the Apply of the concrete tween. Update waits out the delay, steps the factor, lets the style
 * decide what reaching an end means, and samples before it tells of the finish. The four
 * components share one set of template attributes.
 */
#include "engine/WidgetTween.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Template.h"

bool FromText(std::string_view text, WidgetTween::Style& style) {
  if (text == "once") style = WidgetTween::Once;
  else if (text == "loop") style = WidgetTween::Loop;
  else if (text == "pingpong") style = WidgetTween::PingPong;
  else return false;
  return true;
}

namespace {
template <class T>
void Describe(Attributes<T>& a) {
  a("from", &T::SetFrom), a("to", &T::SetTo);
  a("delay", &T::delay), a("duration", &T::duration), a("style", &T::style), a("ease", &T::ease),
      a("keys", &T::SetKeys);
}
COMPONENT(TweenPosition, Describe(a));
COMPONENT(TweenScale, Describe(a));
COMPONENT(TweenRotation, Describe(a));
COMPONENT(TweenAlpha, Describe(a));
}  // namespace

void WidgetTween::SetKeys(std::string_view text) {
  keys.clear();
  while (!text.empty()) {
    std::string_view key = text.substr(0, text.find(' '));
    text.remove_prefix(std::min(text.size(), key.size() + 1));
    glm::vec2 k;
    size_t colon = key.find(':');
    // An entry without a colon or with a bad number is left out, as is the empty one between two
    // spaces.
    if (colon != key.npos && FromText(key.substr(0, colon), k.x) && FromText(key.substr(colon + 1), k.y))
      keys.push_back(k);
  }
}

float WidgetTween::Curve(float t) const {
  if (keys.size() < 2) return Eased(ease, t);
  if (t <= keys.front().x) return keys.front().y;
  // The first later key is taken, so t lies at or after the key before it and the divisor is above
  // zero. With "0:0 0.7:1.1 1:1", t = 0.35 gives x = 0.5 and the value 0.55.
  for (size_t i = 1; i < keys.size(); ++i)
    if (t < keys[i].x) {
      float x = (t - keys[i - 1].x) / (keys[i].x - keys[i - 1].x);
      return glm::mix(keys[i - 1].y, keys[i].y, x * x * (3 - 2 * x));
    }
  return keys.back().y;
}

void WidgetTween::Sample() { Apply(Curve(factor_)); }

void WidgetTween::Play(bool forward) {
  forward_ = forward;
  playing_ = true;
  SetEnabled(true);
  Sample();
}

void WidgetTween::ResetToBeginning() {
  factor_ = forward_ ? 0.f : 1.f;
  waited_ = 0;
  Sample();
}

void WidgetTween::JumpToEnd() {
  factor_ = forward_ ? 1.f : 0.f;
  playing_ = false;
  Sample();
}

void WidgetTween::Stop() { playing_ = false; }

void WidgetTween::Update() {
  if (!playing_) return;
  float passed = Clock::RealDelta();
  if (waited_ < delay) {
    waited_ += passed;
    if (waited_ < delay) return;
    // Only the time beyond the delay counts: delay 0.5 and 0.51 waited leave 0.01.
    passed = waited_ - delay;
  }
  factor_ += (forward_ ? 1 : -1) * (duration > 0 ? passed / duration : 1);
  bool over = forward_ ? factor_ >= 1 - 1e-5f : factor_ <= 1e-5f;
  // Keeps the surplus in both directions: 1.25 becomes 0.25, and -0.25 becomes 0.75.
  if (over && style == Loop) factor_ -= std::floor(factor_), over = false;
  if (over && style == PingPong) forward_ = !forward_, over = false, factor_ = std::clamp(factor_, 0.f, 1.f);
  if (over) factor_ = forward_ ? 1.f : 0.f, playing_ = false;
  Sample();
  // Last, when the state is settled, so a handler can start the tween again. Loop and PingPong do
  // not get here with over set.
  if (over) onFinished();
}
