#pragma once
#include "engine/draw3d/Camera.h"
#include "engine/Field.h"

class Charactor;

// The battle's second camera, for close-ups: it is put beside somebody, looks there and may go round them. While it is on,
// the main camera and the interface are hidden; UnPlay gives them back.
class CloseCamera : public Component {
 public:
  FIELD(Camera, closeCamera);  // named "CloseUpCamera": it sees more than the others
  FIELD(Camera, mainCamera);
  FIELD(Camera, bossCloseup);
  FIELD(Camera, summonCamera);

  // Where it stands, seen from the target: turned by so many degrees, so high and so far away.
  struct Shot {
    float from = 0, height = 0, distance = 1;
    float to = 0, time = 0;  // goes round as far as these say; 0: stands still
  };
  void Play(Charactor& chara, Shot shot);  // at the height of what one looks at
  void Play(SceneObject& target, const glm::vec3& lookAt, Shot shot);
  void UnPlay();
  bool Playing() const { return closeCamera->Enabled(); }

  static void ShowHideUI(bool show);
};
