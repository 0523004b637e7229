/*
 * Passes the taps and drags of one free character on to the line-up screen, whose guide, while it
 * runs, swallows taps and judges the drops, including those beside the stage.
 */
#include "features/formation/PreFightItem.h"

#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/formation/PreFightView.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(PreFightItem);
constexpr float kPull = 60, kPullFar = 120;  // to the left; every second one stands farther from the stage
}  // namespace

void PreFightItem::Init(const PlayerRole& role, int index) {
  RoleId = role.roleId, sigleNum = index;
  Object().name = std::to_string(RoleId);
  head->Show(role);
  if (auto view = PreFightView::Instance()) stage = &view->Stage();
}

void PreFightItem::OnClickCurRole() {
  if (PreFightView::Instance()->IsGuider()) return;
  SingleRoleInfoController::ShowMine(RoleId);
}

bool PreFightItem::MayStart() { return PreFightView::Instance()->MayDrag(RoleId); }
bool PreFightItem::FarEnough(const Pointer& pointer) const {
  // A pull from x 500 to 430 is 70 to the left: enough at index 0, where it must exceed 60, but
  // not at index 1, where it must exceed 120.
  return pointer.begin.x - pointer.at.x > (sigleNum % 2 ? kPullFar : kPull);
}
void PreFightItem::Dropped(int place) {
  auto view = PreFightView::Instance();
  if (view->IsGuider()) view->GuideDropped(RoleId, place);
  else if (place >= 0) view->ChangeRoleJoinPos(place, RoleId);
}
void PreFightItem::NotPulled() {
  if (auto view = PreFightView::Instance(); view->IsGuider()) view->GuideNotPulled();
}
