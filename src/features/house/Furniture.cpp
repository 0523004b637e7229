/*
 * Tells kinds of items apart by their data and opens the windows for a single item and for charm,
 * setting each window's fields in the callback given to Open.
 */
#include "features/house/Furniture.h"

#include "entities/HouseItem.h"
#include "features/house/SingleFurnitureInfoController.h"
#include "features/social/profile/ArmyInformationController.h"
#include "state/Global.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

// Relies on the dolls' kind being first in kKinds.
bool Furniture::IsDoll(const HouseItem& row) { return row.typeDesc == kKinds[0].caption; }
bool Furniture::IsDefault(const HouseItem& row) { return row.texture.starts_with("default "); }

void Furniture::Show(const Card& card) {
  Open<SingleFurnitureInfoController>([&](auto& window) {
    window.itemBase = Global->GetItemBaseById(card.itemId);
    window.level = card.level, window.dollhouseList = card.own, window.isShowUpgrade = card.upgrade;
  });
}

void Furniture::ShowCharm() {
  Open<ArmyInformationController>([](auto& page) {
    page.defalutPanel = page.kTitles;
    // The page holds this callback itself, so the reference to it stays valid.
    page.OverrideClickClose = [&page] { UIManager::BackModuleFromWin(&page); };
  });
}
