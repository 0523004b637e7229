#include "features/house/Furniture.h"

#include "entities/HouseItem.h"
#include "features/house/SingleFurnitureInfoController.h"
#include "features/social/profile/ArmyInformationController.h"
#include "state/Global.h"
#include "ui/UIManager.h"

bool Furniture::IsDefault(const HouseItem& row) { return row.texture.starts_with("default "); }

void Furniture::Show(const Card& card) {
  auto window = New<SingleFurnitureInfoController>();
  window->itemBase = Global->GetItemBaseById(card.itemId);
  window->level = card.level, window->dollhouseList = card.own, window->isShowUpgrade = card.upgrade;
  UIManager::NextMoudleForNewWin(window);
}

void Furniture::ShowCharm() {
  auto page = New<ArmyInformationController>();
  page->defalutPanel = ArmyInformationController::kTitles;
  page->forceNoStaticTop = true;
  page->OverrideClickClose = [window = page.get()] { UIManager::BackModuleFromWin(window); };
  UIManager::NextMoudleForNewWin(page);
}
