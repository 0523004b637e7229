/*
 * Gives an object its area for fingers, in the object's own coordinates, and passes presses and
 * clicks first to listeners, then to a handler found by name. Coming on or going off asks for a
 * rebuild, because a layer's nodes hold only what is on.
 */
#include "engine/ui/TapArea.h"

#include "engine/Clock.h"
#include "engine/Report.h"
#include "engine/ui/Bounds.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

namespace {
COMPONENT(TapArea, TapArea::DescribeArea(a); a("size", &TapArea::SetSize), a("depth", &TapArea::depth));
}  // namespace

Box TapArea::Area() const {
  if (size_ == glm::vec2(0)) {
    if (auto widget = Object().Get<Widget>()) return widget->GetBox();
    if (auto content = ContentOf(Object())) return *content;
  }
  // Size 0 also gets here when there is neither widget nor content: the box is then the centre
  // point alone.
  const glm::vec2 low = center_ - size_ / 2.f, high = center_ + size_ / 2.f;
  return {low.x, low.y, high.x, high.y};
}

// The handler belongs to the nearest view or row above that has one of that name.
void TapArea::CallView(const std::string& handler, const UiEvent& event) {
  if (handler.empty()) return;
  for (SceneObject* o = &Object(); o; o = o->Parent())
    for (const auto& c : o->Components())
      if (Rec<Component> hold = c; hold->CallHandler(handler, event)) return;
  Report("no handler " + handler + " above " + Object().name);
}

void TapArea::Pressed(bool down, const Pointer&) {
  onPress(*this, down);
  if (!Gone()) CallView(press, down);
}

void TapArea::Clicked(const Pointer&) {
  onClick(*this);
  if (!Gone()) CallView(click);
}

void TapArea::OnEnable() {
  // Set anew each time it comes on: UIPointers ignores a quick second tap on an area that came
  // after the first.
  since_ = Clock::Real();
  UIRoot::Rebuild(Object());
}
void TapArea::OnDisable() { UIRoot::Rebuild(Object()); }
