/*
 * Shows a private stage through its own camera, whose picture becomes the widget's texture. Stage
 * builds it on first use, whether Place, OnEnable or Update asks first.
 */
#include "ui/StageView.h"

#include "engine/draw3d/Camera.h"
#include "engine/PerRun.h"
#include "engine/ui/UIRoot.h"

namespace {
COMPONENT(StageView, Widget::Describe(a), a("stage", &StageView::SetStage));

// Each stage lies on a layer of its own, so that no camera sees another one's, and far below those that see all layers.
constexpr int kFirstLayer = 16, kLayers = 16;
constexpr glm::vec3 kFarBelow{0, -2000, 0};
int NextLayer() {
  static PerRun<int> last;
  // Gives 16 to 31 in turn; a seventeenth stage shares its layer with the first.
  return kFirstLayer + (*last)++ % kLayers;
}
}  // namespace

SceneObject& StageView::Stage() {
  if (!stage_) {
    auto prototype = Template::Load(template_);
    // Without a template an empty object stands in, and Update stops for want of a camera.
    stage_ = prototype ? prototype->Clone(nullptr) : SceneObject::Create("stage");
    stage_->SetPosition(kFarBelow);
    const int layer = NextLayer();
    stage_->SetLayerOfTree(layer);
    for (auto& camera : stage_->GetAllInChildren<Camera>()) camera->layers = 1u << layer;
    place_ = stage_->Find("place");
    // Place can ask for the stage while the widget is hidden.
    stage_->SetActive(ActiveAndEnabled());
  }
  return *stage_;
}
SceneObject* StageView::Place() {
  Stage();
  return place_.get();
}

void StageView::OnEnable() {
  UITexture::OnEnable();
  Stage().SetActive(true);
  Update();
}
void StageView::OnDisable() {
  UITexture::OnDisable();
  // Tests stage_ instead of calling Stage(), which would build one just to hide it.
  if (stage_) stage_->SetActive(false);
}
void StageView::OnDestroy() {
  if (stage_) stage_->Destroy();
}

void StageView::Update() {
  auto camera = Stage().GetInChildren<Camera>();
  auto* root = UIRoot::Current().get();
  if (!camera || !root) return;
  const glm::ivec2 pixels = glm::round(Size() * root->PixelsPerUnit());
  if (pixels.x <= 0 || pixels.y <= 0) return;
  camera->DrawInto(pixels.x, pixels.y);
  SetMainTexture(camera->Picture());
}
