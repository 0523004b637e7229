#pragma once
#include <glm/gtc/quaternion.hpp>
#include <optional>
#include <string>

#include "engine/draw3d/Mesh.h"

// The light of a scene: two steps, a rim from behind, and a haze that distant things fade into.
struct Light {
  glm::vec3 from{0.45f, 0.75f, 0.65f};  // seen from the camera: left, up, and towards the viewer
  glm::vec3 shade{0.647f, 0.545f, 0.776f}, rim{1, 0.863f, 0.651f}, tint{1}, fog{0};
  float fogNear = 1e4f, fogFar = 2e4f;
};

// What can be shown many times: geometry with the bones that carry it. Bone 0 is the model as a whole. A bone without
// geometry is an anchor, at which others place things.
struct Model : Counted {
  struct Bone {
    std::string name;
    int parent = 0;
    glm::vec3 at{0};
    glm::quat turn{1, 0, 0, 0};
    float scale = 1;
    glm::mat4 rest{1};  // in the model's space
    std::string reach;  // an arm: stretches from its own place to that bone
  };
  std::vector<Bone> bones{Bone{}};
  Rec<Mesh> solids;
  Rec<SoftMesh> soft;
  std::optional<Light> light;

  int Find(std::string_view bone) const;  // -1 when there is none
  // Where each vertex goes, given where each bone stands now.
  std::vector<glm::mat4> Pose(const std::vector<glm::mat4>& bonesNow) const;

  // As a file that the same build of the program reads again; none when it is damaged.
  std::string Store();
  static Rec<Model> Restore(std::string_view file);
};
