#pragma once
#include <optional>

#include "engine/draw/Painter.h"
#include "engine/Template.h"
#include "engine/ui/Placed.h"

// Holds a group of widgets together: they are drawn as a whole at the panel's depth, fade with it, and can be cut off
// at its clip region. The region moves with the panel; a scroll view moves the panel and sets the offset against it.
class Panel : public Placed {
 public:
  float Alpha() const override { return alpha_; }
  void SetAlpha(float alpha) override;
  int Depth() const { return depth_; }
  void SetDepth(int depth);
  bool Toast() const { return toast_; }  // stands above everything else on the canvas
  void SetToast(bool toast);

  bool Clips() const { return clipSize_.x > 0 && clipSize_.y > 0; }
  std::optional<Box> Clip() const;  // the region in its object's space, with the offset; none when it does not clip
  glm::vec2 ClipSize() const { return clipSize_; }
  void SetClipSize(glm::vec2 size);  // 0 for no clip
  void SetClipCenter(glm::vec2 center);
  glm::vec2 ClipOffset() const { return clipOffset_; }
  void SetClipOffset(glm::vec2 offset);

  Event<Panel&> onClipMove;
  float cameras = 1;  // of a child of the interface's root: cameras of a lower depth are drawn behind it

 private:
  void Grow(glm::vec2 by) override { SetClipSize(clipSize_ + by); }
  float alpha_ = 1;
  int depth_ = 0;
  bool toast_ = false;
  glm::vec2 clipSize_{0}, clipCenter_{0}, clipOffset_{0};
};
