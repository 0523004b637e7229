/*
 * Clamps a value to 0 to 1, reports its changes, and paints a trough with a fill of matching width
 * over it.
 */
#include "engine/ui/ProgressBar.h"

namespace {
COMPONENT(ProgressBar, Widget::Describe(a); a("value", &ProgressBar::SetValue), a("trough", &ProgressBar::SetTrough),
                                            a("fill", &ProgressBar::SetFill), a("inset", &ProgressBar::inset));
}  // namespace

void ProgressBar::SetValue(float value) {
  value = std::clamp(value, 0.f, 1.f);
  if (value == value_) return;
  value_ = value;
  Changed();
  onChange(value);
}

void ProgressBar::Paint(Painter& p) {
  Box box = GetBox();
  if (const AtlasSprite* trough = Atlas::Find(trough_)) p.Draw(*trough, box, Tint());
  const AtlasSprite* fill = Atlas::Find(fill_);
  if (!fill || value_ <= 0) return;
  box = {box.left + inset, box.bottom + inset, box.right - inset, box.top - inset};
  // A box 200 wide with an inset of 2.5 leaves 195, so a value of .4 fills 78.
  box.right = box.left + box.Width() * value_;
  p.Draw(*fill, box, Tint());
}
