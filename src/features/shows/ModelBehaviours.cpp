/*
 * Gives models, effects and widgets small behaviours that don't depend on each other. Some set a
 * thing once when their object wakes or starts, such as what is hidden or the order of drawing;
 * others go on frame by frame and keep their progress in their own fields. The replay waits for a
 * call of Play and then runs as a routine.
 */
#include "features/shows/ModelBehaviours.h"

#include "engine/Clock.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Input.h"
#include "engine/Report.h"
#include "engine/WidgetTween.h"
#include "state/Global.h"

namespace {
COMPONENT(RePlayAnimation);
COMPONENT(GraphicAdapterControl);
COMPONENT(AutoAnimSprite);
COMPONENT(ResetLayersTools);
COMPONENT(MouseFollowRotation);
COMPONENT(ModifyRendererOrder);
COMPONENT(PlayTinyIdleByF);
}  // namespace

void RePlayAnimation::Play() { StartRoutine(Round()); }
Routine RePlayAnimation::Round() {
  constexpr float kLasts = 4;
  // The wait stands in the loop's step, so the first round begins at once and the next ones after
  // 4, 8 and 12 seconds.
  for (;; co_await Seconds(kLasts)) {
    child->SetActive(false), child->SetActive(true);  // which begins models and sparks anew, but no tweens
    for (auto& tween : child->GetAllInChildren<WidgetTween>()) tween->ResetToBeginning(), tween->PlayForward();
  }
}

void GraphicAdapterControl::Awake() {
  const GraphicStrategy& level = Global->graphicStrategy;
  // Level 3 hides nothing, level 2 hides the objects of the middle list, and below that both lists
  // of objects are hidden and both lists of animators disabled.
  if (level.ShowLevel3FX) return;
  const bool low = !level.ShowLevel2FX;
  if (low)
    for (auto& thing : hideInSettingLow) thing->SetActive(false);
  for (auto& thing : hideInSettingMiddle) thing->SetActive(false);
  if (!low) return;
  for (auto& movement : hideAnimInSettingLow) movement->SetEnabled(false);
  for (auto& movement : hideAnimInSettingMiddle) movement->SetEnabled(false);
}

// A long frame shows one picture more, not several.
void AutoAnimSprite::Update() {
  if ((nextFrameTime_ += Clock::Delta()) < speed) return;
  nextFrameTime_ = 0;
  // Counts from 1: 0 becomes 1, 28 becomes 29, and 29 becomes 1 again.
  currentFrame_ = currentFrame_ % totalFrames + 1;
  if (auto sprite = Get<Sprite>()) sprite->SetName(fmt::format("{:03}", currentFrame_));
}

void ResetLayersTools::LateUpdate() {
  if (Object().Layer() != DEFAULT_LAYER) Object().SetLayerOfTree(DEFAULT_LAYER);
}

// --- The camera around a thing

void MouseFollowRotation::Start() {
  const glm::vec3 angles = Object().Angles();
  x_ = angles.y, y_ = angles.x;
  mouse_ = Input::Position();
}

// Takes back one turn at most, then clamps: 370 becomes 10, but 800 becomes 440 and so ends at
// max.
float MouseFollowRotation::ClampAngle(float angle, float min, float max) {
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::clamp(angle, min, max);
}

void MouseFollowRotation::LateUpdate() {
  // One unit of a mouse's movement is twenty pixels, one of its wheel ten notches.
  constexpr float kStep = 0.02f, kPixels = 0.05f, kNotch = 0.1f;
  // Taken before the tests for a target and the button, so that movement made without them is used
  // up and causes no jump later.
  const glm::vec2 moved = (Input::Position() - std::exchange(mouse_, Input::Position())) * kPixels;
  if (!target) return;
  if (Input::SecondButton()) {
    x_ += moved.x * xSpeed * kStep;
    y_ = ClampAngle(y_ - moved.y * ySpeed * kStep, yMinLimit, yMaxLimit);
  }
  distance = std::clamp(distance - Input::Wheel() * kNotch * mSpeed, minDistance.value, maxDistance.value);
  const glm::quat turn = QuatOfAngles({y_, x_, 0});
  const glm::vec3 place = target->Position() + turn * glm::vec3(0, 0, -distance);
  // A share of what remains, not a fixed step: 0.02 s * 5 is 0.1 of the way. The cap at 1 keeps a
  // long frame from overshooting.
  const float part = needDamping ? std::min(Clock::Delta() * damping, 1.f) : 1;
  Object().SetRotation(glm::slerp(Object().Rotation(), turn, part));
  Object().SetPosition(glm::mix(Object().Position(), place, part));
}

void ModifyRendererOrder::Start() {
  if (auto renderer = Get<Renderer>()) renderer->order = order;
}

void PlayTinyIdleByF::Start() {
  mAnim = Object().GetInChildren<Animator>();
  if (mAnim) return;
  std::string path = Object().name;
  for (const SceneObject* above = Object().Parent(); above; above = above->Parent()) path = above->name + "/" + path;
  Report(path + " has no Animation component");
}
void PlayTinyIdleByF::Update() {
  const std::string& typed = Input::Typed();
  if (mAnim && (typed == "f" || typed == "F")) mAnim->CrossFadePart("f_TinyIdle", 0.2f);
}
