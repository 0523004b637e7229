/*
 * Draws a text as a row of atlas sprites. Each looks up font_ plus one character at a time;
 * measuring and painting both go through it, so they leave out the same characters.
 */
#include "engine/ui/ImageText.h"

namespace {
COMPONENT(ImageText, Widget::Describe(a); a("text", &ImageText::SetText), a("font", &ImageText::SetFont));
}  // namespace

template <class F>
void ImageText::Each(const F& f) const {
  std::string name = font_;
  for (std::string_view rest = text_; !rest.empty();) {
    const char* begin = rest.data();
    NextCharacter(rest);
    // Cuts the name back to the prefix before the next character's bytes, of which there can be
    // several, are added.
    name.resize(font_.size());
    name.append(begin, static_cast<size_t>(rest.data() - begin));
    if (const AtlasSprite* s = Atlas::Find(name)) f(*s);
  }
}

glm::vec2 ImageText::NaturalSize() const {
  glm::vec2 size(0);
  Each([&](const AtlasSprite& s) { size = {size.x + s.size.x, std::max(size.y, s.size.y)}; });
  return size;
}

glm::vec2 ImageText::Size() const { return Widget::Size() == glm::vec2(0) ? NaturalSize() : Widget::Size(); }

void ImageText::Paint(Painter& p) {
  const Box box = GetBox();
  // The lower bound avoids a division by zero when no character has a sprite.
  const glm::vec2 scale = Size() / glm::max(NaturalSize(), glm::vec2(.01f));
  float x = box.left;
  Each([&](const AtlasSprite& s) {
    const float right = x + s.size.x * scale.x, half = s.size.y * scale.y / 2, y = box.Center().y;
    p.Draw(s, {x, y - half, right, y + half}, Tint());
    x = right;
  });
}
