/*
 * Tries a wallpaper or floor on the rooms and keeps it only if the player confirms. ChooseCovering
 * notes the item, UpdateWallOrFloorTexture the room, and Preview draws both without touching the
 * stored choice. Either button ends in EndChoice, which dresses all rooms from what is stored.
 */
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Camera.h"
#include "entities/HouseItem.h"
#include "features/house/DollHouseView.h"
#include "state/GameTool.h"
#include "ui/MsgToastController.h"

// Wallpapers and floors. The house with one room shows them at once; in the larger ones the player taps the room, while
// all that could be covered is lit in the dark.

void DollHouseView::ChooseCovering(const HouseItem& row) {
  isModifyDecroate = true;
  replaceWall_ = row.category == DollHouseItem::WALLPAPER;
  replaeItemId_ = row.id, wallOrFloorTexture_ = row.texture;
  replaceRoomId_ = 0;
  SetUIVisibleState(false);
  if (MangeDollHouse::AddressId() == 1) return UpdateWallOrFloorTexture(1);
  MangeDollHouse::Instance()->SetWallOrFloorLight(false);
  Preview();
  Toast("点一下要换的房间");
}

void DollHouseView::UpdateWallOrFloorTexture(int room) {
  // Rooms count from 1; lower numbers, such as the -1 DollGrid gives outside of rooms, change
  // nothing.
  if (room < 1) return;
  replaceRoomId_ = room;
  isChange_ = true;
  Preview();
  decorateControl->SetActive(true);
  PlaceDecorateControl();
}

void DollHouseView::Preview() {
  MangeDollHouse& house = *MangeDollHouse::Instance();
  const std::string other = replaceWall_ ? "select_wall" : "select_floor";
  for (size_t i = 0; i < currHouseFloor->roomWalls.size(); ++i) {
    // Room 2 is index 1. While replaceRoomId_ is 0 no index matches, so every room wears the
    // selection texture.
    const bool chosen = static_cast<int>(i) + 1 == replaceRoomId_;
    house.Wear(
        replaceWall_ ? currHouseFloor->roomWalls[i] : DollHouseFloor::Surfaces{currHouseFloor->RoomFloorsList[i]},
        chosen ? wallOrFloorTexture_ : other);
  }
}

void DollHouseView::PlaceDecorateControl() {
  decorateControl->SetPosition(
      GameTool::WorldTransScreen(currHouseFloor->MiddleOfRoom(replaceRoomId_), *Camera::Main()));
}

void DollHouseView::OnClickDecroateConfirm() {
  // The choice is stored only here, and before EndChoice, which would otherwise bring back the old
  // covering, as it does after a cancel.
  MangeDollHouse::Instance()
      ->RoomWallAFloorTex[replaceRoomId_][replaceWall_ ? MangeDollHouse::Wall : MangeDollHouse::Floor] = replaeItemId_;
  EndChoice();
}
void DollHouseView::OnClickDecorateDelete() { EndChoice(); }

void DollHouseView::EndChoice() {
  isModifyDecroate = false;
  decorateControl->SetActive(false);
  MangeDollHouse::Instance()->SetWallOrFloorLight(true);
  MangeDollHouse::Instance()->SetAllWallAFloors();
  SetUIVisibleState(true);
}
