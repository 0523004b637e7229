/*
 * Keeps the scene's cameras in a list that can be switched by tag, and works out viewport, aspect
 * and field of view for a camera. Awake publishes the component as the current one and fills the
 * list, so both are ready only after it has run. The fitting functions don't use the list: they
 * compute a CameraInfo from the screen's size and apply it to the camera they are given.
 */
#include "battle_view/CameraManager.h"

#include "engine/draw/Screen.h"
#include "engine/draw3d/FitCamera.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "state/GameTool.h"

namespace {
COMPONENT(CameraManager);
PerRun<Ref<CameraManager>> current;
}  // namespace

Ref<CameraManager> CameraManager::Instance() { return *current; }
Ref<Camera> CameraManager::MainCamera() {
  if (const Ref<CameraManager> cameras = Instance(); cameras && cameras->mainCamera.get()) return cameras->mainCamera;
  return Camera::Main();
}

void CameraManager::Awake() {
  *current = this;
  camerList_ = Camera::InScene();
}

void CameraManager::RegisterCamera(Camera& camera, bool add) {
  // Erasing first keeps a camera from standing in the list twice when it is registered again.
  std::erase(camerList_, Ref<Camera>(&camera));
  if (add) camerList_.emplace_back(&camera);
}
// An empty optional leaves that group as it is: CloseCamera passes none for the others, so they
// stay on or off.
void CameraManager::Switch(std::string_view tag, std::optional<bool> tagged, std::optional<bool> others) {
  for (const Ref<Camera>& camera : camerList_)
    if (camera)
      if (auto on = camera->Object().tag == tag ? tagged : others) camera->SetEnabled(*on);
}
void CameraManager::CloseCamera(std::string_view tag) { Switch(tag, false, {}); }
void CameraManager::RetainCamera(std::string_view tag) { Switch(tag, true, false); }
void CameraManager::CloseCameraOpenOther(std::string_view tag) { Switch(tag, false, true); }

// --- Fitting cameras to the screen

void CameraInfo::Active(Camera& camera) const {
  camera.viewport = rect;
  camera.ForceAspect(aspect);
}

namespace {
// The part of a screen in the middle that has the shape of a design.
CameraInfo Fit(float screenW, float screenH, float w, float h) {
  // On a 4:3 screen a 16:9 design gives 0.75: full width, 0.75 of the height, and bars of 0.125
  // above and below.
  const float wide = screenW / screenH / (w / h);  // above 1: the screen is wider than the design
  const glm::vec2 size(std::min(1 / wide, 1.f), std::min(wide, 1.f));
  return {{(1.f - size) / 2.f, size}, w / h};
}
float ScreenWidth() { return static_cast<float>(Screen::Width()); }
float ScreenHeight() { return static_cast<float>(Screen::Height()); }
}  // namespace

void CameraInfo::ActiveWithField(Camera& camera, bool withField) {
  const bool closeup = camera.Object().name == "CloseUpCamera";
  const bool narrow = ScreenWidth() / ScreenHeight() < 1.7f;  // sees a little more from top to bottom
  if (GameTool::isIphoneX()) field = closeup ? 45 : 25;
  else field = closeup ? (narrow ? 58 : 54) : (narrow ? 33 : 25);
  Active(camera);
  constexpr float kTallest = 4 / 3.f;  // of these; beyond it both teams still fit in
  // The factor stays 1 up to a 4:3 screen. On a square one it is 1.33, which asks for a taller
  // field.
  if (withField) camera.fieldOfView = TallerField(field, std::max(1.f, kTallest * ScreenHeight() / ScreenWidth()));
}

CameraInfo GameTool::CreateCameraInfo(float w, float h) { return Fit(ScreenWidth(), ScreenHeight(), w, h); }
void GameTool::SetCarmera(const Ref<Camera>& camera) {
  if (camera) CreateCameraInfo(960, 540).Active(*camera);
}
void GameTool::SetCarmeraX(const Ref<Camera>& camera, bool withField) {
  // The design is the screen itself, so Fit yields the full viewport.
  if (camera) CreateCameraInfo(ScreenWidth(), ScreenHeight()).ActiveWithField(*camera, withField);
}
void GameTool::SetCarmeraRelative(const Ref<Camera>& camera, float w, float h) {
  if (camera) Fit(ScreenWidth() * camera->viewport.z, ScreenHeight() * camera->viewport.w, w, h).Active(*camera);
}
