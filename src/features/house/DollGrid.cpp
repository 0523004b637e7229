/*
 * Keeps track of what stands, lies and hangs on the cells of a house, and turns world positions
 * into cells and room numbers. Init comes first: it sets the size, the floor cells, the wall
 * strips and the rooms that the other methods read. Floor cells lie in one array, while each wall
 * direction has a map whose keys are the cells along its walls. Items are entered and removed
 * point by point, through the cells under their grids.
 */
#include "features/house/DollGrid.h"

#include <cmath>

#include "features/house/CarpetItem.h"
#include "features/house/FitmentItem.h"
#include "features/house/WallItem.h"

// --- Cells

Cell HouseLattice::Nearest(const glm::vec3& world) const {
  const glm::vec3 local = Object().ToLocal(world);
  // A cell's position is its middle, so the nearest one is found by rounding: a quotient of 2.4
  // gives 2, 2.6 gives 3. Under the usual rounding mode exact halves go to the even number, so 2.5
  // gives 2.
  auto whole = [](float quotient) { return static_cast<int>(std::nearbyint(static_cast<double>(quotient))); };
  return {whole(local.x / w), whole(local.z / h)};
}
std::optional<Cell> HouseLattice::GetGridPos(const glm::vec3& world) const {
  const Cell cell = Nearest(world);
  if (cell.x < 0 || cell.x >= c || cell.y < 0 || cell.y >= r) return {};
  return cell;
}
glm::vec3 HouseLattice::WorldOf(Cell cell) const {
  return Object().ToWorld({w * static_cast<float>(cell.x), 0, h * static_cast<float>(cell.y)});
}
std::optional<Cell> HouseLattice::CellOf(Cell numbers) const {
  // Columns are numbered from 1 at the far end, rows from 1 at the near one. With 30 columns, (1,
  // 1) is cell (29, 0) and (30, 1) is cell (0, 0); column number 0 falls outside and gives
  // nothing.
  const Cell cell(c - numbers.x, numbers.y - 1);
  if (cell.x < 0 || cell.x >= c || cell.y < 0 || cell.y >= r) return {};
  return cell;
}

// --- The house

void DollGrid::Init(int address) {
  const HousePlan& plan = HousePlan::Of(address);
  addressId = address, c = plan.columns, r = plan.rows;
  // Puts the middle of the lattice on the parent's origin: 5 columns reach from 0 to 4 * w, so
  // they move by -2 * w.
  Object().SetLocalPosition({-w * static_cast<float>(c - 1) / 2, 0, -h * static_cast<float>(r - 1) / 2});
  cells_.assign(static_cast<size_t>(c * r), {});
  // Reads addressId, c and r, which therefore have to be set above.
  BuildWalls();
  for (const HousePlan::Room& room : plan.rooms) {
    const Ref<SceneObject> object = SceneObject::Create("room", &Object());
    object->SetLocalPosition({w * static_cast<float>(room.column), 0, h * static_cast<float>(room.row)});
    rooms.push_back(object->Add<SingleHouseGrid>());
    rooms.back()->c = room.columns, rooms.back()->r = room.rows;
    // Taken after the room was added, so numbers start at 1 and room n is rooms[n - 1], which the
    // lookups below rely on.
    rooms.back()->houseId = static_cast<int>(rooms.size());
  }
}

namespace {
// Where inner walls meet others, nothing can hang: pairs of columns or rows, by address and strip.
struct Blocked {
  int a = -1, b = -1;
};
enum WallAllDirec { Front_1, Front_2, Behind_1, Behind_2, Side };
// The row is the address minus 1, the column a WallAllDirec. The first address has no pairs: its
// entries stay at -1, which no cell matches.
constexpr Blocked kPlaceHolders[][5] = {
    {},
    {{30, 1}, {30, 21}, {30, 1}, {30, 20}, {1, 20}},
    {{43, 44}, {29, 30}, {28, 29}, {43, 42}, {24, 25}},
};

// Inner walls: the cells along them, from and to.
struct InnerWall {
  int address;
  GridDir side;
  Cell from, to;
  int blocked = -1;  // which of the pairs above
};
constexpr int kEnd = 1000;  // the house's last column
const InnerWall kInnerWalls[] = {
    {2, GridDir::FRONT, {29, 19}, {59, 19}, Front_2},
    {2, GridDir::BEHIND, {29, 20}, {59, 20}, Behind_2},
    {2, GridDir::LEFT, {29, 1}, {29, 39}},
    {2, GridDir::RIGHT, {30, 1}, {30, 39}},
    {3, GridDir::FRONT, {1, 24}, {kEnd, 24}, Front_2},
    {3, GridDir::BEHIND, {1, 25}, {kEnd, 25}, Behind_2},
    {3, GridDir::RIGHT, {29, 1}, {29, 23}},
    {3, GridDir::RIGHT, {43, 26}, {43, 48}},
    {3, GridDir::LEFT, {28, 1}, {28, 23}},
    {3, GridDir::LEFT, {42, 26}, {42, 48}},
};
}  // namespace

void DollGrid::BuildWalls() {
  const auto& blocked = kPlaceHolders[addressId - 1];
  auto build = [&](GridDir side, Cell from, Cell to, int pair) {
    const bool alongX = side == GridDir::FRONT || side == GridDir::BEHIND;
    // The limit cuts walls given up to kEnd down to the real last column.
    for (int x = from.x; x <= std::min(to.x, c - 1); ++x)
      for (int y = from.y; y <= to.y; ++y) {
        // Walls along x are blocked by column, the others by row. For address 2, the pair {30, 1}
        // of Front_1 blocks columns 1 and 30 of the front wall.
        const int number = alongX ? x : y;
        const bool never = pair >= 0 && (number == blocked[pair].a || number == blocked[pair].b);
        walls_[static_cast<size_t>(side)][{x, y}].wallValue = never ? kBlocked : 0;
      }
  };
  build(GridDir::FRONT, {1, r - 1}, {c - 1, r - 1}, Front_1);
  build(GridDir::BEHIND, {1, 0}, {c - 1, 0}, Behind_1);
  build(GridDir::RIGHT, {0, 0}, {0, r - 1}, Side);
  build(GridDir::LEFT, {c - 1, 1}, {c - 1, r - 1}, Side);
  // Has to follow the building of the right wall, which creates these cells and blocks row 20
  // through the Side pair; here that row is opened again.
  if (addressId == 2)  // the first room has no wall there
    for (int row : {19, 20}) Wall(GridDir::RIGHT, {0, row})->wallValue = 0;
  for (const InnerWall& wall : kInnerWalls)
    if (wall.address == addressId) build(wall.side, wall.from, wall.to, wall.blocked);
}

void DollGrid::Clear() {
  // Only the occupants go. The wall cells and their blocked marks stay, so the walls needn't be
  // built again.
  for (DollSubGrid& cell : cells_) cell = {};
  for (Strip& strip : walls_)
    for (auto& [cell, wall] : strip) wall = {wall.wallValue == kBlocked ? kBlocked : 0, {}};
}

// --- Furniture and carpets

DollGrid::DollSubGrid* DollGrid::Under(const glm::vec3& world) {
  const auto cell = GetGridPos(world);
  return cell ? &At(*cell) : nullptr;
}

bool DollGrid::Check(const DollObjectItem& item) const {
  // Asks only whether every point lies in the house, not whether its cell is taken.
  return std::ranges::all_of(item.grids, [&](auto& point) { return GetGridPos(point->Position()).has_value(); });
}

void DollGrid::SetValue(FitmentItem& item, bool covers) {
  for (auto& point : item.grids)
    if (DollSubGrid* cell = Under(point->Position())) {
      // An item removes only its own entry, so lifting it doesn't wipe out another that has
      // entered the cell since.
      if (covers) cell->fi = &item;
      else if (cell->fi == &item) cell->fi = nullptr;
    }
}

void DollGrid::SetCarptetValue(CarpetItem& item, bool lies) {
  for (auto& point : item.grids)
    if (DollSubGrid* cell = Under(point->Position())) {
      // Entries are compared by Id and not by object, so a cell lists each kind of carpet once,
      // and removal takes out the entry of that kind.
      auto same = std::ranges::find_if(cell->cFi, [&](auto& carpet) { return carpet && carpet->Id() == item.Id(); });
      if (lies && same == cell->cFi.end()) cell->cFi.emplace_back(&item);
      else if (!lies && same != cell->cFi.end()) cell->cFi.erase(same);
    }
}

// --- Walls

DollGrid::WallSubGrid* DollGrid::Wall(GridDir side, Cell cell) {
  Strip& strip = walls_[static_cast<size_t>(side)];
  auto found = strip.find(cell);
  return found == strip.end() ? nullptr : &found->second;
}

GridDir DollGrid::AutoChangeDir(const glm::vec3& world) const {
  const auto cell = GetGridPos(world);
  // The order decides where strips share a cell: the corner (c - 1, r - 1) is in both LEFT and
  // FRONT, and counts as LEFT.
  for (GridDir side : {GridDir::BEHIND, GridDir::RIGHT, GridDir::LEFT, GridDir::FRONT})
    if (cell && walls_[static_cast<size_t>(side)].contains(*cell)) return side;
  return GridDir::NONE;
}

bool DollGrid::CheckWall(const WallItem& item, GridDir& side) const {
  // The direction comes from the item's own position alone, and is written even if the check then
  // fails.
  side = AutoChangeDir(item.Object().Position());
  return Check(item) && side != GridDir::NONE;
}

void DollGrid::SetWallValue(WallItem& item, bool hangs) {
  GridDir side;
  // A passed check also means that every point has a cell, which the unchecked dereference in the
  // loop needs.
  if (!CheckWall(item, side)) return;
  for (auto& point : item.grids)
    if (WallSubGrid* wall = Wall(side, *GetGridPos(point->Position())); wall && wall->wallValue != kBlocked) {
      // Blocked cells never get here, so neither hanging nor removing an item can lose their mark.
      if (hangs) *wall = {1, &item};
      else if (wall->wi == &item) *wall = {};
    }
}

// --- Rooms

int DollGrid::GetRoomNumByPos(const glm::vec3& world) const {
  if (GetGridPos(world))
    for (auto& room : rooms)
      if (room->GetGridPos(world)) return room->houseId;
  return -1;
}

glm::ivec3 DollGrid::GetGridXAndY(const glm::vec3& world) const {
  const int number = GetRoomNumByPos(world);
  // Outside of rooms the numbers are 0 and the last part is -1, so callers can tell by that part.
  if (number < 0) return {0, 0, number};
  const SingleHouseGrid& room = *rooms[static_cast<size_t>(number - 1)];
  return {room.Numbers(*room.GetGridPos(world)), number};
}

std::optional<Cell> DollGrid::CellOfRoom(int number, Cell numbers) const {
  if (number < 1 || number > static_cast<int>(rooms.size())) return {};
  const SingleHouseGrid& room = *rooms[static_cast<size_t>(number - 1)];
  const auto cell = room.CellOf(numbers);
  // A room's lattice has an origin of its own, so its cell is carried over to the house's lattice
  // by way of the world position.
  return cell ? GetGridPos(room.WorldOf(*cell)) : std::nullopt;
}
