#pragma once
#include "entities/DollHouseItem.h"
#include "entities/ItemBase.h"
#include "ui/BaseController.h"

// The card of one piece of furniture: its level and charm, the suits that it belongs to, and where it can be got.
//   Open<SingleFurnitureInfoController>([&](auto& card) { card.itemBase = row, card.dollhouseList = own; });
struct SingleFurnitureInfoController : EasyBaseController<class SingleFurnitureInfoView> {
  Rec<ItemBase> itemBase;
  int level = 0;
  List<DollHouseItem> dollhouseList;  // what its owner has of the suits
  bool isShowUpgrade = true;
};
