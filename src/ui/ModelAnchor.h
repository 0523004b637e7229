#pragma once
#include "engine/draw3d/Animator.h"
#include "ui/ObjectOf.h"

// Shows a model at a place of a screen. Of several requests the newest one wins; the model goes with the place.
//   ModelAnchor::Show(rolePos, {.path = GameTool::GetRoleModelPath(role->model), .scale = 300, .idle = "f_Idle"},
//                     On(this, [](SceneObject& model) { … }));
//   ModelAnchor::Clear(rolePos);
class ModelAnchor : public Component {
 public:
  struct Look {
    std::string path;                         // as the content catalog names it
    std::vector<std::string> fallbacks = {};  // tried in turn when there is none
    float scale = 1;
    glm::vec3 angles{0, 180, 0};  // looks at the viewer
    std::string idle = "f_Idle";  // played from the start, if it has that clip
  };
  static void Show(const ObjectOf& place, Look look, Callback<SceneObject&> shown = {});
  static void Clear(const ObjectOf& place);
  static Ref<SceneObject> Model(const ObjectOf& place);  // none while it loads

 private:
  void Load(Look look, size_t next, int request, Callback<SceneObject&> shown);
  void Place(const SceneObject& prototype, const Look& look, const Callback<SceneObject&>& shown);
  Ref<SceneObject> model_;
  int request_ = 0;
};
