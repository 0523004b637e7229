/*
 * Moves an object to a close view and back on a short tap, with tweens of position, rotation and
 * scale played forwards or backwards. While they run, isTween_ blocks further taps and the mask is
 * shown; the end of the scale tween stands for all three and clears both.
 */
#include "features/shows/TDShow.h"

#include "engine/Clock.h"

namespace {
COMPONENT(TDShow);
constexpr double kHold = 1;  // seconds: a longer touch is no tap
}  // namespace

void TDShow::Awake() {
  twP = Get<TweenPosition>(), twR = Get<TweenRotation>(), twS = Get<TweenScale>();
  twP->Stop(), twR->Stop(), twS->Stop();
  auto area = texture->Object().GetOrAdd<TapArea>();
  area->onPress.Add(On(this, [this](TapArea&, bool down) {
    if (down) pressedAt_ = Clock::Game();
  }));
  area->onClick.Add(On(this, &TDShow::OnClick));
}

void TDShow::Start() {
  twP->from = Object().LocalPosition(), twS->from = Object().LocalScale();
  // The character has to be set before Start for her rotation to be remembered for SetPos.
  if (chara) quaterion_ = chara->Rotation();
}

void TDShow::SetPos(const glm::vec3& world) {
  if (chara) chara->SetRotation(quaterion_);
  Object().SetPosition(world);
}
bool TDShow::IsInTexture(const glm::vec3& world) const {
  // Measured from the texture's middle: a width of 301 lets x run from -150 to 150.
  const glm::vec2 at = glm::abs(glm::vec2(texture->Object().ToLocal(world)));
  return at.x <= std::floor(texture->Width() / 2) && at.y <= std::floor(texture->Height() / 2);
}

void TDShow::OnClick() {
  if (isTween_ || Clock::Game() - pressedAt_ >= kHold) return;
  mask->SetActive(true);
  isTween_ = true;
  const bool close = !flag_;
  // The object may have moved since Start, so the way back leads to where it stands now. On
  // returning, these values must stay.
  if (close) twP->from = Object().LocalPosition(), twS->from = Object().LocalScale();
  twS->onFinished.Set(On(this, [this, close] { Arrived(close); }));
  twP->Play(close), twR->Play(close), twS->Play(close);
}
void TDShow::Arrived(bool close) {
  flag_ = close, isTween_ = false;
  mask->SetActive(false);
}

// Close by she follows the finger's way up and down.
void TDShow::Drag(const Pointer& finger) {
  if (chara) chara->SetLocalAngles(chara->LocalAngles() - glm::vec3(0, flag_ ? finger.moved.y : finger.moved.x, 0));
}
