/*
 * Keeps a list of the boxes that are on and finds the nearest one that a ray meets. CastRay takes
 * the ray into each object's own space, where the box lies straight along the axes, and lets Enter
 * do the measuring. InPolygon stands apart and tests a point in the plane.
 */
#include "engine/draw3d/Collider.h"

#include "engine/draw3d/Renderer.h"
#include "engine/Template.h"

namespace {
std::vector<BoxCollider*> boxes;

Bounds Around(const SceneObject& object) {
  Bounds b;
  const glm::mat4 home = glm::inverse(object.World());
  for (const auto& r : object.GetAllInChildren<Renderer>()) b.Add(r->LocalBounds(), home * r->Object().World());
  return b;
}

// Where the ray enters the box, in lengths of `along`.
std::optional<float> Enter(const Bounds& box, const glm::vec3& from, const glm::vec3& along) {
  // Starting at 0 makes a ray from inside the box meet it at distance 0, and rules out boxes
  // behind it.
  float enter = 0, leave = 1e30f;
  for (int i = 0; i < 3; ++i) {
    if (std::abs(along[i]) < 1e-9f) {
      if (from[i] < box.low[i] || from[i] > box.high[i]) return {};
      continue;
    }
    float a = (box.low[i] - from[i]) / along[i], b = (box.high[i] - from[i]) / along[i];
    if (a > b) std::swap(a, b);
    enter = std::max(enter, a), leave = std::min(leave, b);
  }
  if (enter > leave) return {};
  return enter;
}
}  // namespace

void BoxCollider::OnEnable() { boxes.push_back(this); }
void BoxCollider::OnDisable() { std::erase(boxes, this); }

void BoxCollider::Fit() {
  const Bounds b = Around(Object());
  centre = b.Centre(), size = b.Size();
}

Bounds BoxCollider::GetBounds() const {
  // A box without a size is measured anew at each call, so it follows what is drawn.
  return size == glm::vec3(0) ? Around(Object()) : Bounds{centre - size / 2.f, centre + size / 2.f};
}

std::optional<RayHit> CastRay(const Ray& ray, float farthest, uint32_t layers) {
  std::optional<RayHit> nearest;
  if (ray.along == glm::vec3(0)) return nearest;
  for (BoxCollider* box : boxes) {
    SceneObject& o = box->Object();
    if (!(layers >> o.Layer() & 1) || glm::determinant(o.World()) == 0) continue;  // shrunk to nothing
    const Bounds b = box->GetBounds();
    if (b.Empty()) continue;
    const glm::mat4 home = glm::inverse(o.World());
    // The direction is not made 1 long again, so distances stay those of the world: at scale 2, 4
    // local units at 0.5 per step give 8.
    const auto at = Enter(b, glm::vec3(home * glm::vec4(ray.from, 1)), glm::mat3(home) * ray.along);
    if (at && *at <= farthest && (!nearest || *at < nearest->distance))
      nearest = RayHit{&o, ray.from + ray.along * *at, *at, o.tag};
  }
  return nearest;
}

bool InPolygon(std::span<const glm::vec2> corners, const glm::vec2& p) {
  bool inside = false;
  for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
    const glm::vec2 a = corners[i], b = corners[j];
    // Each edge crossed to the right of the point flips the answer. A level edge fails the first
    // test, so nothing divides by zero.
    if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
  }
  return inside;
}

COMPONENT(BoxCollider, a("centre", &BoxCollider::centre), a("size", &BoxCollider::size));
