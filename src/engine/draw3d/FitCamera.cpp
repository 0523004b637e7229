#include "engine/draw3d/Camera.h"
#include "engine/Template.h"

// Of a camera: whatever the screen's shape, it sees all that it sees on the canvas of 960×540, and more around it.
class FitCamera : public Component {
 public:
  void Awake() override {
    field_ = Get<Camera>()->fieldOfView;
    Update();
  }
  void Update() override {
    constexpr float kDesign = 960 / 540.f;
    auto camera = Get<Camera>();
    const float taller = std::max(1.f, kDesign / camera->Aspect());
    camera->fieldOfView = glm::degrees(2 * std::atan(std::tan(glm::radians(field_ / 2)) * taller));
  }

 private:
  float field_ = 0;  // of view, there
};
COMPONENT(FitCamera);
