/*
 * Fills the lines and tiles that tell about charm. One Init takes a single piece of furniture, the
 * other a suit, for which it lays out a tile for each part. Both use IsJoinHouse on the list they
 * are given, so that list must already hold the pieces that stand on other furniture.
 */
#include "features/house/FurnitureItem.h"

#include "config/XmlSysConfig.h"
#include "entities/ItemBase.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/FillGrid.h"

namespace {
COMPONENT(FurnitureItem);
COMPONENT(FurnitureFaceItem);
}  // namespace

void FurnitureItem::Show(int itemId) { icon->InitTexture(itemId); }

void FurnitureFaceItem::Init(const Rec<DollHouseItem>& houseItem, const List<DollHouseItem>& dollhouseList) {
  const Rec<ItemBase> row = Global->GetItemBaseById(houseItem->itemId);
  // An id without a row leaves the line as it was.
  if (!row) return;
  label_name->SetText(row->name);
  label_level->SetText("Lv" + std::to_string(houseItem->level));
  label_addFace->SetText(GameTool::GetFurnitureFace(row->id, houseItem->level));
  obj_putDown->SetActive(IsJoinHouse(dollhouseList, row->id));
  item->Show(row->id);
}

void FurnitureFaceItem::Init(const Rec<SuitConf>& suitConf, const List<DollHouseItem>& dollhouseList) {
  if (!suitConf) return;
  label_name->SetText(suitConf->name);
  label_addFace->SetText("颜值+" + std::to_string(suitConf->face));
  // Starts true and is cleared by a missing part. It is read right after FillGrid, so the tiles
  // have to be filled within that call.
  bool whole = true;
  const auto& pieces = XmlSysConfig::suitConfiIdList().at(suitConf->id);
  FillGrid<FurnitureItem>(grid, item, pieces, [&](FurnitureItem& tile, int id) {
    // A part without a row returns before it can touch whole.
    if (!Global->GetItemBaseById(id)) return;
    const bool there = IsJoinHouse(dollhouseList, id);
    whole &= there;
    tile.Show(id);
    tile.obj_mask->SetActive(!there);
    tile.OnTap([id] { GlobalManager::instance->goodsDetailsGotController->GuiderShowDetails(id); });
  });
  obj_active->SetActive(whole);
}
