#include "features/house/WallItem.h"

#include "engine/Input.h"
#include "entities/HouseItem.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollHouseView.h"

namespace {
constexpr int kNowhere = -1;
int GetWalIndexByWallIndex(GridDir side) {
  return side == GridDir::FRONT    ? 0
         : side == GridDir::BEHIND ? 1
         : side == GridDir::RIGHT  ? 2
         : side == GridDir::LEFT   ? 3
                                   : kNowhere;
}
}  // namespace

float WallItem::GetAngelByDir(GridDir side) { return 180 - 90 * static_cast<float>(side); }

GridDir WallItem::AutoRotate() {
  const GridDir side = Grid().AutoChangeDir(Object().Position());
  if (side != GridDir::NONE) Object().SetAngles({0, GetAngelByDir(side), 0});
  return side;
}

// The codes of hangings differ from those of what stands on the floor.
GridDir WallItem::GetCurrDir() const {
  switch (DirectionOfAngle(Object().Angles().y)) {
    case GridDir::FRONT: return GridDir::LEFT;
    case GridDir::LEFT: return GridDir::BEHIND;
    case GridDir::BEHIND: return GridDir::RIGHT;
    default: return GridDir::FRONT;
  }
}

// --- Its edit. Where it was let go it stays, also on a bad spot, unless it would be gone after the next save.

void WallItem::Init(bool isNew) {
  DollObjectItem::Init(isNew);
  if (!isNew) FreeCells();
  UpdateGridColor();
}
bool WallItem::CanBeSaved() {
  roomId = Grid().GetRoomNumByPos(Object().Position());
  const Rec<DollHouseItem> record = roomId > 0 ? GetHouseItem() : nullptr;
  return record && belongFloor->GetPosition(*record, *Row(), Object());
}
void WallItem::UnInit() {
  const bool stays = isLoading || CanBeSaved();
  if (!stays && !isInit) {
    Object().SetPosition(startPos), Object().SetRotation(startQuat);
    UpdateGridColor();
  }
  DollObjectItem::UnInit();
  if (!stays && isInit) return Discard();
  Grid().SetWallValue(*this, true);
  Object().SetParentKeepPlace(&belongFloor->Object());
}
void WallItem::FreeCells() { Grid().SetWallValue(*this, false); }

void WallItem::UpdateGridColor() {
  AutoRotate();
  GridDir side;
  isPutDown = Grid().CheckWall(*this, side) && IsPalceSingleRoom();
  wallIndex = GetWalIndexByWallIndex(side);
  PlaceQuads();
  ColourQuads(isPutDown);
  for (size_t i = 0; i < grids.size() && isPutDown; ++i) {
    const DollGrid::WallSubGrid* wall = Grid().Wall(side, *Grid().GetGridPos(grids[i]->Position()));
    if (!wall || !wall->Taken()) continue;
    isPutDown = false;
    ColourQuad(i, false);
  }
  ShowSpot(isPutDown);
}

// --- Where a dragged point lands

// The cells of walls in line with a cell, by their numbers: all of the outer ones, and the inner ones of the larger houses.
std::vector<Cell> WallItem::GetWallBound(Cell at) const {
  const int c = Grid().c, r = Grid().r, x = at.x, y = at.y;
  std::vector<Cell> walls{{1, y}, {c, y}, {x, 1}, {x, r}};
  auto add = [&](bool there, Cell wall) {
    if (there) walls.push_back(wall);
  };
  if (Grid().addressId == 2) {
    walls.insert(walls.end(), {{c / 2, y}, {c / 2 + 1, y}});
    add(x < c / 2, {x, r / 2}), add(x < c / 2, {x, r / 2 + 1});
  }
  if (Grid().addressId == 3) {
    add(y >= 2 && y <= 25, {41, y}), add(y >= 28 && y <= 49, {27, y});
    add(y >= 2 && y <= 24, {42, y}), add(y >= 28 && y <= 49, {28, y});
    walls.insert(walls.end(), {{x, 26}, {x, 25}});
  }
  return walls;
}

bool WallItem::Fits(const glm::vec3& there, GridDir& side) {
  const glm::vec3 before = Object().Position();
  const glm::quat turned = Object().Rotation();
  Object().SetPosition(there);
  side = AutoRotate();
  const bool fits = Grid().Check(*this);
  Object().SetPosition(before);
  Object().SetRotation(turned);
  return fits;
}

std::optional<glm::vec3> WallItem::GetGridPosByPos(const glm::vec3& world) {
  if (glm::distance(world, lastPos_) < 1e-5f) return {};
  lastPos_ = world;
  const auto under = Grid().GetGridPos(world);
  if (!under) return {};
  const Cell here = Grid().Numbers(*under);
  const std::vector<Cell> walls = GetWallBound(here);
  Cell wall =
      *std::ranges::min_element(walls, {}, [&](Cell at) { return glm::distance(glm::vec2(at), glm::vec2(here)); });
  for (int tries = 3; tries > 0; --tries) {
    const auto cell = Grid().CellOf(wall);
    if (!cell) return {};
    GridDir side;
    if (Fits(Grid().WorldOf(*cell), side) && side != GridDir::NONE) return Grid().WorldOf(*cell);
    if (side == GridDir::RIGHT) wall.y -= 2;
    else if (side == GridDir::LEFT) wall.y += 1;
    else if (side != GridDir::NONE) wall.x -= 4;
  }
  return {};
}

void WallItem::MoveToNewPos(const glm::vec3& world) {
  const auto there = GetGridPosByPos(world);
  if (!there) return;
  Object().SetPosition(*there);
  UpdateGridColor();
  DollHouseView::UpdataControlPosition(Object().Position());
}

void WallItem::LateUpdate() {
  if (!selected || DollHouseInfo::IsSelectUi()) return;
  if (Input::Pressed()) offsetPos_ = Object().Position() - PointerInWorld();
  if (Input::Held() && Input::TouchCount() < 2) FollowLater(PointerInWorld() + offsetPos_);
}

// Its room is the one that it was counted to: its corner may lie in the wall's own cells.
Rec<DollHouseItem> WallItem::GetHouseItem() {
  const Rec<DollHouseItem> record = DollObjectItem::GetHouseItem();
  if (record) record->z = static_cast<uint8_t>(roomId);
  return record;
}
