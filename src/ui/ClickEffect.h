#pragma once
#include <glm/glm.hpp>

#include "engine/SceneObject.h"

// A spark wherever the player taps, and a shine that follows the finger while it is held. It stands on the interface's
// root in every scene.
class ClickEffect : public Component {
 public:
  static bool& effectEnable();  // off in the doll house and while a battle is paused
  void LateUpdate() override;

 private:
  void Spark(glm::vec2 at);
  void MoveShine(glm::vec2 to);
  void MoveShineMinus(glm::vec2 pointer);  // as far as the finger went
  Ref<SceneObject> shine_;
  glm::vec2 lastMousePos_{0};
};
