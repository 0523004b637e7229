#pragma once
#include <glm/glm.hpp>

// What two fingers say together, frame by frame; a mouse says the same with its wheel and its right button.
namespace Gestures {
int Fingers();     // on the screen
glm::vec2 Drag();  // pixels that a single finger has moved in this frame

// Pixels that two fingers have moved apart in this frame; together: below 0. A step of the wheel counts as 120.
float Pinch();
float PinchGap();  // how far apart they are

// Degrees that two fingers have turned in this frame, counter-clockwise. A drag with the right button turns too.
float Twist();
float TwistTotal();  // since the gesture began
}  // namespace Gestures
