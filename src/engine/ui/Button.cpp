/*
 * Puts a button's state onto the sprite, label and icon of its object. Show picks the picture from
 * Enabled(), down_ and the sprites that exist, so it has to run after a change to one of these.
 * Presses go through Sink, which also shifts the children, and turning the button off ends a press
 * first. The setters for size, depth, pivot and edges create the sprite if it is missing.
 */
#include "engine/ui/Button.h"

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

namespace {
COMPONENT(Button, Button::DescribeButton(a));

constexpr float kSinks = 3;  // units that a pressed button's content goes down
constexpr const char *kCaption = "Label", *kIcon = "Icon";
}  // namespace

// down_ is left out, so a copy starts as not pressed.
Button::Button(const Button& o)
    : TapArea(o), sound(o.sound), normal_(o.normal_), pressed_(o.pressed_), off_(o.off_), styled_(o.styled_) {}

void Button::SetSprite(std::string_view normal) {
  normal_ = normal;
  // Both names are overwritten here, so SetPressedSprite and SetOffSprite last only when they are
  // called afterwards.
  pressed_ = normal_ + "_pressed", off_ = normal_ + "_off";
  Show();
}

void Button::Show() {
  if (normal_.empty()) return;
  auto sprite = Object().GetOrAdd<Sprite>();
  const bool off = !Enabled();
  const std::string& wanted = off ? off_ : down_ ? pressed_ : normal_;
  const bool exists = Sprite::Exists(wanted);
  sprite->SetName(exists ? wanted : normal_);
  sprite->SetGrey(off && !exists);
  // With a sprite "a" but no "a_off", a button that is off shows "a" in grey, and its label takes
  // the style "a", or "button" if there is no such style.
  const std::string& style = off && exists ? off_ : normal_;
  auto label = Caption();
  if (!label) return;
  if (!styled_) label->SetStyle(TextStyle::Exists(style) ? style : "button");
  if (auto icon = Object().Find(kIcon))
    if (auto picture = icon->Get<Sprite>()) picture->SetColour(label->Style().colour);
}

void Button::Sink(bool down) {
  // Without this a repeated call would shift the content by another 3 units.
  if (down == down_) return;
  down_ = down;
  Show();
  if (!Sprite::Exists(pressed_)) return;
  for (const auto& child : Object().Children())
    child->SetLocalPosition(child->LocalPosition() + glm::vec3(0, down ? -kSinks : kSinks, 0));
}

void Button::Pressed(bool down, const Pointer& pointer) {
  Sink(down);
  TapArea::Pressed(down, pointer);
}

void Button::Clicked(const Pointer& pointer) {
  if (playSound_ && !sound.empty()) playSound_(sound);
  TapArea::Clicked(pointer);
}

void Button::OnEnable() {
  TapArea::OnEnable();
  Show();
}
void Button::OnDisable() {
  TapArea::OnDisable();
  Sink(false);
  // Sink shows the state only if the button was down, so the off picture needs this call.
  Show();
}

Ref<Label> Button::Caption() const {
  auto child = Object().Find(kCaption);
  return child ? child->Get<Label>() : nullptr;
}
Ref<Label> Button::MakeCaption() {
  if (auto label = Caption()) return label;
  auto child = SceneObject::Create(kCaption, &Object());
  auto label = child->Add<Label>();
  label->SetStyle("button");
  return label;
}
void Button::SetText(std::string_view text) {
  MakeCaption()->SetText(text);
  Show();
}
void Button::SetStyle(std::string_view style) {
  styled_ = true;
  MakeCaption()->SetStyle(style);
}
void Button::SetCaptionField(std::string_view field) { MakeCaption()->Object().field = field; }
void Button::SetSize(glm::vec2 size) { Object().GetOrAdd<Sprite>()->SetSize(size); }
void Button::SetDepth(int depth) { Object().GetOrAdd<Sprite>()->SetDepth(depth); }
void Button::SetPivot(glm::vec2 pivot) { Object().GetOrAdd<Sprite>()->SetPivot(pivot); }
void Button::SetEdges(std::string_view edges) { Object().GetOrAdd<Sprite>()->SetEdges(edges); }
