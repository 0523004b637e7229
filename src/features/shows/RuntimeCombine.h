#pragma once
#include "engine/draw3d/Renderer.h"

// Makes one thing of all that is below its object, so that it is drawn at once: one mesh of the models, and of the pictures
// one sheet with a common texture. Its parts are hidden then, so it is for what neither moves nor changes.
class RuntimeCombine : public Component {
 public:
  void Awake() override;

 private:
  void CombineModels();
  void CombinePictures();
};
