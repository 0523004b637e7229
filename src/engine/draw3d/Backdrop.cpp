/*
 * Keeps a drawn picture of the things that stand still, together with their depth. Stands gathers
 * all it compares into a string of bytes and, when that differs from the last one, marks the
 * picture as outdated. Picture draws it again only when asked, and LayBehind puts it into the
 * bound target, so both have to come after Stands.
 */
#include "engine/draw3d/Backdrop.h"

#include "engine/draw3d/Renderer.h"
#include "engine/draw3d/SpaceQuality.h"

namespace {
template <class T>
void Note(std::string& key, const T& value) {
  key.append(reinterpret_cast<const char*>(&value), sizeof value);
}
}  // namespace

bool Backdrop::Stands(const SpacePainter::View& view, int width, int height, const std::vector<Renderer*>& still) {
  std::string key;
  key.reserve(key_.size());
  Note(key, Device::Number());
  Note(key, width), Note(key, height);
  Note(key, spaceQuality->samples), Note(key, spaceQuality->outlines);
  Note(key, view.eye), Note(key, view.projection), Note(key, view.light);
  for (Renderer* r : still) r->NoteLook(key);
  if (key == key_) return true;
  key_ = std::move(key);
  width_ = width, height_ = height;
  drawn_ = false;
  models_.clear();
  for (Renderer* r : still)
    if (auto* m = dynamic_cast<ModelRenderer*>(r)) models_.push_back(m->GetModel());
  return false;
}

const Texture& Backdrop::Picture(const SpacePainter::View& view, const std::vector<Renderer*>& still,
                                 const glm::vec4& ground) {
  if (drawn_) return *colour_.Colour();
  drawn_ = true;
  colour_ = Target(width_, height_, spaceQuality->samples);
  // Premultiplied like the textures: orange (1, 0.5, 0) at alpha 0.5 clears to (0.5, 0.25, 0,
  // 0.5).
  colour_.Clear({glm::vec3(ground) * ground.a, ground.a});
  SpacePainter::Begin(view);
  for (Renderer* r : still) r->DrawSolids();
  for (Renderer* r : still) r->DrawOutline();
  for (Renderer* r : still) r->DrawSeeThrough(glm::inverse(view.eye));
  SpacePainter::End();
  colour_.Finish();

  depth_ = gl::Make<gl::Texture>(glGenTextures);
  glBindTexture(GL_TEXTURE_2D, depth_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width_, height_, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  frame_ = gl::Make<gl::Framebuffer>(glGenFramebuffers);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_, 0);
  const GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
  glViewport(0, 0, width_, height_);
  // Clearing depth obeys the depth mask, so it must be on first.
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
  // The solids and outlines are drawn a second time to fill the depth texture. See-through things
  // are left out, so that they don't hide what moves behind them.
  SpacePainter::Begin(view);
  for (Renderer* r : still) r->DrawSolids();
  for (Renderer* r : still) r->DrawOutline();
  SpacePainter::End();
  return *colour_.Colour();
}

void Backdrop::LayBehind() const { SpacePainter::CoverWithDepth(*colour_.Colour(), depth_); }
