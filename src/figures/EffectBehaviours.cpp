/*
 * Small components that move, turn, scale, time or remove the objects of visual effects. They work
 * independently of each other: each keeps its own state, and those that animate advance it in
 * Update by the game clock or by the frame. Two helpers, SetOffset and Turn, are shared by the
 * scrolling and the rotating ones. The registrations at the end make the types known as
 * components.
 */
#include "figures/EffectBehaviours.h"

#include "engine/Clock.h"
#include "engine/Random.h"
#include "engine/Template.h"

namespace {
void SetOffset(Renderer* renderer, int material, const glm::vec2& offset) {
  if (renderer && material == 0) renderer->OwnMaterial().offset = offset;  // a renderer has one
}
// The turn is multiplied on the right, so it goes around the object's own axes as they stand now.
void Turn(SceneObject& o, const glm::vec3& degrees) { o.SetLocalRotation(o.LocalRotation() * QuatOfAngles(degrees)); }
}  // namespace

void Destroy::Awake() { Object().Destroy(lifetime); }

void DestroyObject::Start() { m_Time = Clock::Game(); }
void DestroyObject::Update() {
  if (Clock::Game() > m_Time + m_DestroytTime) Object().Destroy();
}

void Effect1030CEx::ResetByMagicId(int id) {
  go9011->SetActive(id == 9011);
  go9012->SetActive(id != 9011);
  // Multiplies the present scale, so call this once for an effect: a second call would take 1.5 to
  // 2.25.
  if (id != 9011) Object().SetLocalScale(Object().LocalScale() * 1.5f);
}

void LookAtTargetVfx::Update() {
  if (Target) Object().LookAt(Target->Position());
}

// Straight lines between the points, which must be sorted by time. With 0:0 and 2:10, time 1 gives
// 5. Before the first point its value holds, after the last one that of the last; two points at
// the same time make a step without a division by zero.
float Curve::At(float time) const {
  if (points.empty()) return 0;
  for (size_t i = 1; i < points.size(); ++i)
    if (const glm::vec2 a = points[i - 1], b = points[i]; time < b.x)
      return b.x > a.x ? glm::mix(a.y, b.y, std::max(0.f, (time - a.x) / (b.x - a.x))) : b.y;
  return points.back().y;
}

// Reads "time:value" pairs separated by commas, such as "0:0,2:10". On a malformed pair it returns
// false and leaves curve untouched; an empty text is valid and gives a curve without points.
bool FromText(std::string_view text, Curve& curve) {
  Curve read;
  while (!text.empty()) {
    const std::string_view point = text.substr(0, text.find(','));
    const size_t colon = std::min(point.find(':'), point.size());
    glm::vec2 p(0);
    if (colon == point.size() || !FromText(point.substr(0, colon), p.x) || !FromText(point.substr(colon + 1), p.y))
      return false;
    read.points.push_back(p);
    // The last point has no comma behind it, so the step is limited to what is left.
    text.remove_prefix(std::min(point.size() + 1, text.size()));
  }
  curve = std::move(read);
  return true;
}

void UVAnimation::OnEnable() {
  mTime = 0;
  // The offset to restore is recorded only the first time, when the material is fetched.
  if (mat) return;
  if (Ref<Renderer> r = Get<Renderer>()) mat = r->SharedMaterial();
  if (mat) oldOffset = localOffset = mat->offset;
}
void UVAnimation::Update() {
  // Both curves need points; otherwise the offset runs on steadily along Direction.
  if (allowCurve && !curveX.value.points.empty() && !curveY.value.points.empty()) {
    mTime += Clock::Delta();
    localOffset = {curveX.value.At(mTime), curveY.value.At(mTime)};
  } else localOffset += Direction.value * (Clock::Delta() * Speed);
  if (mat) mat->offset = localOffset;
}
void UVAnimation::OnDisable() {
  // The material is shared, so the shift would outlast this object if it weren't taken back.
  localOffset = oldOffset;
  if (mat) mat->offset = localOffset;
}

void AnimationEventListener::OnStartPlayAnimation(const UiEvent& e) { delegateAction(std::string(e.text)); }
void AnimationEventListener::OnAnimationEndEvent(const UiEvent& e) { delegateAction(std::string(e.text)); }

void LeaveParent::Start() { Object().SetParentKeepPlace(nullptr); }

void ParticleRenderQueue::Awake() {
  constexpr int kSeeThrough = 3000;  // where the queue of what one sees through begins
  // Turns an absolute queue into an order relative to that start: 3005 becomes 5, 2990 becomes
  // -10.
  if (Ref<Renderer> r = Get<Renderer>()) r->order = renderQueue - kSeeThrough;
}

// The end times count from the start, not from the previous phase, and must ascend: {1, 3} ends
// phase 0 after 1 second and phase 1 after 3. At most one phase ends in a frame. With none left,
// the component removes itself and leaves the object.
void EventTimer::Update() {
  if (phaseEndTime.empty()) return Component::Destroy();
  since += Clock::Delta();
  if (since <= phaseEndTime.front()) return;
  OnPhaseEnd(int(phaseIndex));
  // Checked again because OnPhaseEnd may have emptied the list.
  if (!phaseEndTime.empty()) phaseEndTime.erase(phaseEndTime.begin());
  ++phaseIndex;
}

void AntiZoomParent::Awake() { basicZoom = Object().LocalScale(); }
void AntiZoomParent::Update() {
  if (!markParent) return;
  const glm::vec3 s = markParent->LocalScale(), d = s - markScale;
  // Leaves out changes too small to see, below about 0.00001.
  if (glm::dot(d, d) < 1e-10f) return;
  markScale = s;
  // Divides the parent's scale out again: at a parent scale of 2 the object gets half its own, so
  // its size stays. The depth isn't corrected, and a scale of 0 is skipped as it can't be divided
  // by.
  if (s.x != 0 && s.y != 0) Object().SetLocalScale({basicZoom.x / s.x, basicZoom.y / s.y, basicZoom.z});
}

void UVscroll::Start() { rend = Get<Renderer>(); }
void UVscroll::Update() {
  // Computed from the clock and not added up, so objects with equal speeds scroll in step whenever
  // they were created.
  SetOffset(rend.get(), materialId, glm::vec2(scrollSpeedX, scrollSpeedY) * static_cast<float>(Clock::Game()));
}

void UVscrollRand::Start() { rend = Get<Renderer>(); }
void UVscrollRand::Update() {
  // Numbers the periods: with a period of 2 seconds, second 5 lies in number 2. A new target is
  // drawn when the number changes; with period 0 or less it stays 0.
  const int now = period > 0 ? static_cast<int>(Clock::Game() / period) : 0;
  if (now != lastPeriod) {
    lastPeriod = now;
    target = {Random::Float(scrollSpeedXMin, scrollSpeedXMax), Random::Float(scrollSpeedYMin, scrollSpeedYMax)};
    for (int axis = 0; axis < 2; ++axis)
      if (Random::Int(0, 10) % 2 == 1) target[axis] = -target[axis];
  }
  // Approaches the target speed gradually. The clamp keeps a long frame from overshooting it.
  current += (target - current) * std::clamp(Clock::Delta() * dampSpeed, 0.f, 1.f);
  offset += current * Clock::Delta();
  SetOffset(rend.get(), materialId, offset);
}

void AutoDumpingRotate::Start() { baseScale = Object().LocalScale(); }
void AutoDumpingRotate::Update() {
  Turn(Object(), {0, 0, dir * 20 * Clock::Delta()});
  // Swings by 2% around the scale from Start, about once in 2.5 seconds. Starting from baseScale
  // each time keeps errors from adding up.
  if (zoom) Object().SetLocalScale(baseScale * (1 + 0.02f * std::sin(2.5f * static_cast<float>(Clock::Game()))));
}

// The angle is in degrees for each Update, without the frame's duration, and so it is in
// RotateSelfAngle.
void RotateSelf::Update() { Turn(Object(), {0, rotateSpeed, 0}); }
void RotateSelfAngle::Update() { Turn(Object(), rotateSpeed); }

COMPONENT(Destroy);
COMPONENT(DestroyObject);
COMPONENT(Effect1030CEx);
COMPONENT(LookAtTargetVfx);
COMPONENT(UVAnimation);
COMPONENT(AnimationEventListener);
COMPONENT(LeaveParent);
COMPONENT(ParticleRenderQueue);
COMPONENT(EventTimer);
COMPONENT(AntiZoomParent);
COMPONENT(UVscroll);
COMPONENT(UVscrollRand);
COMPONENT(AutoDumpingRotate);
COMPONENT(RotateSelf);
COMPONENT(RotateSelfAngle);
