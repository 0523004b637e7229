/*
 * Builds the rooms of a doll house, either empty or furnished from fixed arrangements. Empty makes
 * the rooms that the HousePlan of an address names, each with a default wallpaper and floor.
 * Furnished starts from these, chooses an arrangement for each room and has Furnish fill it, while
 * Place turns columns and rows into the coordinates of a record. The dolls are handed out in order
 * across the rooms until they run out. Nothing is left to chance, so the same owner, address and
 * dolls give the same house.
 */
#include "server/features/house/Rooms.h"

#include "config/HousePlan.h"
#include "entities/DollHouse.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseItem.h"
#include "server/game/Tables.h"

namespace server {
namespace {
// Both enums end up in the direction of a record, so their numbers must stay. Which of the two a
// piece's facing means depends on whether it hangs.
enum Facing { Front = 1, Right, Behind, Left };                      // +z, -x, -z, +x
enum Wall { BehindWall = 1, LeftWall, FrontWall, RightWall, None };  // the codes of what hangs there
constexpr int kDoll = -1;                                            // the next one who lives there

// A piece on the cells from this column and row on, or on a wall from there on.
struct Piece {
  // Column and row count from 0, and the id may be kDoll for one who stands free.
  int id, column, row;
  int facing = Front;
  std::vector<int> on = {};  // who sits or stands there
};
// A wallpaper or floor of 0 leaves the default one of the address.
struct Arrangement {
  int wallpaper, floor;
  std::vector<Piece> pieces;
};

// The one room of the small house: along the back, along the side, in the middle; then what hangs on the walls.
const Arrangement kHome{0,
                        0,
                        {{11082, 32, 0},
                         {11030, 20, 0, Front, {kDoll}},
                         {11164, 16, 0},
                         {11083, 8, 0},
                         {11143, 3, 0},
                         {11165, 37, 9, Right},
                         {11033, 32, 11},
                         {11100, 28, 20, Right, {kDoll}},
                         {9050, 10, 9},
                         {11062, 14, 12, Front, {11161, 11142}},
                         {11032, 4, 13, Left, {kDoll}},
                         {11163, 5, 24},
                         {kDoll, 18, 24},
                         {9121, 20, 0, BehindWall},
                         {11121, 11, 0, BehindWall},
                         {11122, 39, 19, LeftWall},
                         {11121, 39, 10, LeftWall}}};
// Rooms of the larger houses: 27 columns and 20 rows or more.
const Arrangement kRooms[] = {
    {9101,
     9111,
     {{11101, 15, 0, Front, {kDoll}},
      {11080, 5, 0},
      {11164, 12, 0},
      {9052, 2, 7},
      {11163, 6, 11},
      {11143, 24, 1},
      {9120, 4, 0, BehindWall},
      {11122, 13, 0, BehindWall},
      {kDoll, 17, 16}}},
    {9102,
     9112,
     {{11083, 17, 0},
      {11143, 2, 0},
      {11141, 24, 1},
      {9051, 6, 5},
      {11062, 10, 8, Front, {11140, 11161}},
      {11031, 3, 9, Left, {kDoll}},
      {11032, 19, 9, Right, {kDoll}},
      {11034, 12, 16, Behind},
      {9121, 7, 0, BehindWall},
      {11121, 18, 0, BehindWall}}},
    {9100,
     9110,
     {{11035, 9, 0, Front, {kDoll, kDoll}},
      {11082, 1, 0},
      {11165, 20, 0},
      {9050, 7, 5},
      {11060, 11, 8, Front, {11160, 11142}},
      {11033, 6, 10},
      {11033, 20, 10},
      {9120, 10, 0, BehindWall},
      {11120, 18, 0, BehindWall}}},
    {0,
     9111,
     {{11061, 14, 2, Front, {11140}},
      {11034, 17, 7, Behind, {kDoll}},
      {11081, 2, 0},
      {11082, 7, 0},
      {11036, 3, 12},
      {11163, 23, 13},
      {11121, 8, 0, BehindWall},
      {11122, 22, 0, BehindWall}}},
};

// What more stands in their wider rooms, from column 27 on: in the second and in the third.
const std::vector<Piece> kMore[] = {
    {{11037, 28, 0, Front, {kDoll, kDoll}},
     {11164, 38, 0},
     {9052, 28, 7},
     {11060, 30, 9, Front, {11162}},
     {9121, 28, 0, BehindWall}},
    {{11100, 30, 0, Front, {kDoll}}, {11141, 39, 1}, {9051, 27, 12}, {11036, 32, 16}, {11120, 38, 0, BehindWall}}};

// And in a deeper one, from row 20 on.
const std::vector<Piece> kDeeper{
    {11080, 27, 21, Right},   {11100, 18, 29, Right, {kDoll}}, {9052, 5, 23},  {11060, 7, 25, Front, {11160, 11140}},
    {11033, 3, 27},           {11032, 14, 22, Right, {kDoll}}, {11143, 1, 36}, {11163, 12, 35},
    {11121, 29, 30, LeftWall}};

Rec<DollHouseItem> Covering(int id, int address) {
  auto item = New<DollHouseItem>();
  // For a covering z is the address, while Place puts the number of the room there.
  item->itemId = static_cast<int16_t>(id), item->z = static_cast<uint8_t>(address);
  return item;
}

// Records name the corner that is last along the piece's own x and first along its z; columns count from the far edge.
Rec<DollHouseItem> Place(const Piece& piece, int id, int columns, int room) {
  // An id needs a HouseItem row to be placed, and that goes for dolls who stand free too, because
  // the row is read at once.
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(id);
  const bool hangs = row->category == DollHouseItem::HANGING;
  int wide = row->width, deep = row->length;
  bool lastColumn, lastRow;
  if (hangs) {
    const bool alongX = piece.facing == BehindWall || piece.facing == FrontWall;
    // What hangs is one cell deep and runs along its wall by its length: with length 3 from row 10
    // on the left wall, y is 10 + 1 + 2 = 13.
    wide = alongX ? row->length : 1, deep = alongX ? 1 : row->length;
    lastColumn = piece.facing == BehindWall, lastRow = piece.facing == LeftWall;
  } else {
    // Turned sideways, a piece covers its length in columns and its width in rows, so this comes
    // before the corner is reckoned.
    if (piece.facing == Right || piece.facing == Left) std::swap(wide, deep);
    lastColumn = piece.facing == Front || piece.facing == Right,
    lastRow = piece.facing == Right || piece.facing == Behind;
  }
  auto item = New<DollHouseItem>();
  item->itemId = static_cast<int16_t>(id);
  // In 27 columns, a piece 4 wide and 3 deep from column 15 and row 0 gets x = 27 - 15 - 3 = 9 and
  // y = 1 when it faces front. Facing right it covers 3 columns and 4 rows, so x = 27 - 15 - 2 =
  // 10 and y = 1 + 3 = 4.
  item->x = static_cast<uint8_t>(columns - piece.column - (lastColumn ? wide - 1 : 0));
  item->y = static_cast<uint8_t>(piece.row + 1 + (lastRow ? deep - 1 : 0));
  item->z = static_cast<uint8_t>(room), item->direction = static_cast<uint8_t>(piece.facing);
  return item;
}

void Furnish(DollHouse& room, const Arrangement& arrangement, const HousePlan::Room& plan, const List<int>& dolls,
             int& next) {
  // Gives 0 once the dolls have run out. The counter belongs to Furnished and goes on from room to
  // room, so that no doll is handed out twice.
  auto named = [&](int id) { return id != kDoll ? id : next < dolls.size() ? dolls[next++] : 0; };
  // Set aside and added again at the end. Wallpaper is at 0 and floor at 1 because Empty puts them
  // in that order.
  List<DollHouseItem> coverings = room.items;
  room.items.clear();
  std::vector<Piece> pieces = arrangement.pieces;
  auto add = [&](const std::vector<Piece>& more) { pieces.insert(pieces.end(), more.begin(), more.end()); };
  // Compared by address, so kHome itself must be passed and not a copy. Room 2 gets the first set
  // and room 3 the second.
  if (&arrangement != &kHome && plan.columns > 40) add(kMore[room.houseId % 2]);
  if (plan.rows > 30) add(kDeeper);
  for (const Piece& piece : pieces) {
    const int id = named(piece.id);
    // A free place is left out when no doll remains for it; an empty seat below keeps its
    // furniture.
    if (!id) continue;
    const Rec<DollHouseItem> item = Place(piece, id, plan.columns, room.houseId);
    for (int on : piece.on)
      if (int guest = named(on)) item->slotInfo.push_back(guest);
    // There must not be more poses than guests, or OwnsAll in House.cpp refuses the room when it
    // is sent back.
    item->slotPose = item->slotInfo;
    room.items.push_back(item);
  }
  if (arrangement.wallpaper) coverings[0]->itemId = static_cast<int16_t>(arrangement.wallpaper);
  if (arrangement.floor) coverings[1]->itemId = static_cast<int16_t>(arrangement.floor);
  room.items.Add(coverings);
}
}  // namespace

// The name of the texture decides, not the id. Feeding and the store both use this to keep the
// coverings that belong to every house apart from owned furniture.
bool Rooms::IsDefaultCovering(const HouseItem& row) { return row.texture.starts_with("default "); }

List<DollHouse> Rooms::Empty(int64_t owner, int address) {
  auto covering = [address](int category) {  // each address has its own
    List<HouseItem> all;
    for (auto& row : XmlSysConfig::houseItem())
      if (row->category == category && IsDefaultCovering(*row)) all.push_back(row);
    // Chosen by place in the table: address 2 gets the second default of its category, and an
    // address beyond the last gets the last. At least one must exist, or the index would be -1.
    return all[std::min(address, all.size()) - 1]->id;
  };
  List<DollHouse> rooms;
  for (size_t i = 0; i < HousePlan::Of(address).rooms.size(); ++i) {
    auto room = New<DollHouse>();
    // Rooms count from 1, and room 1 is where Events.cpp lets things happen.
    room->playerId = owner, room->addressId = address, room->houseId = static_cast<int>(i) + 1, room->active = true;
    for (int category : {DollHouseItem::WALLPAPER, DollHouseItem::FLOOR})
      room->items.push_back(Covering(covering(category), address));
    rooms.push_back(room);
  }
  return rooms;
}

List<DollHouse> Rooms::Furnished(int64_t owner, int address, const List<int>& dolls) {
  List<DollHouse> rooms = Empty(owner, address);
  const HousePlan& plan = HousePlan::Of(address);
  int next = 0;
  // The arrangements go round by room and owner: of the four, owner 10 gets 2, 3 and 0 in his
  // first three rooms, so these differ from each other. At address 1 the owner makes no
  // difference.
  for (int i = 0; i < rooms.size(); ++i)
    Furnish(*rooms[i],
            address == 1 ? kHome : kRooms[(static_cast<size_t>(i) + static_cast<size_t>(owner)) % std::size(kRooms)],
            plan.rooms[static_cast<size_t>(i)], dolls, next);
  return rooms;
}
}  // namespace server
