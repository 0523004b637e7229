/*
 * Works out the picture name for an award, a pack or an item id. All item lookups end in
 * ItemImage, and a missing award or pack gives an empty name.
 */
#include "state/ChapterHelper.h"

#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "entities/PetConfig.h"
#include "state/Global.h"

namespace {
int ItemImage(int itemId, bool tipsIdShow) {
  constexpr int kKeepsOwnIcon = 25057;
  Rec<ItemBase> item = Global->GetItemBaseById(itemId);
  // An unknown id serves as its own picture name.
  if (!item) return itemId;
  if (item->itemType == ItemBase::ITEM_TYPE_DEBRIS) return item->id / 10 * 10;  // fragments show what they make
  // The configured icon wins only if it is set, tips ids are not wanted and the item is not the
  // one exception.
  return item->icon && !tipsIdShow && itemId != kKeepsOwnIcon ? item->icon : itemId;
}
}  // namespace

namespace ChapterHelper {
std::string AwardToImg(const Rec<Award>& award, bool tipsIdShow) {
  if (!award) return "";
  switch (award->type) {
    // Replaces the last digit with 9, so role 42 gives "49".
    case Award::TYPE_ROLE: return std::to_string(award->itemId / 10 * 10 + 9);
    case Award::TYPE_PET:
      // A pet missing from the config falls through and is treated as an item.
      if (Rec<PetConfig> pet = XmlSysConfig::FindPetConfigById(award->itemId)) return std::to_string(pet->modelId);
      [[fallthrough]];
    case Award::TYPE_ITEM:
    case Award::TYPE_DOLLHOUSEITEM: return std::to_string(ItemImage(award->itemId, tipsIdShow));
    // Other types are named by their negated number, apart from positive item ids.
    default: return std::to_string(-award->type);
  }
}
std::string PackToImg(const Rec<Pack>& pack) { return pack ? IdToImg(pack->goodsId) : ""; }
std::string IdToImg(int itemId) { return std::to_string(ItemImage(itemId, false)); }
}  // namespace ChapterHelper
