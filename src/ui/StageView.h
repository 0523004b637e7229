#pragma once
#include "engine/ui/UITexture.h"
#include "ui/ObjectOf.h"

// A window of the interface onto a small stage of its own. What stands there is part of the page: it moves, fades and is
// covered like any picture.
//   <stageView field="card" stage="stages/wardrobe" size="165,238"/>
//   ModelAnchor::Show(card->Place(), {.path = GameTool::GetRoleModelPath("M12")});
class StageView : public UITexture {
 public:
  StageView() = default;
  StageView(const StageView& o) : UITexture(o), template_(o.template_) {}  // a copy has its own stage
  void SetStage(std::string_view name) { template_ = name; }  // a template with a camera and an object "place"
  SceneObject* Place();

  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;
  void Update() override;

 private:
  SceneObject& Stage();
  std::string template_;
  Ref<SceneObject> stage_, place_;
};
