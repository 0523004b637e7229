/*
 * Runs callbacks on frame time, once or repeatedly.
 */
#include "not_used_yet/MyInvoke.h"

#include "engine/Clock.h"

void MyInvoke::InitView(float seconds, Callback<> back, Ref<Sprite> sprite) {
  seconds_ = seconds, elapsed_ = 0, back_ = std::move(back), sprite_ = sprite;
  if (sprite_) sprite_->Object().SetActive(true);
}

void MyInvoke::Update() {
  elapsed_ += Clock::Delta();
  // After 1 of 4 seconds the fill is 0.75; a length of zero would divide by zero, so it shows
  // empty.
  if (sprite_) sprite_->SetFillAmount(seconds_ > 0 ? 1 - elapsed_ / seconds_ : 0);
  if (elapsed_ <= seconds_) return;
  if (sprite_) sprite_->Object().SetActive(false);
  back_();
  Destroy();
}

void MyInvokeRepeate::Begin(Callback<> call, float every) {
  call_ = std::move(call), every_ = every, elapsed_ = 0, running_ = true;
}

void MyInvokeRepeate::Update() {
  if (!running_) return;
  elapsed_ += Clock::Delta();
  if (elapsed_ <= every_) return;
  // Keeping the excess stops the rhythm from drifting; a long frame still makes one call.
  elapsed_ -= every_;
  call_();
}
