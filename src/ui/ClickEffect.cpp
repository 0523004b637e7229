/*
 * Polls the pointer in LateUpdate and lets two effects answer it. A press clones a spark and
 * places the shine, holding shifts the shine, and release hides it for use at the next press.
 */
#include "ui/ClickEffect.h"

#include "engine/Input.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/ui/UIRoot.h"

namespace {
COMPONENT(ClickEffect);

struct Enabled {
  bool on = true;
};
PerRun<Enabled> enabled;

Ref<SceneObject> Show(const char* path, SceneObject& root) {
  Rec<SceneObject> prototype = Template::Load(path);
  return prototype ? prototype->Clone(&root) : nullptr;
}
}  // namespace

bool& ClickEffect::effectEnable() { return enabled->on; }

void ClickEffect::LateUpdate() {
  auto root = Get<UIRoot>();
  if (!root) return;
  const glm::vec2 pointer = root->ToCanvas(Input::Position());
  if (Input::Pressed()) {
    if (!effectEnable()) return;
    Spark(pointer);
    MoveShine(pointer);
  } else if (Input::Held()) {
    MoveShineMinus(pointer);
  }
  if (!Input::Released() || !shine_) return;
  lastMousePos_ = {0, 0};
  shine_->SetActive(false);
}

void ClickEffect::Spark(glm::vec2 at) {
  if (auto spark = Show("GamePrefab/Other/ClickEffect", Object())) spark->SetLocalPosition({at, 0});
  // Made at the first press, then only switched on and off.
  if (!shine_) shine_ = Show("UIPrefab/Loading/Jindutiao", Object());
  else shine_->SetActive(true);
}

void ClickEffect::MoveShine(glm::vec2 to) {
  lastMousePos_ = to;
  if (shine_) shine_->SetLocalPosition({to, 0});
}
// Shifts by the pointer's travel since the last call: from (100, 50) to (110, 45) the shine moves
// by (10, -5).
void ClickEffect::MoveShineMinus(glm::vec2 pointer) {
  if (!shine_ || pointer == lastMousePos_) return;
  shine_->SetLocalPosition(shine_->LocalPosition() + glm::vec3(pointer - lastMousePos_, 0));
  lastMousePos_ = pointer;
}
