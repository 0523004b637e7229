#pragma once
#include <glm/glm.hpp>

#include "engine/draw/Gl.h"
#include "engine/draw/Texture.h"

// A picture that is drawn into. For things in space it has samples: one brings depth, several smooth the edges too, and
// Resolve() then brings what was drawn into its texture.
class Target {
 public:
  Target() = default;
  Target(int width, int height, int samples = 0);
  int Width() const { return width_; }
  int Height() const { return height_; }
  void Bind() const;  // from now on drawing goes here, all over it
  void Clear(const glm::vec4& colour = glm::vec4(0)) const;
  void Resolve() const;
  void Finish();  // nothing more is drawn into it: only its picture stays in memory
  const Rec<Texture>& Colour() const { return colour_; }
  void CopyToWindow(int windowWidth, int windowHeight, int bar) const;  // with black ones above and below
  Picture Read() const;

 private:
  int width_ = 0, height_ = 0, samples_ = 0;
  Rec<Texture> colour_;
  gl::Framebuffer frame_, smooth_;
  gl::Renderbuffer depth_, smoothColour_;
};
