/*
 * Collects, in canvas coordinates, the boxes of texts and smaller pictures that show now, and
 * measures how far two boxes overlap. Texts and Pictures walk the same list from InFront. Each box
 * then passes through AddSeen, which cuts it to the clipping panels around it and drops it when
 * nothing is left. Without a UI root that list is empty, so OnCanvas, which needs a root, is not
 * reached from there.
 */
#include "ui/Written.h"

#include <algorithm>

#include "engine/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/UIRoot.h"
#include "ui/StageView.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(DollsBehind);

Box Common(const Box& a, const Box& b) {
  return {std::max(a.left, b.left), std::max(a.bottom, b.bottom), std::min(a.right, b.right), std::min(a.top, b.top)};
}
bool Empty(const Box& box) { return box.left >= box.right || box.bottom >= box.top; }

// Takes the extent of the text, not the label's box: a text 80 wide whose first character stands
// at x = 10 reaches from 10 to 90. Its height is centred on the box.
Box BoxOf(const Label& label) {
  const glm::vec2 size = label.TextSize();
  const float left = label.PlaceOf(0).x, middle = label.GetBox().Center().y;
  return {left, middle - size.y / 2, left + size.x, middle + size.y / 2};
}
// Without what a list cuts off.
void AddSeen(std::vector<Box>& all, const SceneObject& object, const Box& box) {
  Box seen = Written::OnCanvas(object, box);
  for (const SceneObject* above = &object; above; above = above->Parent())
    if (const Ref<Panel> panel = above->Get<Panel>(); panel && panel->Clips())
      seen = Common(seen, Written::OnCanvas(*above, *panel->Clip()));
  if (!Empty(seen)) all.push_back(seen);
}

// Such a one dims what is behind it, or hides it.
bool TakesAllTaps(const SceneObject& screen) {
  // One unit of slack on each side: on a canvas of 1000 by 600 an area must reach 499 to both
  // sides and 299 up and down.
  const glm::vec2 edge = UIRoot::Canvas() / 2.f - 1.f;
  return std::ranges::any_of(screen.GetAllInChildren<TapArea>(), [&](const Ref<TapArea>& area) {
    const Box box = Written::OnCanvas(area->Object(), area->Area());
    return box.left <= -edge.x && box.right >= edge.x && box.bottom <= -edge.y && box.top >= edge.y;
  });
}
std::vector<Rec<SceneObject>> InFront(const SceneObject& without) {
  if (!UIRoot::Current()) return {};
  std::vector<Rec<SceneObject>> screens = UIManager::getGameObject()->Children();
  std::erase_if(screens, [&](auto& screen) { return screen.get() == &without || !screen->ActiveSelf(); });
  // The smallest z comes first; at equal z the later sibling does, hence the minus.
  std::ranges::sort(screens, {},
                    [](const Rec<SceneObject>& s) { return std::pair(s->LocalPosition().z, -s->SiblingIndex()); });
  const auto last = std::ranges::find_if(screens, [](auto& screen) { return TakesAllTaps(*screen); });
  // The screen that takes all taps stays in the list itself; only those behind it go.
  if (last != screens.end()) screens.erase(last + 1, screens.end());
  return screens;
}
}  // namespace

Box Written::OnCanvas(const SceneObject& object, const Box& box) {
  const SceneObject& canvas = UIRoot::Current()->Object();
  const auto place = [&](float x, float y) { return canvas.ToLocal(object.ToWorld({x, y, 0})); };
  // A mirrored object swaps its corners, so they are put in order again.
  const glm::vec2 a = place(box.left, box.bottom), b = place(box.right, box.top);
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
}

std::vector<Box> Written::Texts(const SceneObject& without) {
  std::vector<Box> texts;
  for (const Rec<SceneObject>& screen : InFront(without))
    for (const Ref<Label>& label : screen->GetAllInChildren<Label>())
      if (!label->Text().empty()) AddSeen(texts, label->Object(), BoxOf(*label));
  return texts;
}

std::vector<Box> Written::Pictures(const SceneObject& without) {
  // Both limits are compared in the object's own units, before OnCanvas scales anything, and a
  // size equal to the limit is already left out.
  constexpr float kSmall = 160, kLarge = 500, kBesideDoll = 0.25f;
  std::vector<Box> pictures;
  for (const Rec<SceneObject>& screen : InFront(without)) {
    for (const Ref<TapArea>& area : screen->GetAllInChildren<TapArea>())
      if (const Box box = area->Area(); std::max(box.Width(), box.Height()) < kSmall)
        AddSeen(pictures, area->Object(), box);
    for (const Ref<DollsBehind>& dolls : screen->GetAllInChildren<DollsBehind>()) {
      const glm::vec2 half = glm::vec2(dolls->room) / 2.f;
      AddSeen(pictures, dolls->Object(), {-half.x, -half.y, half.x, half.y});
    }
    for (const Ref<UITexture>& texture : screen->GetAllInChildren<UITexture>()) {
      const Box box = texture->GetBox();
      // A StageView loses a quarter of its width on each side: one 400 wide counts only with its
      // middle 200.
      const float aside = dynamic_cast<StageView*>(texture.get()) ? box.Width() * kBesideDoll : 0;
      if (box.Width() < kLarge)
        AddSeen(pictures, texture->Object(), {box.left + aside, box.bottom, box.right - aside, box.top});
    }
  }
  return pictures;
}

float Written::Shared(const Box& a, const Box& b) {
  const Box common = Common(a, b);
  // Boxes that are apart in both directions would have two negative sides, whose product is
  // positive, so emptiness is checked first.
  return Empty(common) ? 0 : common.Width() * common.Height();
}
