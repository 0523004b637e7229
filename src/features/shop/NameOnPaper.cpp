/*
 * Writes an item's name into a label and inks it by its quality.
 */
#include "features/shop/NameOnPaper.h"

#include "entities/ItemBase.h"
#include "features/characters/RoleNameRebirthColor.h"

void ShowNameOnPaper(Label& label, const ItemBase& item) {
  label.SetText(item.name);
  label.SetColour(RoleNameRebirthColor::GetInkByQuality(item.quality));
}
