#pragma once
#include "engine/draw/Target.h"
#include "engine/draw3d/SpacePainter.h"

class Renderer;

// A camera's memory of what stands still. A stage costs far more to draw than those who act on it, so as long as
// camera and stage don't move, its picture, with its depth, is drawn once and laid behind the others in each frame.
class Backdrop : public Counted {
 public:
  // Whether these things looked just the same in the frame before. Call it once a frame.
  bool Stands(const SpacePainter::View& view, int width, int height, const std::vector<Renderer*>& still);

  // The picture of them, drawn when it is needed first.
  const Texture& Picture(const SpacePainter::View& view, const std::vector<Renderer*>& still, const glm::vec4& ground);
  void LayBehind() const;  // picture and depth, into the target that is bound

 private:
  std::string key_;                 // all that their picture depends on
  std::vector<Rec<Model>> models_;  // held, so that no other can take their place in memory unnoticed
  bool drawn_ = false;
  int width_ = 0, height_ = 0;
  Target colour_;
  gl::Texture depth_;
  gl::Framebuffer frame_;
};
