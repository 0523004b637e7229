/*
 * Moves effects on a sine wave around their height at Start; one kind also spins a part.
 */
#include "not_used_yet/SkillDecorate.h"

#include <numbers>

#include "engine/Clock.h"
#include "engine/Template.h"

namespace {
COMPONENT(SkillDecorate7044);
COMPONENT(SkillDecorate7045);
COMPONENT(SkillDecorate7046);
}  // namespace

void SkillDecorate::Start() { startY_ = Object().Position().y; }
void SkillDecorate::Update() {
  lifeTime_ += Clock::Delta();
  glm::vec3 place = Object().Position();
  // The phase is in seconds, and a whole wave lasts twice halfPeriod_: 0.46 seconds for
  // SkillDecorate7044.
  place.y = startY_ + amplitude_ * std::sin((lifeTime_ + phase_) * std::numbers::pi_v<float> / halfPeriod_);
  Object().SetPosition(place);
}
void SkillDecorate7046::Update() {
  constexpr float kSpin = 2500;  // degrees a second
  SkillDecorate::Update();
  rotMain->SetAngles({0, 0, std::fmod(lifeTime_ * kSpin, 360.f)});
}
