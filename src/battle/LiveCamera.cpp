/*
 * Ends a close-up whose time is up, then turns the camera holder by the finger's horizontal
 * travel, within a fixed arc.
 */
#include "battle/Live.h"
#include "battle/ScenePosField.h"
#include "engine/Clock.h"
#include "engine/Input.h"

// The player turns the stage with a finger.
void Live::Update() {
  if (closeupEnd_ > 0 && Clock::Game() >= closeupEnd_) EndCloseup();
  constexpr float kPerPixel = 0.2f, kFrom = 291, kTo = 359;  // degrees
  if (Input::Pressed()) {
    isDown_ = !Input::OverWidget();
    mouseX_ = Input::Position().x;
  }
  if (Input::Held() && isDown_ && !isOver && !IsBoss()) {
    SceneObject& holder = *ScenePosField::Ins()->cameras;
    const float turn = (Input::Position().x - std::exchange(mouseX_, Input::Position().x)) * kPerPixel;
    const float yaw = holder.Angles().y;
    // Angles below 140 count a full circle more: 10 becomes 370 and is held at 359 instead of
    // jumping to 291.
    const float wanted = std::clamp((yaw < 140 ? yaw + 360 : yaw) + turn, kFrom, kTo);
    if (turn != 0 && wanted != yaw) {
      holder.SetAngles({0, wanted, 0});
      UpdateHpBarPos();
    }
  }
  if (Input::Released()) isDown_ = false;
}
