/*
 * Flies a clone of an effect to a point by a tween, and lays the lines of an effect between two
 * points. The target's position is read once at the launch, so a target that moves on is not
 * followed.
 */
#include "battle/Projectile.h"

#include "engine/draw3d/Renderer.h"
#include "engine/Tween.h"

Ref<SceneObject> LaunchProjectile(const Rec<SceneObject>& effect, const glm::vec3& from, const SceneObject& to,
                                  float seconds, Ease ease, Callback<> arrived) {
  constexpr float kAfter = 0.1f;
  const glm::vec3 there = to.Position();
  const Ref<SceneObject> shot = effect->Clone(nullptr);
  shot->SetPosition(from);
  shot->LookAt(there);
  // If the clone is already gone when the tween ends, just its removal is skipped; arrived is
  // called all the same.
  Tween::Move(shot.get(), there, seconds)->With(ease)->OnDone([shot, arrived = std::move(arrived)] {
    if (shot) shot->Destroy(kAfter);
    arrived();
  });
  return shot;
}

void StretchLines(SceneObject& effect, const glm::vec3& from, const glm::vec3& to) {
  for (const Ref<LineRenderer>& line : effect.GetAllInChildren<LineRenderer>()) {
    line->SetPointCount(2);
    line->SetPoint(0, from);
    line->SetPoint(1, to);
  }
}
