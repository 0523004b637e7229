#include "engine/draw3d/FitCamera.h"

#include "engine/draw3d/Camera.h"
#include "engine/Template.h"

float TallerField(float field, float times) {
  return times == 1 ? field : glm::degrees(2 * std::atan(std::tan(glm::radians(field / 2)) * times));
}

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
    camera->fieldOfView = TallerField(field_, std::max(1.f, kDesign / camera->Aspect()));
  }

 private:
  float field_ = 0;  // of view, there
};
COMPONENT(FitCamera);
