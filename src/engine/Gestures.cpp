/*
 * Once a frame, Look derives drag, pinch and twist from the touches, wheel and second button that
 * Input holds, and the getters return that result until the next frame. It has to run after
 * Input's own step, which fills in how far each finger moved.
 */
#include "engine/Gestures.h"

#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"

namespace {
constexpr float kPixelsForStep = 120, kDegreesForPixel = 0.3f;

struct State {
  glm::vec2 drag{0}, pointer{0};
  float pinch = 0, gap = 0, twist = 0, total = 0;
  bool second = false;
};
PerRun<State> now;

float Angle(const glm::vec2& v) { return glm::degrees(std::atan2(v.y, v.x)); }

void Look() {
  State& s = *now;
  s.drag = glm::vec2(0), s.pinch = 0, s.twist = 0;
  std::vector<Input::Touch> fingers;
  std::ranges::copy_if(Input::Touches(), std::back_inserter(fingers), &Input::Touch::held);
  const bool second = Input::SecondButton();
  if (fingers.size() >= 2) {
    const glm::vec2 apart = fingers[1].position - fingers[0].position;
    // Undoes this frame's movement to get the earlier distance: fingers now 100 apart, the second
    // having moved 10 outwards, were 90 apart, so pinch is 10.
    const glm::vec2 before = apart - fingers[1].moved + fingers[0].moved;
    s.gap = glm::length(apart);
    s.pinch = s.gap - glm::length(before);
    // Takes the short way round: from 179 to -179 degrees is a turn of 2, not -358.
    s.twist = std::remainder(Angle(apart) - Angle(before), 360.f);
  } else {
    if (fingers.size() == 1) s.drag = fingers[0].moved;
    s.pinch = Input::Wheel() * kPixelsForStep;
    // Needs the button in the previous frame too, so that the frame of the press does not count a
    // jump of the pointer. 10 pixels give 3 degrees.
    if (second && s.second) s.twist = (Input::Position().x - s.pointer.x) * kDegreesForPixel;
    // The sum starts anew only when there are neither two fingers nor the button.
    if (!second) s.total = 0;
  }
  s.total += s.twist;
  s.second = second, s.pointer = Input::Position();
}
const bool hooked = (Loop::AddToPhase(Loop::Input, Look, -90), true);  // right after the input itself
}  // namespace

int Gestures::Fingers() { return Input::TouchCount(); }
glm::vec2 Gestures::Drag() { return now->drag; }
float Gestures::Pinch() { return now->pinch; }
float Gestures::PinchGap() { return now->gap; }
float Gestures::Twist() { return now->twist; }
float Gestures::TwistTotal() { return now->total; }
