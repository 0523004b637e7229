#pragma once
#include "engine/draw3d/Camera.h"
#include "engine/Field.h"

// Finds a scene's cameras. It sits on the object "CameraManager" of every scene with a stage.
class CameraManager : public Component {
 public:
  static Ref<CameraManager> Instance();  // of this scene, or none
  static Ref<Camera> MainCamera();       // also while it is off

  OPTIONAL(Camera, mainCamera);
  OPTIONAL(Camera, closeupCamera);
  OPTIONAL(Camera, sceneCamera);  // draws the backdrop

  void RegisterCamera(Camera& camera, bool add);
  void CloseCamera(std::string_view tag);   // switches those off
  void RetainCamera(std::string_view tag);  // leaves only those on
  void CloseCameraOpenOther(std::string_view tag);

  void Awake() override;

 private:
  void Switch(std::string_view tag, std::optional<bool> tagged, std::optional<bool> others);
  std::vector<Ref<Camera>> camerList_;
};

// How a camera fits onto the screen.
struct CameraInfo {
  glm::vec4 rect{0, 0, 1, 1};  // its viewport, in parts of the screen
  float aspect = 16 / 9.f;
  float field = 25;

  void Active(Camera& camera) const;
  void ActiveWithField(Camera& camera, bool withField);  // with the field of view that the screen's shape asks for
};

namespace GameTool {
CameraInfo CreateCameraInfo(float w, float h);  // keeps the shape of a w×h design, in the middle of the screen
void SetCarmera(const Ref<Camera>& camera);     // the design's 16:9, with bars beside it
void SetCarmeraX(const Ref<Camera>& camera, bool withField);  // the whole screen
void SetCarmeraRelative(const Ref<Camera>& camera, float w, float h);
}  // namespace GameTool
