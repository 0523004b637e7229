#include "battle/ScenePosField.h"

#include "engine/draw3d/Renderer.h"
#include "engine/PerRun.h"
#include "engine/Template.h"

namespace {
COMPONENT(ScenePosField);
PerRun<Ref<ScenePosField>> current;
constexpr float kDark = 0.5f;
}  // namespace

Ref<ScenePosField> ScenePosField::Ins() { return *current; }
void ScenePosField::Awake() { *current = this; }

SceneObject& ScenePosField::At(const FieldList<SceneObject>& places, int index) {
  return *places.at(static_cast<size_t>(std::clamp(index, 0, static_cast<int>(places.size()) - 1)));
}

void ScenePosField::SetSceneMask(bool dark) {
  if (dark == isSetSceneMask_) return;
  isSetSceneMask_ = dark;
  for (const Ref<SceneObject>& scenery : SceneObject::FindTagged("scene"))
    for (const Ref<Renderer>& part : scenery->GetAllInChildren<Renderer>(Hidden::Include))
      part->tint = dark ? glm::vec4(kDark, kDark, kDark, 1) : glm::vec4(1);
}
