#include "features/shop/NameOnPaper.h"

#include "entities/ItemBase.h"
#include "features/characters/RoleNameRebirthColor.h"

void ShowNameOnPaper(Label& label, const ItemBase& item) {
  constexpr int kInks[] = {0x563933, 0x7a8892, 0x3d8d57, 0x2f7cc0, 0x8f4cc2, 0xd0641b, 0xb07f00, 0xd02a44, 0xd835a8};
  const bool known = item.quality < static_cast<int>(std::size(kInks));
  label.SetText(item.name);
  label.SetColour(RoleNameRebirthColor::ShowColor(kInks[known ? item.quality : 0]));
}
