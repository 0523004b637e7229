/*
 * Sets up framebuffers to draw into and brings the result to a texture, the window or memory. With
 * more than one sample, drawing goes to smooth_ and Resolve copies it into frame_, which holds the
 * texture; otherwise frame_ is drawn into directly. CopyToWindow and Read resolve first by
 * themselves, but whoever uses Colour() has to call Resolve or Finish before. Without a device
 * there is no frame_, and the methods that use GL return early.
 */
#include "engine/draw/Target.h"

Target::Target(int width, int height, int samples) : width_(width), height_(height), samples_(samples) {
  colour_ = Texture::Empty(width, height);
  colour_->upsideDown = true;
  if (!Device::Ready()) return;
  frame_ = gl::Make<gl::Framebuffer>(glGenFramebuffers);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colour_->Id(), 0);
  if (samples > 1) {
    smooth_ = gl::Make<gl::Framebuffer>(glGenFramebuffers);
    glBindFramebuffer(GL_FRAMEBUFFER, smooth_);
    smoothColour_ = gl::Make<gl::Renderbuffer>(glGenRenderbuffers);
    glBindRenderbuffer(GL_RENDERBUFFER, smoothColour_);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, smoothColour_);
  }
  // Without samples there is colour only, and no depth or stencil.
  if (samples < 1) return;
  depth_ = gl::Make<gl::Renderbuffer>(glGenRenderbuffers);
  glBindRenderbuffer(GL_RENDERBUFFER, depth_);
  // Goes to the framebuffer bound last: smooth_ with several samples, else frame_. Its sample
  // count has to match the colour's, or the framebuffer is incomplete; 0 means plain storage.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
}

void Target::Bind() const {
  if (!frame_) return;
  glBindFramebuffer(GL_FRAMEBUFFER, samples_ > 1 ? smooth_ : frame_);
  glViewport(0, 0, width_, height_);
}

void Target::Clear(const glm::vec4& colour) const {
  if (!frame_) return;
  Bind();
  // Scissor and depth mask limit glClear as well, so what was drawn before could leave parts
  // uncleared.
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  glClearColor(colour.r, colour.g, colour.b, colour.a);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Target::Resolve() const {
  if (!frame_ || samples_ <= 1) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, smooth_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_);
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Target::Finish() {
  Resolve();
  // Only after Resolve, which reads from smooth_. With samples_ at 0, later calls of Resolve do
  // nothing and Bind picks frame_.
  smooth_ = {}, smoothColour_ = {}, depth_ = {};
  samples_ = 0;
}

void Target::CopyToWindow(int windowWidth, int windowHeight, int bar) const {
  if (!frame_) return;
  Resolve();
  // Bound anew, since Resolve leaves frame_ as the one to draw into.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  if (bar > 0) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  // In a window 1080 high with a bar of 60 the picture fills the rows from 60 to 1020, stretched
  // to fit.
  glBlitFramebuffer(0, 0, width_, height_, 0, bar, windowWidth, windowHeight - bar, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

Picture Target::Read() const {
  if (!frame_) return {};
  Resolve();
  Picture upsideDown(width_, height_), picture(width_, height_);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.pixels.data());
  // GL gives the bottom row first, Picture wants the top one: of four rows, row 0 comes from row
  // 3.
  for (int y = 0; y < height_; ++y)
    std::copy_n(upsideDown.At(0, height_ - 1 - y), static_cast<size_t>(width_) * 4, picture.At(0, y));
  return picture;
}
