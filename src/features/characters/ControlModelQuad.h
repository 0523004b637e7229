#pragma once
#include "engine/Field.h"

// On a part of a model that shows only where a screen asks for it: the ground under a dressed doll, say.
class ControlModelQuad : public Component {
 public:
  FIELD(SceneObject, quadGameObject);
  void ActiveQuad() { quadGameObject->SetActive(true); }
};
