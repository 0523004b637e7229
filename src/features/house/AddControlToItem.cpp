/*
 * Lets the player drag, turn, put down or remove the selected thing in the doll house, with
 * buttons that float over it. OnPressMove keeps the distance between thing and finger, and
 * LateUpdate applies it in each frame while the press is held. With isGuiderMove set, the other
 * buttons do nothing, and letting go of the guide's doll leads to LeadToSofa.
 */
#include "features/house/AddControlToItem.h"

#include "engine/draw3d/Camera.h"
#include "engine/Input.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollHouseView.h"
#include "features/house/FitmentItem.h"
#include "state/GameTool.h"
#include "ui/NewbieGuideView.h"

namespace {
constexpr int kGuidesDoll = 1, kGuidesSofa = 11030;
COMPONENT(AddControlToItem);

glm::vec3 Finger(const DollObjectItem& item) {
  // A point on the screen has no depth, so it borrows that of the item.
  const Ref<Camera> camera = Camera::Main();
  return camera->ScreenToWorld({Input::Position(), camera->WorldToScreen(item.Object().Position()).z});
}
}  // namespace

void AddControlToItem::Over(const glm::vec3& world) {
  if (const Ref<Camera> camera = Camera::Main()) Object().SetPosition(GameTool::WorldTransScreen(world, *camera));
}

void AddControlToItem::OnPressMove(const UiEvent& e) {
  isStartMove_ = e.on;
  // Keeps the item from jumping to the finger: item at x 5 and finger at 3 give 2, so a finger at
  // 4 puts it at 6.
  if (const auto item = currHouseFloor->currSelect; item && e.on)
    offsetPos_ = item->Object().Position() - Finger(*item);
}

void AddControlToItem::LateUpdate() {
  const Ref<DollObjectItem> item = currHouseFloor ? currHouseFloor->currSelect : nullptr;
  if (!item) return;
  if (isStartMove_ && Input::Held()) {
    const glm::vec3 to = Finger(*item) + offsetPos_;
    item->MoveToNewPos({to.x, item->Object().Position().y, to.z});
  }
  if (isGuiderMove && Input::Pressed()) GuiderFinger->SetActive(false), guidedDrag_ = true;
  // Counts a release only after a press made under the guide, and exchange uses that press up.
  if (isGuiderMove && Input::Released() && std::exchange(guidedDrag_, false) && item->Id() == kGuidesDoll)
    LeadToSofa(*item);
  if (item) Over(item->Object().Position());
}

// Wherever the player lets her go, she finds the sofa; in a full house there may have been no room for it.
void AddControlToItem::LeadToSofa(DollObjectItem& doll) {
  const auto& all = currHouseFloor->itemList;
  const auto sofa = std::ranges::find_if(all, [](auto& item) { return item && item->Id() == kGuidesSofa; });
  // placeUp is read again after the move: if it is still false, the finger comes back and the
  // guide waits for another drag. Without a sofa the guide goes on.
  if (sofa != all.end() && !doll.placeUp) {
    doll.MoveToNewPos((*sofa)->Object().Position());
    if (!doll.placeUp) return GuiderFinger->SetActive(true);
  }
  isGuiderMove = false;
  GuiderFinger->SetActive(false);
  NewbieGuideView::IsDisable(true);
  NewbieGuideView::ExecuteNext();
}

void AddControlToItem::OnClickPutDonwButton() {
  if (!isGuiderMove) PutDown();
}
void AddControlToItem::PutDown() { currHouseFloor->UnSelect(); }

void AddControlToItem::OnClickCancelButton() {
  const Ref<DollObjectItem> item = currHouseFloor ? currHouseFloor->currSelect : nullptr;
  if (isGuiderMove || !item) return;
  item->RemoveModel();
  DollHouseView::DelletedControlFromItem();
  DollHouseView::SetUIVisibleState(true);
}

void AddControlToItem::OnRotateButton() {
  if (const auto item = currHouseFloor ? currHouseFloor->currSelect : nullptr; item && !isGuiderMove)
    item->RotateModel();
}
