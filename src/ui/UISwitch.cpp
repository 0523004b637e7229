/*
 * Keeps one bool and shows it through sprite names. A press changes only the picture, while a
 * click flips the value first, so the handlers of onClick already see the new one.
 */
#include "ui/UISwitch.h"

#include "assets/SoundLoaders.h"
#include "engine/ui/Sprite.h"

namespace {
using Switch = UISwitch;
COMPONENT(Switch, TapArea::DescribeArea(a); a("size", &Switch::SetSpriteSize), a("value", &Switch::SetValue));
}  // namespace

void UISwitch::SetSpriteSize(glm::vec2 size) { Object().GetOrAdd<Sprite>()->SetSize(size); }

void UISwitch::Show(bool pressed) {
  const std::string& normal = value_ ? trueSprite : falseSprite;
  const std::string& held = value_ ? truePressedSprite : falsePressedSprite;
  Object().GetOrAdd<Sprite>()->SetName(pressed && !held.empty() ? held : normal);
}
void UISwitch::SetValue(bool value) {
  value_ = value;
  Show(false);
}
void UISwitch::OnClick() {
  SetValue(!value_);
  onClick();
  GameTool::PlaySoundEffect("uiCommon/Click");
}

void UISwitch::Pressed(bool down, const Pointer& pointer) {
  Show(down);
  TapArea::Pressed(down, pointer);
}
void UISwitch::Clicked(const Pointer& pointer) {
  OnClick();
  // The handlers that OnClick has just run may have removed this switch, so the base class is
  // called only while it still exists.
  if (!Gone()) TapArea::Clicked(pointer);
}
