#include "entities/HouseDecorateInfo.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollObjectItem.h"
#include "features/house/MangeDollHouse.h"

// A room as it is saved: what stands in it, in the order in which it came, then its wallpaper and its floor.

namespace {
Rec<DollHouseItem> Covering(int id) {
  auto record = New<DollHouseItem>();
  record->itemId = static_cast<int16_t>(id);
  record->z = static_cast<uint8_t>(MangeDollHouse::AddressId());
  return record;
}
}  // namespace

List<HouseDecorateInfo> DollHouseFloor::ClassfiySingleRoomData() {
  List<HouseDecorateInfo> rooms;
  for (const auto& room : grid->rooms) {
    rooms.push_back(New<HouseDecorateInfo>());
    rooms.back()->addressId = grid->addressId, rooms.back()->houseId = room->houseId;
  }
  for (const auto& item : itemList) {
    if (!item) continue;
    item->roomId = grid->GetRoomNumByPos(item->Object().Position());
    if (item->roomId < 1) continue;
    const Rec<DollHouseItem> record = item->GetHouseItem();
    if (!record) continue;  // its host saves it
    record->slotPose = record->slotInfo;
    rooms[item->roomId - 1]->items.push_back(record);
  }
  for (const auto& room : rooms)
    for (int id : MangeDollHouse::Coverings(room->houseId)) room->items.push_back(Covering(id));
  return rooms;
}
