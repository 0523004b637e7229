#include "engine/draw3d/FitCamera.h"

#include "engine/draw3d/Camera.h"
#include "engine/Template.h"

float TallerField(float field, float times) {
  return times == 1 ? field : glm::degrees(2 * std::atan(std::tan(glm::radians(field / 2)) * times));
}

// Of a camera: whatever the screen's shape, it sees all that it sees on the canvas of 960×540, and more around it.
class FitCamera : public Component {
 public:
  glm::vec2 shift{0};  // moves what it sees by so many units of the canvas

  void Awake() override {
    field_ = Get<Camera>()->fieldOfView;
    Update();
  }
  void Update() override {
    constexpr float kWidth = 960, kHeight = 540;
    auto camera = Get<Camera>();
    const float aspect = camera->Aspect(), taller = std::max(1.f, kWidth / kHeight / aspect);
    camera->fieldOfView = TallerField(field_, taller);
    camera->shift = 2.f * shift / (kHeight * taller * glm::vec2(aspect, 1));
  }

 private:
  float field_ = 0;  // of view, there
};
COMPONENT(FitCamera, a("shift", &FitCamera::shift));
