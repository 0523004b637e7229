/*
 * Draws one atlas picture, which is looked up by its name whenever it is needed, so a new name or
 * group only has to mark the widget as changed. Painting and the default size share that lookup;
 * when it finds nothing, nothing is drawn and the default size is 0.
 */
#include "engine/ui/Sprite.h"

#include <array>

namespace {
COMPONENT(Sprite, Widget::Describe(a); a("sprite", &Sprite::SetName), a("group", &Sprite::SetGroup),
                                       a("fill", &Sprite::SetFill), a("amount", &Sprite::SetFillAmount));

// Names in the atlas have no blanks.
const AtlasSprite* FindSprite(std::string_view name) {
  if (name.find(' ') == name.npos) return Atlas::Find(name);
  std::string plain(name);
  std::replace(plain.begin(), plain.end(), ' ', '_');
  return Atlas::Find(plain);
}
}  // namespace

bool FromText(std::string_view text, Fill& fill) {
  static constexpr std::array<std::pair<std::string_view, Fill>, 7> names{
      {{"all", Fill::All},
       {"right", Fill::Right},
       {"left", Fill::Left},
       {"up", Fill::Up},
       {"down", Fill::Down},
       {"clockwise", Fill::Clockwise},
       {"counterclockwise", Fill::CounterClockwise}}};
  for (auto& [name, value] : names)
    if (name == text) return fill = value, true;
  // `fill` keeps its former value here.
  return false;
}

bool Sprite::Exists(std::string_view name) { return FindSprite(name); }

const AtlasSprite* Sprite::Picture() const {
  // A group without a picture of its own for this name falls back to the plain name.
  if (!group_.empty())
    if (const AtlasSprite* own = FindSprite(group_ + "/" + name_)) return own;
  return FindSprite(name_);
}

void Sprite::SetName(std::string_view name) {
  if (name == name_) return;
  name_ = name;
  Changed();
}

void Sprite::SetFillAmount(float amount) {
  amount = std::clamp(amount, 0.f, 1.f);
  // Compared after clamping: 1.2 on a full sprite is 1 again and causes no repaint.
  if (amount == amount_) return;
  amount_ = amount;
  Changed();
}

glm::vec2 Sprite::Size() const {
  // Only 0 in both directions counts as not set; (50, 0) is used as it is.
  if (Widget::Size() != glm::vec2(0)) return Widget::Size();
  const AtlasSprite* s = Picture();
  return s ? s->size : glm::vec2(0);
}

void Sprite::Paint(Painter& p) {
  const AtlasSprite* s = Picture();
  if (!s) return;
  if (amount_ < 1) p.SetFill(fill_, amount_, GetBox());
  p.Draw(*s, GetBox(), Tint());
}
