/*
 * Feeds touches and mouse input to Input, lets the Loop run a frame, and checks what Gestures
 * makes of it. Input counts only once a Loop::Step has passed, so changes are followed by a step
 * before they are looked at. Drag, Pinch and Twist tell what changed in the last frame; PinchGap
 * and TwistTotal tell how things stand.
 */
#include "engine/Gestures.h"

#include "engine/Input.h"
#include "Stepped.h"

namespace {
struct GesturesTest : Stepped {};

TEST_F(GesturesTest, TwoFingersPinchAndTwist) {
  Input::Down(1, {100, 100});
  Loop::Step(0.02);
  Input::Move(1, {110, 100});
  Loop::Step(0.02);
  EXPECT_EQ(Gestures::Drag(), glm::vec2(10, 0));
  Input::Down(2, {210, 100});
  Loop::Step(0.02);
  EXPECT_EQ(Gestures::Fingers(), 2);
  Input::Move(2, {310, 100});
  Loop::Step(0.02);
  EXPECT_FLOAT_EQ(Gestures::Pinch(), 100);
  EXPECT_FLOAT_EQ(Gestures::PinchGap(), 200);
  EXPECT_EQ(Gestures::Drag(), glm::vec2(0));
  // From (310, 100) to (110, 300) around the finger at (110, 100): the gap stays 200, so no pinch,
  // and the direction makes a quarter turn.
  Input::Move(2, {110, 300});
  Loop::Step(0.02);
  EXPECT_FLOAT_EQ(Gestures::Twist(), 90);
  EXPECT_NEAR(Gestures::Pinch(), 0, 1e-3);
  Loop::Step(0.02);
  EXPECT_EQ(Gestures::Twist(), 0);
  EXPECT_FLOAT_EQ(Gestures::TwistTotal(), 90);
}

// A quick finger has gone on before the frame in which it came: what it was put on is what it drags.
TEST_F(GesturesTest, ATouchBeginsWhereItWasPutDown) {
  Input::Down(1, {100, 100});
  Input::Move(1, {130, 100});
  Loop::Step(0.02);
  EXPECT_TRUE(Input::Pressed());
  EXPECT_EQ(Input::Position(), glm::vec2(100, 100));
  Loop::Step(0.02);
  EXPECT_EQ(Input::Position(), glm::vec2(130, 100));
}

TEST_F(GesturesTest, AMouseDoesTheSame) {
  Input::Scroll(1);
  Loop::Step(0.02);
  EXPECT_GT(Gestures::Pinch(), 0);
  Input::SetSecondButton(true);
  Loop::Step(0.02);
  Input::Move(0, {50, 0});
  Loop::Step(0.02);
  EXPECT_GT(std::abs(Gestures::Twist()), 0);
  EXPECT_EQ(Gestures::Pinch(), 0);
}
}  // namespace
