/*
 * Keeps a small random shelf of offers for each kind of shop, in what the account keeps under
 * "exchange." and the name of the kind. Building the object is what brings the shelf up to date,
 * so the other methods can rely on a shelf of the running period. They share two lists, the ids on
 * the shelf and the ids bought; prices and goods are looked up in the table each time.
 */
#include "server/features/shop/Exchange.h"

#include "engine/Random.h"
#include "server/features/characters/Garments.h"
#include "server/features/shop/Shop.h"
#include "server/game/Days.h"
#include "server/game/Tables.h"

namespace server {
namespace {
constexpr int kOnTheShelf = 8, kHours[] = {12, 18, 21};

// Three periods a day, numbered without a gap: day 100 gives 301 from 12, 302 from 18 and 303 from
// 21 o'clock. Day 101 before 12 gives 303 again, so midnight changes nothing.
int64_t Period() {  // counted through
  const int64_t today = Days::Today();
  return 3 * today + std::ranges::count_if(kHours, [&](int hour) { return World::Now() >= Days::At(today, hour); });
}
}  // namespace

Exchange::Exchange(Account& me, const Kind& kind) : me_(me), kind_(kind) {
  int64_t& period = me.kept.Get<int64_t>(std::string("exchange.") + kind.name + ".period");
  const int64_t now = Period();
  // An empty shelf is drawn again even within its period.
  if (period == now && !Offers().empty()) return;
  period = now;
  Stock();
}

void Exchange::Stock() {
  List<int32_t>& shelf = Offers();
  // Both go together, otherwise an id drawn again would still count as bought.
  Bought().clear(), shelf.clear();
  for (const Rec<Mall>& offer : Rows<Mall>())
    if (offer->mallId >= kind_.first && offer->mallId <= kind_.last) shelf.push_back(offer->mallId);
  while (shelf.size() > kOnTheShelf) shelf.erase(shelf.begin() + Random::Int(0, shelf.size()));
}
List<int32_t>& Exchange::Offers() const { return me_.kept.Get<List<int32_t>>(std::string("exchange.") + kind_.name); }

List<int32_t>& Exchange::Bought() const {
  return me_.kept.Get<List<int32_t>>(std::string("exchange.") + kind_.name + ".bought");
}

std::tuple<List<Mall>, List<int32_t>> Exchange::Shelf() const {
  List<Mall> offers;
  for (int id : Offers())
    if (Rec<Mall> offer = Shop::Offer(id)) offers.push_back(offer);
  return {offers, Bought()};
}

List<Award> Exchange::Buy(int mallId) {
  const Rec<Mall> offer = std::get<0>(Shelf()).Find([&](auto& o) { return o->mallId == mallId; });
  // These checks stand before the payment, so a second purchase of an offer costs nothing and
  // brings nothing.
  if (!offer || Bought().Contains(mallId)) return {};
  if (Garments::Has(me_, offer->goodsId)) throw Refused{Garments::kOwned, ""};
  me_.Take(kind_.coin, kind_.item, offer->cost);
  Bought().push_back(mallId);
  me_.Did(Deed::Bought, 1, mallId);
  return Shop::GiveThing(me_, offer->goodsId, std::max(1, offer->num));
}
List<Award> Exchange::GiveFirst(int index) {
  int32_t& given = me_.kept.Get<int32_t>(std::string("exchange.") + kind_.name + ".given");
  // Sets the mark and reads the old one in one step: the second call finds 1 and leaves.
  if (std::exchange(given, 1)) return {};
  const List<Mall> offers = std::get<0>(Shelf());
  const Rec<Mall>& offer = offers[std::min(index, offers.size() - 1)];
  if (!Bought().Contains(offer->mallId)) Bought().push_back(offer->mallId);
  me_.Did(Deed::Bought, 1, offer->mallId);
  return Shop::GiveThing(me_, offer->goodsId, std::max(1, offer->num));
}
List<int32_t> Exchange::Refresh() {
  if (Bought().empty()) return {};
  me_.Take(kind_.coin, kind_.item, kind_.refresh);
  Bought().clear();
  return {};
}
// The period stays as it is, so the paid shelf lasts only until the next regular change.
void Exchange::Renew() {
  me_.Take(kind_.coin, kind_.item, kind_.refresh);
  Stock();
}
}  // namespace server
