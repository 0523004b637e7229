/*
 * Moves, turns and stacks a carpet on the house grid. While one is being handled its cells hold no
 * entry for it: Init frees those of a placed carpet, and UnInit snaps it, picks its layer and
 * writes them again. Moves and turns both pass through UpdateGridColor, which sets the isPutDown
 * that UnInit goes by.
 */
#include "features/house/CarpetItem.h"

#include "engine/Input.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollHouseView.h"

void CarpetItem::Init(bool isNew) {
  DollObjectItem::Init(isNew);
  UpdateGridColor();
  if (!isNew) return FreeCells();
  if (isPutDown) isInit = false, SetStartPos();
}

void CarpetItem::UnInit() {
  UpdateGridColor();
  DollObjectItem::UnInit();
  if (!isPutDown && isInit) return Discard();
  if (!isPutDown) {
    Object().SetPosition({startPos.x, Object().Position().y, startPos.z});
    Object().SetRotation(startQuat);
  }
  SnapToCell();
  SetOrderCurItme();
  Grid().SetCarptetValue(*this, true);
}

void CarpetItem::FreeCells() { Grid().SetCarptetValue(*this, false); }

void CarpetItem::UpdateGridColor() {
  PlaceQuads();
  if (!Grid().Check(*this)) {
    if (!isLoading && !isInit) Object().SetPosition(beforePos);
    // With a point outside the house, a new carpet counts as not put down, while an old one keeps
    // its earlier verdict, as it has just gone back to beforePos.
    isPutDown = isPutDown && !isInit;
    return ShowSpot(isPutDown);
  }
  isPutDown = IsPalceSingleRoom();
  ColourQuads(isPutDown);
  ShowSpot(isPutDown);
  SetOrderCurItme();
}

// Carpets of the same kind never lie on each other.
void CarpetItem::SetOrderCurItme() {
  constexpr float kLayer = 0.041f;
  int highest = 0;
  for (auto& point : grids)
    if (const DollGrid::DollSubGrid* cell = Grid().Under(point->Position()))
      for (auto& carpet : cell->cFi)
        if (carpet && carpet->Id() != Id()) highest = std::max(highest, carpet->order);
  // Over layers 1 and 2 it becomes 3 and lies 3 * 0.041 = 0.123 above yPos; with nothing below, it
  // is layer 1 at yPos itself.
  order = highest + 1;
  const glm::vec3 at = Object().LocalPosition();
  Object().SetLocalPosition({at.x, yPos + (highest ? kLayer * static_cast<float>(order) : 0), at.z});
}

void CarpetItem::RotateModel() {
  TurnAroundPivot(90);
  UpdateGridColor();
  JudegeFurnitureIsRotate();
}

void CarpetItem::MoveToNewPos(const glm::vec3& world) {
  const auto cell = Grid().GetGridPos(world);
  if (!cell) return;
  const glm::vec3 middle = Grid().WorldOf(*cell);
  StepTo({middle.x, Object().Position().y, middle.z});
  UpdateGridColor();
  DollHouseView::UpdataControlPosition(Object().Position());
  JudegeFurnitureIsRotate();
}

void CarpetItem::LateUpdate() {
  if (!selected || DollHouseInfo::IsSelectUi()) return;
  // The offset is taken at the press, so the carpet doesn't jump to the pointer.
  if (Input::Pressed()) offsetPos_ = Object().Position() - PointerInWorld();
  if (Input::Held() && Input::TouchCount() < 2) FollowLater(PointerInWorld() + offsetPos_);
}
