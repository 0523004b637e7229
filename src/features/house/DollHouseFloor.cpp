/*
 * Turns presses on a house into selecting, grabbing or moving furniture. Update casts a ray at a
 * press and keeps what it hit; a delayed routine acts on that later, unless ForgetTap has raised
 * the counter meanwhile, a second finger is down or the view is being moved. currSelect is the one
 * piece under edit: Select starts that edit through Init, and UnSelect clears the pointer before
 * it calls UnInit.
 */
#include "features/house/DollHouseFloor.h"

#include "engine/draw3d/Camera.h"
#include "engine/Input.h"
#include "features/house/DollHouseView.h"
#include "features/house/DollObjectItem.h"
#include "features/house/MangeDollHouse.h"

namespace {
// From a tap to what it does: time for a second finger, or for a drag.
constexpr float kSelectLater = 0.3f, kMoveLater = 0.4f;
constexpr float kFar = 99999;
}  // namespace

bool DollHouseFloor::Selected() const {
  const Ref<DollHouseView> view = DollHouseView::Instance();
  return view && view->currHouseFloor == this;
}

void DollHouseFloor::Forget(DollObjectItem& item) {
  const Ref<DollObjectItem> gone(&item);
  std::erase(itemList, gone);
  std::erase(newItemList, gone);
  if (currSelect == gone) currSelect = nullptr;
}

void DollHouseFloor::RemoveAll() {
  StopRoutines();
  building_ = 0;
  currSelect = nullptr;
  // The list is emptied before its objects are destroyed, so nothing that runs meanwhile can find
  // them in it.
  for (auto& item : std::exchange(itemList, {}))
    if (item) item->Object().Destroy();
  newItemList.clear();
  grid->Clear();
}

// --- Taps

void DollHouseFloor::Update() {
  const Ref<DollHouseView> view = DollHouseView::Instance();
  if (!Selected() || view->isGuider || !Input::Pressed()) return;
  DollHouseInfo::IsSelectUi() = Input::OverWidget();
  if (DollHouseInfo::IsSelectUi()) return;
  const auto hit = CastRay(Camera::Main()->ScreenRay(Input::Position()), kFar);
  if (!hit) return;
  const bool coversRoom = view->isModifyDecroate;
  // While a room is being chosen for a covering, a piece counts like the floor below it, because
  // the hit point alone tells the room.
  if (hit->tag != "fitment" || coversRoom) {
    hitPos_ = hit->point;
    if (!coversRoom) StartRoutine(StartCallMoveToPosMethod(kMoveLater));
    else if (grid->addressId > 1) view->UpdateWallOrFloorTexture(grid->GetRoomNumByPos(hitPos_));
    return;
  }
  hitItem_ = hit->object->Get<DollObjectItem>();
  hitPos_ = hit->point;
  if (hitItem_ && hitItem_ == currSelect) return Grab(*hitItem_);
  StartRoutine(IsMoveItemOrHouseInvokeMethod());
}

Routine DollHouseFloor::IsMoveItemOrHouseInvokeMethod() {
  // ForgetTap raises this counter: with 4 before the wait and 5 after it, the press became a drag
  // of the view or a pinch and is dropped.
  const int before = forgotten_;
  co_await Seconds(kSelectLater);
  if (before == forgotten_ && hitItem_ && Input::TouchCount() < 2 && DollHouseView::MovesItems())
    MoveToItemOrHouse(*hitItem_);
}
Routine DollHouseFloor::StartCallMoveToPosMethod(float after) {
  const int before = forgotten_;
  co_await Seconds(after);
  if (before == forgotten_ && Input::TouchCount() < 2 && DollHouseView::MovesItems()) MoveToNewPos(hitPos_);
}

// From now on it follows drags, this one too.
void DollHouseFloor::Grab(DollObjectItem& item) {
  if (item.isPutDown) item.SetStartPos();  // it may have to come back there
  item.selected = true;
}

void DollHouseFloor::MoveToItemOrHouse(DollObjectItem& hit) {
  if (currSelect == &hit) {
    Grab(hit);
  } else if (currSelect && GetCurSelectItemIsPlaced(hit)) {
    // The hit piece is a place for the selected one, which therefore moves there after another 0.3
    // s, about 0.6 s after the press.
    StartRoutine(StartCallMoveToPosMethod(kSelectLater));
  } else {
    // The old edit must end first: its UnInit hides the control and brings back the store, which
    // would undo what Select shows.
    UnSelect();
    Select(hit);
  }
}

// Dolls go onto seats, small things onto desks, and everything onto carpets.
bool DollHouseFloor::GetCurSelectItemIsPlaced(const DollObjectItem& target) const {
  // Needs a selected piece. A category of -1 means that the piece has no row, and such a piece
  // goes onto nothing.
  const int mine = currSelect->Category();
  switch (target.Category()) {
    case DollHouseItem::CHAIR: return mine == DollHouseItem::IVRA;
    case DollHouseItem::DESK: return mine == DollHouseItem::SMALL_STUFF;
    case DollHouseItem::CARPET: return mine >= 0;
    default: return false;
  }
}

void DollHouseFloor::Select(DollObjectItem& item) {
  currSelect = &item;
  item.Init(false);
  DollHouseView::AddControlToItem(item);
  // This comes after the control is set up, because that sets the rotate button by category alone
  // and this may correct it.
  item.JudegeFurnitureIsRotate();
}

void DollHouseFloor::UnSelect() {
  const Ref<DollObjectItem> item = std::exchange(currSelect, nullptr);
  if (item) item->UnInit();
}

void DollHouseFloor::MoveToNewPos(const glm::vec3& world) {
  if (currSelect) currSelect->MoveToNewPos(world);
}
