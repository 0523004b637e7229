#pragma once
#include "engine/draw3d/Camera.h"
#include "engine/Field.h"
#include "engine/SceneObject.h"

// The cameras of a doll house: they circle a point of it and settle smoothly on new values. Two fingers change them: a pinch
// the distance, a twist the turn, as far as the screen on top lets them.
class CameraTouchMove : public Component {
 public:
  FIELD(Transform, target);  // what it looks at
  FIELD(Camera, first);
  FIELD(Camera, second);  // shows what lies over everything, from the same place
  VALUE(float, startX, -227);
  VALUE(float, startY, 35);
  float x = 0, y = 0;  // turn and tilt, in degrees
  float distance = 2, minDistance = 2, maxDistance = 30;

  static Ref<CameraTouchMove> Instance();
  void ReSet();                           // close to the house, at once
  void MoveTarget(float toX, float toZ);  // not beyond the garden
  // Where the sight line through a place of the screen meets the ground, from the target. As this doesn't change while the
  // view moves, its difference between two places is how far the ground must go to stay under a finger.
  glm::vec3 GroundUnder(const glm::vec2& screen) const;
  // How wide it sees, and how many units of the canvas further left its picture stands.
  void SetField(float degrees, float aside = 0);
  void Awake() override;
  void Update() override;
  void LateUpdate() override;

 private:
  void Zoom(float pinch);
  glm::quat WantedRotation() const { return QuatOfAngles({y, x, 0}); }
  glm::vec3 WantedPosition() const { return target->Position() + WantedRotation() * glm::vec3(0, 0, -distance); }
};
