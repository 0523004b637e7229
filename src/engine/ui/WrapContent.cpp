/*
 * Lets a few children stand for a long list by moving them in steps of the whole row's length.
 * SortChildren has to come first: it records the children, ties Wrap to the panel's clip movement
 * and lines them up. Wrap then shifts those that are too far from the view's middle and reports
 * their new index through UpdateItem.
 */
#include "engine/ui/WrapContent.h"

namespace {
COMPONENT(WrapContent, a("itemSize", &WrapContent::itemSize), a("minIndex", &WrapContent::minIndex),
          a("maxIndex", &WrapContent::maxIndex));
}  // namespace

Ref<ScrollView> WrapContent::View() { return Object().GetInParents<ScrollView>(); }

void WrapContent::Start() { SortChildren(); }

void WrapContent::SetAlong(SceneObject& child, float at) {
  const glm::vec3 now = child.LocalPosition();
  child.SetLocalPosition(Horizontal() ? glm::vec3(at, now.y, now.z) : glm::vec3(now.x, at, now.z));
}

int WrapContent::RealIndex(const SceneObject& child) const {
  const glm::vec3 at = child.LocalPosition();
  const bool across = const_cast<WrapContent*>(this)->Horizontal();
  return static_cast<int>(std::nearbyint((across ? at.x : at.y) / itemSize));  // halves go to the even neighbour
}

void WrapContent::UpdateItem(SceneObject& item, int index) { onInitializeItem(item, index, RealIndex(item)); }

void WrapContent::SortChildren() {
  children_.clear();
  for (const auto& child : Object().Children()) children_.emplace_back(child);
  if (auto view = View(); view && view->GetPanel()) view->GetPanel()->onClipMove.Set(On(this, &WrapContent::Wrap));
  // Vertical lists run downwards: with an itemSize of 100 the third child lies at -200 and has the
  // real index -2.
  const float step = Horizontal() ? itemSize : -itemSize;
  for (size_t i = 0; i < children_.size(); ++i) {
    SetAlong(*children_[i], static_cast<float>(i) * step);
    UpdateItem(*children_[i], static_cast<int>(i));
  }
}

void WrapContent::Wrap() {
  auto view = View();
  if (!view || itemSize <= 0) return;
  const float all = itemSize * static_cast<float>(children_.size());
  const glm::vec3 middle = Object().ToLocal(view->Object().ToWorld(glm::vec3(view->Area().Center(), 0)));
  const float center = (Horizontal() ? middle.x : middle.y) - middle_;
  for (size_t i = 0; i < children_.size(); ++i) {
    // A child that is gone still counts in `all`, so the others keep their spacing.
    if (!children_[i]) continue;
    SceneObject& child = *children_[i];
    const float at = Horizontal() ? child.LocalPosition().x : child.LocalPosition().y;
    // Five children of 100 make a row of 500. With the center at -600, a child at 0 gives -1.2,
    // rounded to -1, and moves to -500 as index -5. Within half a row it stays.
    const float rounds = std::nearbyint((center - at) / all);
    if (rounds == 0) continue;
    const int to = static_cast<int>(std::nearbyint((at + rounds * all) / itemSize));
    // Equal bounds mean no limit. A child whose new index lies outside them stays where it is and
    // isn't reported.
    if (minIndex != maxIndex && (to < minIndex || to > maxIndex)) continue;
    SetAlong(child, at + rounds * all);
    UpdateItem(child, static_cast<int>(i));
  }
}
