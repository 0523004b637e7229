#include "features/house/CameraTouchMove.h"

#include "engine/Clock.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/FitCamera.h"
#include "engine/Gestures.h"
#include "engine/Input.h"
#include "engine/Template.h"
#include "engine/ui/UIRoot.h"
#include "features/house/DollHouseView.h"
#include "features/house/MainDollHouseView.h"

namespace {
constexpr float kDamping = 15;     // of the way that is left, per second
constexpr float kThere = 0.002f;   // no eye sees that it is not
constexpr float kPinch = -0.025f;  // distance for a pixel
constexpr float kTwist = 2.4f;     // degrees for a degree
constexpr float kGardenX = 15, kGardenZ = 10;
PerRun<Ref<CameraTouchMove>> instance;
COMPONENT(CameraTouchMove);
}  // namespace

Ref<CameraTouchMove> CameraTouchMove::Instance() { return *instance; }
void CameraTouchMove::Awake() {
  *instance = this;
  ReSet();
}

void CameraTouchMove::ReSet() {
  distance = 12, x = startX, y = startY;
  first->Object().SetPosition(WantedPosition());
}

void CameraTouchMove::MoveTarget(float toX, float toZ) {
  if (std::abs(toX) < kGardenX && std::abs(toZ) < kGardenZ)
    target->SetLocalPosition({toX, target->LocalPosition().y, toZ});
}

// Of a screen of usual shape; taller ones see as much from side to side.
void CameraTouchMove::SetField(float degrees, float aside) {
  constexpr float kUsual = 16 / 9.f;
  for (Camera* camera : {first.get(), second.get()}) {
    camera->fieldOfView = TallerField(degrees, std::max(1.f, kUsual / camera->Aspect()));
    camera->shift = {-2 * aside / UIRoot::Canvas().x, 0};
  }
}

glm::vec3 CameraTouchMove::GroundUnder(const glm::vec2& screen) const {
  const glm::vec3 eye = WantedPosition() - target->Position(), sight = first->ScreenRay(screen).along;
  return eye - sight * (eye.y / sight.y);
}

void CameraTouchMove::Zoom(float pinch) {
  const bool decorates = DollHouseView::OnTop(), wheel = Input::Wheel() != 0;
  if (wheel && MainDollHouseView::PointsAtWidget()) return;  // a list moves
  if (wheel && decorates) minDistance = 10, maxDistance = 22;
  distance += pinch * kPinch;
  MainDollHouseView::Gates().scaled = true;
  if (decorates) DollHouseView::Instance()->UpdateScaleButton();
}

void CameraTouchMove::Update() {
  const bool decorates = DollHouseView::OnTop(), home = MainDollHouseView::OnTop();
  if (const float pinch = Gestures::Pinch(); pinch != 0 && (decorates || home) && MainDollHouseView::Gates().scale)
    Zoom(pinch);
  if (const float twist = Gestures::Twist(); twist != 0 && home && MainDollHouseView::Gates().rotate) {
    x += kTwist * twist;
    MainDollHouseView::Gates().rotated = true;
  }
}

void CameraTouchMove::LateUpdate() {
  SceneObject& eye = first->Object();
  distance = std::clamp(distance, minDistance, maxDistance);
  const float part = std::min(Clock::Delta() * kDamping, 1.f);
  // Once it is there it rests: whatever moves by a hair is drawn anew with all that stands.
  const bool there = glm::distance(eye.Position(), WantedPosition()) < kThere &&
                     std::abs(glm::dot(eye.Rotation(), WantedRotation())) > 1 - kThere * kThere;
  eye.SetRotation(there ? WantedRotation() : glm::slerp(eye.Rotation(), WantedRotation(), part));
  eye.SetPosition(there ? WantedPosition() : glm::mix(eye.Position(), WantedPosition(), part));
  // Nothing comes nearer than that, and what lies flat on the floor needs all of the depth buffer.
  first->nearest = second->nearest = distance * 0.4f;
  second->Object().SetRotation(eye.Rotation());
  second->Object().SetPosition(eye.Position());
}
