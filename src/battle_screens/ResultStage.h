#pragma once
#include "engine/Field.h"

// Three of those who fought on the player's side, behind the screen that tells how it ended. They stand on a stage of
// their own, which hides the battle's.
class ResultStage : public Component {
 public:
  VALUE(std::string, stage, "");  // a template with the places and the camera
  VALUE(std::string, poses, "");  // one for each place
  void Awake() override;
  void OnEnable() override { Show(true); }
  void OnDisable() override { Show(false); }
  void OnDestroy() override;

 private:
  void Show(bool on);
  Ref<SceneObject> stage_;
};
