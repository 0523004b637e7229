/*
 * Turns the places where bones stand now into one matrix per bone, which carries its vertices
 * there from the rest pose. Pose takes the bones in order and sets an arm upon its parent's
 * finished matrix, so parents must stand before their children. Find tells it where an arm ends.
 */
#include "engine/draw3d/Model.h"

#include <glm/gtx/quaternion.hpp>

int Model::Find(std::string_view bone) const {
  for (size_t i = 0; i < bones.size(); ++i)
    if (bones[i].name == bone) return static_cast<int>(i);
  return -1;
}

namespace {
glm::vec3 PlaceOf(const glm::mat4& m) { return glm::vec3(m[3]); }

// Turns and stretches what lies between two points so that it lies between two others.
glm::mat4 Reach(const glm::vec3& from, const glm::vec3& to, const glm::vec3& newFrom, const glm::vec3& newTo) {
  const float was = glm::distance(from, to), is = glm::distance(newFrom, newTo);
  if (was < 1e-5f || is < 1e-5f) return glm::translate(glm::mat4(1), newFrom - from);
  const glm::vec3 along = (to - from) / was;
  // Only the direction along the line is stretched: from length 2 to 3 it grows by 1.5, while the
  // thickness stays.
  const glm::mat3 stretch = glm::mat3(1) + glm::outerProduct(along, along) * (is / was - 1);
  const glm::quat turn = glm::rotation(along, (newTo - newFrom) / is);
  return glm::translate(glm::mat4(1), newFrom) * glm::mat4(glm::mat3_cast(turn) * stretch) *
         glm::translate(glm::mat4(1), -from);
}
}  // namespace

std::vector<glm::mat4> Model::Pose(const std::vector<glm::mat4>& now) const {
  std::vector<glm::mat4> pose(bones.size());
  for (size_t i = 0; i < bones.size(); ++i) {
    const Bone& b = bones[i];
    const int target = b.reach.empty() ? -1 : Find(b.reach);
    if (target < 0) {
      pose[i] = now[i] * glm::inverse(b.rest);
      continue;
    }
    const auto parent = static_cast<size_t>(b.parent), hand = static_cast<size_t>(target);
    // Measures in the parent's rest space, as pose[parent] then carries the arm along with the
    // parent.
    const glm::mat4 toParent = bones[parent].rest * glm::inverse(now[parent]);
    pose[i] = pose[parent] * Reach(PlaceOf(b.rest), PlaceOf(bones[hand].rest), PlaceOf(toParent * now[i]),
                                   PlaceOf(toParent * now[hand]));
  }
  return pose;
}
