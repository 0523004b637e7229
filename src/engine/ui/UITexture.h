#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

// Shows a picture of its own, not one of the atlas: icons and heads by path, what a camera draws.
class UITexture : public Widget {
 public:
  const Rec<Texture>& MainTexture() const { return texture_; }
  void SetMainTexture(Rec<Texture> texture);
  void SetPath(std::string_view path);  // a file of the content, or the picture that stands in for its name
  void SetNaturalSize();
  void SetPart(const glm::vec4& part) { part_ = part, Changed(); }  // left, top, right, bottom, each 0 to 1

  glm::vec2 Size() const override;
  void Paint(Painter& painter) override;
  Texture* PaintedWith() const override { return texture_.get(); }

 private:
  Rec<Texture> texture_;
  glm::vec4 part_{0, 0, 1, 1};
};
