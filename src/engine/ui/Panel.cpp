/*
 * Holds what fades, orders and clips a group of widgets. Alpha and clip changes touch the object,
 * whereas depth and toast have the drawing order rebuilt.
 */
#include "engine/ui/Panel.h"

namespace {
COMPONENT(Panel, a("alpha", &Panel::SetAlpha), a("depth", &Panel::SetDepth), a("toast", &Panel::SetToast),
          a("clip", &Panel::SetClipSize), a("clipCenter", &Panel::SetClipCenter), a("edges", &Panel::SetEdges),
          a("cameras", &Panel::cameras));
}  // namespace

void Panel::SetAlpha(float alpha) { alpha_ = alpha, Object().Touch(); }
void Panel::SetDepth(int depth) { depth_ = depth, Reorder(); }
void Panel::SetToast(bool toast) { toast_ = toast, Reorder(); }
void Panel::SetClipSize(glm::vec2 size) { clipSize_ = size, Object().Touch(); }
void Panel::SetClipCenter(glm::vec2 center) { clipCenter_ = center, Object().Touch(); }

void Panel::SetClipOffset(glm::vec2 offset) {
  // An unchanged offset raises no event.
  if (offset == clipOffset_) return;
  clipOffset_ = offset;
  Object().Touch();
  onClipMove(*this);
}

std::optional<Box> Panel::Clip() const {
  if (!Clips()) return {};
  // Size 200×100 around 0 with offset (0, -30) gives -100 to 100 across and -80 to 20 upwards.
  glm::vec2 low = clipCenter_ + clipOffset_ - clipSize_ / 2.f, high = low + clipSize_;
  return Box{low.x, low.y, high.x, high.y};
}
