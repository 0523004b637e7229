/*
 * Gives access to the places of the scene and fades its scenery. SetSceneMask starts a tween that
 * hands each brightness on the way to Light.
 */
#include "battle/ScenePosField.h"

#include "engine/draw3d/Renderer.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/Tween.h"

namespace {
COMPONENT(ScenePosField);
PerRun<Ref<ScenePosField>> current;
constexpr float kDark = 0.5f, kTime = 0.15f;  // of its light; seconds until it is so
}  // namespace

Ref<ScenePosField> ScenePosField::Ins() { return *current; }
void ScenePosField::Awake() { *current = this; }

// In a list of three, index 5 gives the third place and -1 the first. The list must not be empty.
SceneObject& ScenePosField::At(const FieldList<SceneObject>& places, int index) {
  return *places.at(static_cast<size_t>(std::clamp(index, 0, static_cast<int>(places.size()) - 1)));
}

void ScenePosField::SetSceneMask(bool dark) {
  if (dark == isSetSceneMask_) return;
  isSetSceneMask_ = dark;
  // The new tween starts from light_, the brightness reached so far, so turning back halfway does
  // not jump.
  Tween::KillOf(this);
  Tween::Value(light_, dark ? kDark : 1, kTime, [this](float light) { Light(light); })->For(this);
}

void ScenePosField::Light(float light) {
  light_ = light;
  for (const Ref<SceneObject>& scenery : SceneObject::FindTagged("scene"))
    for (const Ref<Renderer>& part : scenery->GetAllInChildren<Renderer>(Hidden::Include))
      part->tint = glm::vec4(light, light, light, 1);
}
