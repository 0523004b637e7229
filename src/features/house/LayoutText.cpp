/*
 * Turns a house layout into text and back. Copying serialises the rooms and puts their Base64 form
 * on the clipboard. Pasting goes the other way: decode, drop what does not fit with Sound, keep
 * what the player owns and has room for, then rebuild the edited house. Sound has to come first,
 * because the later steps use table rows without asking whether they exist. The result is only an
 * edited state that still has to be saved.
 */
#include "boot/platform/LoginStrategy.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/DollHouse.h"
#include "entities/HouseItem.h"
#include "entities/PlayerExtra.h"
#include "features/house/DollHouseView.h"
#include "features/house/DollObjectItem.h"
#include "features/house/Furniture.h"
#include "net/Log.h"
#include "net/Message.h"
#include "net/ReceiveMsg.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

// The largest house as a text that players pass on: the rooms as a save sends them, in Base64.

void DollHouseView::OnClickCopy() {
  if (Busy()) return;
  Message bytes;
  bytes.Send(currHouseFloor->ClassfiySingleRoomData());
  const std::string text = Texts::ToBase64(bytes.FormatLocal());
  LoginStrategy::Current().copy(text);
  Log::i("导出成功: " + text);
  Toast("布局信息已导出并复制到剪贴板");
}

void DollHouseView::OnClickPaste() {
  if (Busy()) return;
  pasteInput->SetText("");
  pastePanel->SetActive(true);
}
void DollHouseView::OnClickPasteCancel() { pastePanel->SetActive(false); }
void DollHouseView::OnClickPasteConfirm() {
  // The text stays in the input until the player agrees; OnPasteConfirm reads it there.
  Dialog().Show("提示", "是否确定粘贴，粘贴后将覆盖当前娃娃屋", On(this, &DollHouseView::OnPasteConfirm), {});
}

void DollHouseView::OnPasteConfirm() {
  const std::string text(Texts::Trim(pasteInput->Text()));
  pastePanel->SetActive(false);
  if (text.empty()) return Toast("粘贴内容为空");
  List<HouseDecorateInfo> rooms;
  try {
    const auto bytes = Texts::FromBase64(text);
    // Text that is no Base64 ends here. Bytes that cannot be read as rooms throw, and lead to the
    // same message.
    if (!bytes) return Toast("粘贴失败，数据格式错误");
    rooms = ReceiveMsg(*bytes).ReceiveObj<List<HouseDecorateInfo>>();
  } catch (const std::exception&) { return Toast("粘贴失败，数据格式错误"); }
  rooms = Sound(rooms);
  if (rooms.empty()) return Toast("无效的娃娃屋布局数据");
  ApplyPasteToEditingState(rooms);
}

// Anybody may have written the text.
List<HouseDecorateInfo> DollHouseView::Sound(const List<HouseDecorateInfo>& pasted) {
  // Counted for the house being edited, so rooms that a smaller house lacks are dropped.
  const int rooms = static_cast<int>(HousePlan::Of(MangeDollHouse::AddressId()).rooms.size());
  auto sound = [](const Rec<DollHouseItem>& item) {
    const Rec<HouseItem> row = item ? XmlSysConfig::FindHouseItemById(item->itemId) : nullptr;
    if (!row) return false;
    // Coverings have no direction and must carry 0; other pieces need 1 to 4 and may not list more
    // slots than their row has.
    if (DollHouseFloor::IsCovering(*row)) return item->direction == 0;
    return item->direction >= 1 && item->direction <= 4 && item->slotInfo.size() <= row->slot;
  };
  List<HouseDecorateInfo> all;
  for (auto& room : pasted) {
    if (!room || room->houseId < 1 || room->houseId > rooms) continue;
    // Removes from the pasted room itself, so the caller's list is changed as well. A room left
    // without items is still kept.
    room->items.RemoveIf([&](auto& item) { return !sound(item); });
    all.push_back(room);
  }
  return all;
}

// Takes pieces in the order of the text until the owned number or the limits of the house are used
// up. A piece and what stands on it are taken together or not at all.
List<DollHouseItem> DollHouseView::FilterPasteItemsByOwnership(const List<HouseDecorateInfo>& rooms) const {
  std::map<int, int> used;
  std::array<int, 2> stands{};  // furniture and dolls
  List<DollHouseItem> taken;
  for (auto& room : rooms)
    for (auto& item : room->items) {
      if (DollHouseFloor::IsCovering(*XmlSysConfig::FindHouseItemById(item->itemId))) continue;
      // A table 9100 with doll 12 on two slots needs {9100: 1, 12: 2}. If 2 such dolls are owned
      // and 1 is already used, 1 + 2 > 2 and the whole group is left out.
      std::map<int, int> needs{{item->itemId, 1}};
      for (int guest : item->slotInfo)
        if (guest) ++needs[guest];
      const bool enough = std::ranges::all_of(needs, [&](auto& need) {
        const Rec<DollHouseItem> owned = Owned(need.first);
        return owned && used[need.first] + need.second <= owned->num;
      });
      if (!enough) continue;
      // Counted on a copy, so that a group over the limit leaves the totals untouched. The index
      // is the bool of IsDoll: 0 furniture, 1 dolls.
      std::array<int, 2> more = stands;
      for (auto& [id, count] : needs) more[Furniture::IsDoll(*XmlSysConfig::FindHouseItemById(id))] += count;
      if (more[false] > Limit(false) || more[true] > Limit(true)) continue;
      stands = more;
      for (auto& [id, count] : needs) used[id] += count;
      // The room travels in z from here on, since the returned list no longer groups by room.
      item->z = static_cast<uint8_t>(room->houseId);
      taken.push_back(item);
    }
  return taken;
}

void DollHouseView::ApplyPasteToEditingState(const List<HouseDecorateInfo>& rooms) {
  // Kept from the first paste on; a second paste before saving does not replace it.
  if (!beforePaste_) beforePaste_ = UserInstance::instance->playerExtra->dollHouseList;
  MangeDollHouse& scene = *MangeDollHouse::Instance();
  int pasted = 0;
  for (auto& room : rooms)
    for (auto& item : room->items) {
      const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(item->itemId);
      // Counts pieces in the text before ownership is checked, without what stands on them.
      // Coverings are set directly if owned and do not count.
      if (!DollHouseFloor::IsCovering(*row)) ++pasted;
      else if (Owned(row->id))
        scene.RoomWallAFloorTex[room->houseId][row->category == DollHouseItem::WALLPAPER ? 0 : 1] = row->id;
    }
  scene.SetAllWallAFloors();
  const List<DollHouseItem> items = FilterPasteItemsByOwnership(rooms);
  RemoveAllFurniture();
  currHouseFloor->AddItems(items, On(this, [this, pasted] {
                             auto& floor = *currHouseFloor;
                             floor.newItemList = floor.itemList;
                             // Pieces that hang on another piece have a different parent and are
                             // left out, so the number can be compared with pasted: 7 placed of 10
                             // gives the message about skipped furniture.
                             const auto placed = std::ranges::count_if(floor.itemList, [](auto& item) {
                               return item && item->Object().Parent() == &item->belongFloor->Object();
                             });
                             isChange_ = true;
                             Refresh();
                             Toast(placed == 0        ? "没有可导入的家私（请确认已拥有对应物品）"
                                   : placed >= pasted ? "导入成功，请保存以生效"
                                                      : "导入成功，部分家私因未拥有已跳过，请保存以生效");
                           }));
}
