/*
 * Looks up offers and counters for the shops, and hands over what was bought in the form its kind
 * of item needs.
 */
#include "server/features/shop/Shop.h"

#include "config/ItemIds.h"
#include "server/features/characters/Garments.h"
#include "server/game/Tables.h"

namespace server {
// A counter asked for the first time is added with its id, so callers can raise or set the result
// without checking whether it exists.
int32_t& Shop::CountOf(Shelf& shelf, const char* what, int id) {
  List<GameITN>& counts = shelf.Get<List<GameITN>>(what);
  Rec<GameITN> count = counts.Find([id](auto& c) { return c->id == id; });
  if (!count) {
    count = New<GameITN>();
    count->id = id;
    counts.push_back(count);
  }
  return count->times;
}

Rec<Mall> Shop::Offer(int mallId) {
  return Rows<Mall>().Find([mallId](auto& offer) { return offer->mallId == mallId; });
}
Rec<Mall> Shop::Copy(const Mall& offer, int bought) {
  auto copy = New<Mall>(offer);
  copy->buyNum = bought;
  return copy;
}

List<Award> Shop::GiveThing(Account& me, int itemId, int64_t num) {
  // A garment is owned or not, so the answer says 1 whatever num is.
  if (ItemIds::IsGarment(itemId)) {
    Garments::Give(me, itemId);
    return {MakeAward(Award::TYPE_ITEM, itemId, 1)};
  }
  return {me.Give(ItemIds::IsFurniture(itemId) ? Award::TYPE_DOLLHOUSEITEM : Award::TYPE_ITEM, itemId, num)};
}
}  // namespace server
