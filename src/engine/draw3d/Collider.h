#pragma once
#include <optional>
#include <span>

#include "engine/draw3d/Mesh.h"
#include "engine/SceneObject.h"

struct Ray {
  glm::vec3 from{0}, along{0, 0, 1};  // `along` is 1 long, or 0 for a ray that meets nothing
};

// A box at which one can point: taps and rays find its object. Without a size it fits itself around what is drawn.
class BoxCollider : public Component {
 public:
  glm::vec3 centre{0}, size{0};  // in its object's space
  void Fit();                    // around what its object and those below show now
  Bounds GetBounds() const;
  void OnEnable() override;
  void OnDisable() override;
};

struct RayHit {
  Ref<SceneObject> object;
  glm::vec3 point{0};
  float distance = 0;
  std::string tag;
};
// The nearest active box that the ray meets, on the given layers.
std::optional<RayHit> CastRay(const Ray& ray, float farthest = 9999, uint32_t layers = ~0u);

bool InPolygon(std::span<const glm::vec2> corners, const glm::vec2& point);
