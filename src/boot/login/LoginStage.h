#pragma once
#include "engine/Component.h"
#include "engine/Field.h"
#include "engine/ui/UITexture.h"

// What lies behind the screens of the start scene: a painted place (pictures/login) with dolls in front of it
// (stages/login), and its music.
class LoginStage : public Component {
 public:
  FIELD(UITexture, picture);

  static void Show(const std::string& name);

 private:
  std::string shown_;
  Ref<SceneObject> dolls_;
};
