/*
 * Stores what a widget looks like and reports changes of it. Changed marks the widget for painting
 * and touches its object, while a new depth goes through Reorder instead. Most setters return
 * early on an equal value, which spares the repaint.
 */
#include "engine/ui/Widget.h"

#include "engine/ui/TapArea.h"

void Widget::Changed() {
  changed_ = true;
  Object().Touch();
}

void Widget::SetSize(glm::vec2 size) {
  if (size == size_) return;
  size_ = size;
  Changed();
}

Box Widget::GetBox() const {
  const glm::vec2 size = Size(), low = -pivot_ * size;
  // A size of 100×40 with pivot (0.5, 0) gives the box from (-50, 0) to (50, 40).
  return {low.x, low.y, low.x + size.x, low.y + size.y};
}

void Widget::SetPivot(glm::vec2 pivot) {
  pivot_ = pivot;
  Changed();
}

void Widget::SetDepth(int depth) {
  if (depth == depth_) return;
  depth_ = depth;
  Reorder();
}

void Widget::SetColour(const glm::vec4& colour) {
  if (colour == colour_) return;
  colour_ = colour;
  Changed();
}

void Widget::SetAlpha(float alpha) {
  if (alpha == colour_.a) return;
  colour_.a = alpha;
  Changed();
}

void Widget::SetGrey(bool grey) {
  if (grey == grey_) return;
  grey_ = grey;
  Changed();
}

void Widget::SetClick(std::string_view handler) { Object().GetOrAdd<TapArea>()->click = handler; }
void Widget::SetPress(std::string_view handler) { Object().GetOrAdd<TapArea>()->press = handler; }
