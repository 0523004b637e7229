/*
 * Turns a drag on a list's head into scrolling first and holding a figure later. Drag decides when
 * one gives way to the other, Pull loads the figure meanwhile and hands it to the stage, and
 * Update reveals it after the wait. EndDrag reports the place under the finger, and CancelDrag
 * takes everything down.
 */
#include "features/formation/DragItem.h"

#include "assets/AnimatorLoaders.h"
#include "assets/FashionModels.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/PerRun.h"
#include "state/GameTool.h"

namespace {
PerRun<Ref<DragItem>> movingSelect;  // at most one figure is pulled out at a time

Ref<ScrollView> ListOf(const DragItem& item) { return item.Object().GetInParents<ScrollView>(); }
}  // namespace

bool DragItem::TakeDrag(const Pointer& pointer) {
  if (!MayStart()) return false;
  if (*movingSelect && *movingSelect != this) (*movingSelect)->CancelDrag();
  *movingSelect = this;
  cancelled_ = false;
  auto list = ListOf(*this);
  scrolls_ = list && list->TakeDrag(pointer);
  return true;
}

void DragItem::Drag(const Pointer& pointer) {
  if (holds_ || cancelled_) return;
  if (scrolls_) ListOf(*this)->Drag(pointer);
  if (!FarEnough(pointer) || !stage) return;
  // The list's drag is ended and its movement stopped before the figure is held, or it would glide
  // on below.
  if (scrolls_) ListOf(*this)->EndDrag(pointer), ListOf(*this)->Stop();
  scrolls_ = false, holds_ = true, since_ = Clock::Real();
  loadPetEffect->SetActive(showsAfter > 0);
  StartRoutine(Pull());
}

Routine DragItem::Pull() {
  Rec<SceneObject> prototype;
  co_await FashionModels::GetFashionModel(Model(), [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  // The load may outlast the hold; then no figure is cloned.
  if (!prototype || !holds_ || !stage) co_return;
  role = prototype->Clone(stage->parent.get(), false);
  role->SetLocalScale(Scale());
  GameTool::EasyLoadAnimator(role, Model(), AnimatorType::IDLE);
  stage->Carry(role);
}

void DragItem::Update() {
  if (!holds_) return;
  // Wait and load both have to be over: with showsAfter at 0.5 and a load of 0.8 seconds, the
  // figure appears after 0.8.
  const bool shows = Clock::Real() - since_ >= showsAfter;
  if (role && shows && !role->ActiveSelf()) role->SetActive(true), loadPetEffect->SetActive(false);
  if (loadPetEffect->ActiveSelf()) loadPetEffect->SetPosition(GameTool::ClickPos2UIPos(Input::Position()));
}

void DragItem::EndDrag(const Pointer& pointer) {
  if (scrolls_) ListOf(*this)->EndDrag(pointer);
  scrolls_ = false;
  if (!holds_) return NotPulled();
  const int place = stage ? stage->PlaceUnderFinger() : -1;
  CancelDrag();
  Dropped(place);
}

void DragItem::CancelDrag() {
  cancelled_ = true;
  // Only an item that holds gets past this, so disabling another one doesn't make the stage let go
  // of a figure that isn't its own.
  if (!std::exchange(holds_, false)) return;
  loadPetEffect->SetActive(false);
  if (stage) stage->LetGo();
  role = nullptr;
}
