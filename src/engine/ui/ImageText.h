#pragma once
#include "engine/ui/Widget.h"

// A text whose characters are sprites: "r" and "-12" show r-, r1 and r2 side by side, at their own size. Characters
// without a sprite are left out. A size of its own scales the whole text.
class ImageText : public Widget {
 public:
  const std::string& Text() const { return text_; }
  void SetText(std::string_view text) { text_ = text, Changed(); }
  void SetFont(std::string_view prefix) { font_ = prefix, Changed(); }
  glm::vec2 NaturalSize() const;
  glm::vec2 Size() const override;
  void Paint(Painter& painter) override;
  int SpareQuads(int quads) const override { return 2; }

 private:
  template <class F>
  void Each(const F& f) const;
  std::string text_, font_;
};
