/*
 * Carries an object along with the pointer and puts it down in a parent. PressedBelow notes the
 * press, TakeDrag decides whether a drag may begin, Lift moves the object into a shared layer,
 * Drag shifts it and EndDrag leads to OnDragDropRelease. With cloneOnDrag a copy is lifted, and
 * the original passes Drag and EndDrag on to it. An override chooses the goal by changing parent,
 * which Lift sets to the old one.
 */
#include "engine/ui/DragDropItem.h"

#include "engine/Clock.h"
#include "engine/Tween.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

namespace {
COMPONENT(DragDropItem, DragDropItem::DescribeDrag(a));

constexpr const char* kLayer = "DragLayer";
constexpr int kLayerDepth = 500;  // above all screens, below toasts

// The layer is made when it is first needed and then found by its name. Without a UI root there is
// none, and Lift leaves the object under its parent.
SceneObject* DragLayer() {
  auto root = UIRoot::Current();
  if (!root) return nullptr;
  if (auto layer = root->Object().Child(kLayer)) return layer.get();
  auto layer = SceneObject::Create(kLayer, &root->Object());
  layer->Add<Panel>()->SetDepth(kLayerDepth);
  return layer.get();
}

void LayOutAgain(SceneObject* parent) {
  if (!parent) return;
  if (auto arrangement = parent->Get<Arrangement>()) arrangement->RepositionLater();
}
}  // namespace

bool FromText(std::string_view text, DragDropItem::Restriction& r) {
  constexpr std::array<std::string_view, 4> names{"none", "horizontal", "vertical", "pressAndHold"};
  const auto it = std::ranges::find(names, text);
  if (it == names.end()) return false;
  // The position in names becomes the enum's value, so both must keep the same order: "vertical"
  // is at 2, as Vertical is.
  r = static_cast<DragDropItem::Restriction>(it - names.begin());
  return true;
}

void DragDropItem::PressedBelow(bool down) {
  // Cleared before OnPress, so that an override that skips the base leaves it false and TakeDrag
  // refuses.
  if (down) pressed_ = false, pressedAt_ = Clock::Real();
  OnPress(down);
}

bool DragDropItem::TakeDrag(const Pointer& p) {
  const glm::vec2 moved = glm::abs(p.at - p.begin);
  if (!pressed_ || carried_ || (restriction == Horizontal && moved.y >= moved.x) ||
      (restriction == Vertical && moved.x >= moved.y) ||
      (restriction == PressAndHold && Clock::Real() - pressedAt_ < holdFor))
    return false;
  if (cloneOnDrag) {
    copy_ = Object().Clone(Object().Parent())->Get<DragDropItem>();
    copy_->cloneOnDrag = false;
    copy_->isCopy_ = true;
    // This comes before Lift, which keeps the place on the screen while it changes the parent.
    copy_->Object().SetLocalPosition(Object().LocalPosition());
    copy_->Lift();
  } else Lift();
  return true;
}

void DragDropItem::SwitchTaps(bool on) {
  for (const auto& tap : Object().GetAllInChildren<TapArea>(Hidden::Include)) tap->SetCollider(on);
}

void DragDropItem::Lift() {
  carried_ = true;
  // The old parent, position and index must be read before the object moves into the layer, which
  // changes them.
  parent = from_ = Object().Parent();
  at_ = Object().LocalPosition();
  place_ = Object().SiblingIndex();
  SwitchTaps(false);
  Tween::KillOf(&Object());
  if (SceneObject* layer = DragLayer()) Object().SetParentKeepPlace(layer);
  const glm::vec3 at = Object().LocalPosition();
  Object().SetLocalPosition({at.x, at.y, 0});
  LayOutAgain(parent.get());
  OnDragDropStart();
}

void DragDropItem::OnDragDropMove(glm::vec2 by) {
  Object().SetLocalPosition(Object().LocalPosition() + glm::vec3(by, 0));
}

void DragDropItem::Drag(const Pointer& p) {
  if (copy_) copy_->Drag(p);
  else if (carried_) OnDragDropMove(p.moved);
}

void DragDropItem::EndDrag(const Pointer& p) {
  if (copy_) return std::exchange(copy_, {})->EndDrag(p);
  if (!carried_) return;
  OnDragDropRelease(p.over);
}

void DragDropItem::OnDragDropRelease(Ref<SceneObject>) {
  if (!carried_) return;
  carried_ = false;
  if (parent.WasSet() && !parent) return Object().Destroy();  // its screen was closed meanwhile
  const bool back = parent == from_;
  // The flag is cleared either way: a copy that was given a new parent is an ordinary item from
  // then on.
  if (std::exchange(isCopy_, false) && back) return Object().Destroy();
  if (parent) Object().SetParentKeepPlace(parent.get());
  if (back) {
    Object().SetSiblingIndex(place_);
    if (!parent || !parent->Get<Arrangement>()) Object().SetLocalPosition(at_);  // a grid moves it there itself
  }
  SwitchTaps(true);
  LayOutAgain(parent.get());
}
