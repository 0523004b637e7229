/*
 * Snaps a scroll view to one child of this object. Start listens to the view's drags: where the
 * view stood at the beginning is kept in start_, and at the end LetGo picks a child that CenterOn
 * brings to the middle. Distances are measured in the view's space, from the middle of its area.
 * Without a scroll view nothing is moved.
 */
#include "engine/ui/CenterOnChild.h"

#include "engine/ui/Arrangement.h"

namespace {
COMPONENT(CenterOnChild);
constexpr float kFlick = 30;  // units that a short drag must go to reach the next child
}  // namespace

void CenterOnChild::Start() {
  view_ = Object().GetInParents<ScrollView>();
  if (!view_) return;
  view_->onDragStarted.Add(On(this, [this] { start_ = view_->Object().LocalPosition(); }));
  view_->onDragFinished.Add(On(this, &CenterOnChild::LetGo));
  // A child that was centred before Start stays the chosen one.
  if (!centered_) Recenter();
}

glm::vec2 CenterOnChild::FromMiddle(const SceneObject& child) const {
  return glm::vec2(view_->Object().ToLocal(child.Position())) - view_->Area().Center();
}

SceneObject* CenterOnChild::Nearest(glm::vec2 ahead) const {
  SceneObject* nearest = nullptr;
  float least = 1e9f;
  for (const auto& child : Object().Children()) {
    if (!child->ActiveSelf()) continue;
    const glm::vec2 from = FromMiddle(*child) + ahead;
    const float distance = view_->way == ScrollView::Vertical ? std::abs(from.y) : std::abs(from.x);
    if (distance < least) least = distance, nearest = child.get();
  }
  return nearest;
}

// A flick goes on to the next child, though the one before may still be nearer.
void CenterOnChild::LetGo() {
  if (!ActiveAndEnabled()) return;
  const glm::vec2 moved = glm::vec2(view_->Object().LocalPosition()) - start_;
  SceneObject* to = Nearest(glm::vec2(0));
  if (to && centered_ == to && glm::length(moved) > kFlick) {
    // Content dragged up or left brings the following child: from x = 0 to -40 is further than
    // kFlick and negative, so the index goes up by one.
    const bool forward = view_->way == ScrollView::Vertical ? moved.y > 0 : moved.x < 0;
    const int index = to->SiblingIndex() + (forward ? 1 : -1);
    if (SceneObject* next = Object().Child(index); next && next->ActiveSelf()) to = next;
  }
  CenterOn(to);
}

void CenterOnChild::Recenter() {
  if (!view_) view_ = Object().GetInParents<ScrollView>();
  if (view_) CenterOn(Nearest(glm::vec2(0)));
}

// Also the first and the last child must be able to stand in the middle.
void CenterOnChild::MakeRoom() {
  glm::vec2 size(0);
  if (auto grid = Get<Grid>()) size = grid->cell;
  else if (auto first = Object().ChildCount() ? BoundsOf(*Object().Child(0)) : std::nullopt)
    size = {first->Width(), first->Height()};
  // Half of what the child leaves free goes on each side: a clip of 600 and a cell of 200 give
  // 200. A child larger than the clip gives 0 instead of a negative padding.
  view_->padding = glm::max(glm::vec2(0), (view_->GetPanel()->ClipSize() - size) / 2.f);
}

void CenterOnChild::CenterOn(SceneObject* child, bool smoothly) {
  if (!view_) view_ = Object().GetInParents<ScrollView>();
  if (!child || !view_) return;
  MakeRoom();
  const glm::vec2 by = -FromMiddle(*child);
  view_->Stop();
  smoothly ? view_->GlideBy(by) : view_->MoveBy(by);
  // Centring the same child again still moves the view but raises no event.
  if (centered_ == child) return;
  centered_ = child;
  onCenter(*child);
}
