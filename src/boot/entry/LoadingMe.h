#pragma once
#include "engine/Field.h"
#include "engine/Scenes.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/UITexture.h"

// A loading scene of its own: shows how far the next scene is on a bar that moves smoothly, and lets it appear when the
// bar is full. A picture beside it may change like a flip-book.
class LoadingMe : public Component {
 public:
  FIELD(ProgressBar, slider);
  OPTIONAL(UITexture, picture);
  VALUE(std::string, scene, "sFight");
  VALUE(std::string, animations, "");  // the flip-book's pictures, separated by commas
  VALUE(float, fps, 10);

  void Start() override { StartRoutine(loadScene()); }
  void Update() override;
  int Frame() const { return nowFram; }

 private:
  Routine loadScene();
  int nowFram = 0;
  float time = 0;
};
