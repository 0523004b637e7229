/*
 * Shifts or stretches a thing as the canvas changes, and has the drawing order rebuilt when it
 * comes or goes.
 */
#include "engine/ui/Placed.h"

#include "engine/ui/UIRoot.h"

void Placed::SetEdges(std::string_view names) {
  auto has = [&](std::string_view name, int edge) { return names.find(name) != names.npos ? edge : 0; };
  edges_ = has("left", Left) | has("right", Right) | has("top", Top) | has("bottom", Bottom);
}

void Placed::FitToCanvas(glm::vec2 canvas) {
  // Only the difference from the last canvas counts, so a repeated call moves nothing.
  glm::vec2 more = canvas - fitted_;
  fitted_ = canvas;
  if (!edges_ || more == glm::vec2(0)) return;
  const bool left = edges_ & Left, right = edges_ & Right, top = edges_ & Top, bottom = edges_ & Bottom;
  // From 960 to 1200 wide, "right" moves by 120, "left" by -120; both together stay and grow by
  // 240.
  glm::vec3 by((right - left) * more.x / 2, (top - bottom) * more.y / 2, 0);
  if (by != glm::vec3(0)) Object().SetLocalPosition(Object().LocalPosition() + by);
  if ((left && right) || (top && bottom)) Grow({left && right ? more.x : 0, top && bottom ? more.y : 0});
}

void Placed::OnEnable() {
  if (edges_) FitToCanvas(UIRoot::Canvas());
  Reorder();
}
void Placed::OnDisable() { Reorder(); }
void Placed::Reorder() { UIRoot::Rebuild(Object()); }
