#pragma once
#include "engine/Field.h"

// A stage in space behind a screen. It comes, hides and goes with the view that carries it, however that one is left:
//   <panel class="PreFightView"> <object class="StageBehind" stage="UIPrefab/PreFight/PreFight3D"/> …
class StageBehind : public Component {
 public:
  VALUE(std::string, stage, "");  // its template, with the places and the camera
  const Ref<SceneObject>& Stage() const { return stage_; }

  void Awake() override;
  void OnEnable() override { Show(true); }
  void OnDisable() override { Show(false); }
  void OnDestroy() override;

 private:
  void Show(bool on);
  Ref<SceneObject> stage_;
};
