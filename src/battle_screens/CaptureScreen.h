#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw3d/Camera.h"
#include "engine/Field.h"

// For developers: writes pictures of the running game as PNG files into the private folder. Put it into any scene. G takes
// fourteen frames of what its camera sees, a twentieth of a second apart; H tries the notice for minors.
class CaptureScreen : public Component {
 public:
  VALUE(glm::vec4, captureArea, (glm::vec4{0, 0, 1280, 720}));  // x and y from the lower left, width, height, in pixels
  OPTIONAL(Camera, c);
  void Update() override;

  void CaptureScreenShoot();                          // the whole screen
  Picture CaptureScreenShoot(const glm::vec4& area);  // numbered from 0
  Picture CaptureScreenShoot(Camera& camera, const glm::vec4& area, const std::string& name = "ScreenShot.png");
  Routine CaptureScreenShootZ();

 private:
  int i_ = 0;
};
