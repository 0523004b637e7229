/*
 * Turns the place of a finger on a progress bar into a value that grows from the bar's left edge
 * to its right. Pressing, taking a drag and dragging go through Follow to SetValue, which moves
 * the bar and the thumb before it tells listeners.
 */
#include "engine/ui/Slider.h"

#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"

namespace {
COMPONENT(Slider, TapArea::DescribeArea(a); a("size", &Slider::SetSize), a("value", &Slider::SetValue),
                                            a("thumb", &Slider::SetThumb), a("trough", &Slider::SetTrough),
                                            a("fill", &Slider::SetFill), a("change", &Slider::change));

constexpr float kTouched = 44;  // units: a bar is thinner than a finger
constexpr const char* kThumb = "Thumb";
}  // namespace

Box Slider::Area() const {
  Box box = Bar()->GetBox();
  // A bar 12 high gets 16 more above and below, 44 in all; one of 44 or more gets nothing.
  const float more = std::max(0.f, kTouched - box.Height()) / 2;
  return {box.left, box.bottom - more, box.right, box.top + more};
}

void Slider::SetThumb(std::string_view sprite) {
  if (!Object().Child(kThumb)) SceneObject::Create(kThumb, &Object())->Add<Sprite>();
  Object().Child(kThumb)->Get<Sprite>()->SetName(sprite);
}

void Slider::PlaceThumb() {
  const Box box = Bar()->GetBox();
  if (auto thumb = Object().Child(kThumb))
    thumb->SetLocalPosition({box.left + box.Width() * Value(), box.Center().y, 0});
}

void Slider::SetValue(float value) {
  const float before = Value();
  Bar()->SetValue(value);
  PlaceThumb();
  // Compares what the bar has kept, so listeners hear of real changes only.
  if (Value() == before) return;
  onChange(Value());
  if (!Gone()) CallView(change, {&Object(), false, Value(), param});
}

void Slider::Pressed(bool down, const Pointer& pointer) {
  if (down) Follow(pointer);
  if (!Gone()) TapArea::Pressed(down, pointer);
}

void Slider::Follow(const Pointer& pointer) {
  const Box box = Bar()->GetBox();
  // With a bar from -100 to 100, a finger at local x 50 gives 150 / 200 = 0.75.
  if (auto root = UIRoot::Current(); root && box.Width() > 0)
    SetValue((root->ToLocal(pointer.at, Object()).x - box.left) / box.Width());
}
