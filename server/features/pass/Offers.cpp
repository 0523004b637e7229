/*
 * Sells along two paths. Offers of the Mall table are paid at once through Buy, for petals or for
 * diamonds, and counted under a key that the pass drops with each new season. Rows of
 * MallRmbConfig are turned into Mall offers by AsOffer for showing, and are delivered only when an
 * Order for them reaches `paid`.
 */
#include "entities/GameITN.h"
#include "entities/Mall.h"
#include "entities/MallConst.h"
#include "entities/MallRmbConfig.h"
#include "requests/ReqPlayerPermit.h"
#include "server/features/pass/Pass.h"
#include "server/features/shop/Shop.h"
#include "server/game/Feature.h"
#include "server/game/Orders.h"
#include "server/game/Tables.h"

// What the season pass sells: things for petals; petals and experience for diamonds or money; the magic track.
namespace server {
namespace {
using M = MallRmbConfig;
// Pass.cpp drops the same key when a season begins, so the limits hold for one season. The two
// strings have to stay equal.
constexpr const char* kBought = "pass.bought";

// Offers for petals are known by what they cost, those for diamonds by what they bring.
bool IsForPetals(const Mall& offer) { return offer.costType == Award::TYPE_PERMIT_PERTAL; }
bool IsForDiamonds(const Mall& offer) {
  return offer.buyType == Award::TYPE_PERMIT_PERTAL || offer.buyType == Award::TYPE_PERMIT_EXP;
}
// Each offer goes out with the number the player has bought so far.
List<Mall> Offers(Account& me, bool (*which)(const Mall&)) {
  List<Mall> offers;
  for (const Rec<Mall>& offer : Rows<Mall>())
    if (which(*offer)) offers.push_back(Shop::Copy(*offer, Shop::CountOf(me.kept, kBought, offer->mallId)));
  return offers;
}

// Checks and pays.
Rec<Mall> Buy(Account& me, int mallId, int num, bool (*which)(const Mall&)) {
  const Rec<Mall> offer = Shop::Offer(mallId);
  // `which` keeps a request to its own kind of offer: an id from the other list is refused as
  // unknown. A num below 1 would make the price zero or negative.
  if (!offer || !which(*offer) || num < 1) throw Refused{Pass::NoSuchOffer, ""};
  int32_t& bought = Shop::CountOf(me.kept, kBought, mallId);
  // Counted in 64 bits, so that a huge num can't wrap round and slip under the limit. With 3
  // bought and a limit of 4, one more passes and two are refused.
  if (offer->limitType != MallConst::LIMIT_NIL && int64_t{bought} + num > offer->limitNum)
    throw Refused{Pass::OverLimit, ""};
  me.Pay(offer->costType, int64_t{offer->cost} * num);
  // Only after Pay, so that a payment that throws uses up nothing of the limit.
  bought += num;
  me.Did(Deed::Bought, num, mallId);
  return offer;
}

List<Award> Exchange(Account& me, int mallId, int num) {
  const Rec<Mall> offer = Buy(me, mallId, num, &IsForPetals);
  return Shop::GiveThing(me, offer->goodsId, int64_t{offer->num} * num);
}
List<Award> BuyForDiamonds(Account& me, int mallId, int num, int) {
  // Asked before anything is paid: at the highest level experience can't be bought. An unknown
  // offer is left for Buy to refuse.
  if (const Rec<Mall> wanted = Shop::Offer(mallId); wanted && wanted->buyType == Award::TYPE_PERMIT_EXP)
    Pass::NeedRoom(me);
  const Rec<Mall> offer = Buy(me, mallId, num, &IsForDiamonds);
  return {me.Give(offer->buyType, 0, int64_t{offer->num} * num)};
}

// --- For money

bool IsOfPass(const M& row) { return row.type >= M::TYPE_SENIOR_MAGIC_CARD && row.type <= M::TYPE_PERMIT_EXP; }

// As the client orders it: its kind of purchase, how many, what.
Rec<Mall> AsOffer(const M& row) {
  constexpr int kBuyTypes[] = {M::BUY_TYPE_SENIOR_MAGIC_CARD, M::BUY_TYPE_PERMIT_PETAL, M::BUY_TYPE_PERMIT_EXP};
  auto offer = New<Mall>();
  offer->mallId = row.mallId, offer->name = row.extral, offer->cost = row.price;
  offer->costType = MallConst::COST_TYPE_RMB, offer->discount = 100;
  offer->buyType = static_cast<uint8_t>(kBuyTypes[row.type - M::TYPE_SENIOR_MAGIC_CARD]);
  // Only the first award of the row is shown, so there has to be one. Its type goes into goodsId
  // with the sign reversed.
  const Rec<Award> gives = ReadAwards(row.award)[0];
  offer->goodsId = -gives->type, offer->num = gives->num;
  return offer;
}

List<Mall> SpecialOffers(Account& me) {
  List<Mall> offers = Offers(me, &IsForDiamonds);
  // The magic track is left out here, because the client gets it with the pass itself, in the mall
  // field.
  for (const Rec<M>& row : Rows<M>())
    if (IsOfPass(*row) && row->type != M::TYPE_SENIOR_MAGIC_CARD) offers.push_back(AsOffer(*row));
  return offers;
}

const Sells paid([](Account& me, Order& order) {
  const Rec<M> row = Rows<M>().Find([&](auto& one) { return one->mallId == order.mallId && IsOfPass(*one); });
  // False says that the order is for nothing of the pass.
  if (!row) return false;
  // The magic track is a mark on the running pass, on which CanClaim depends; the row's award is
  // given in addition, as for the other rows.
  if (row->type == M::TYPE_SENIOR_MAGIC_CARD) Pass::Of(me).buySeniorMagicCard = PlayerPermit::BUY_已购买;
  Shop::Charged(me, order, row->price);
  me.pushes.PushAwardByRMB(me.GiveText(row->award));
  return true;
});

const Feature offers([](Functions& f) {
  f.On(&ReqPlayerPermit::PermitExchange, [](Account& me) { return Offers(me, &IsForPetals); });
  f.On(&ReqPlayerPermit::PermitPreferential, &SpecialOffers);
  f.On(&ReqPlayerPermit::ExchangeGoods, &Exchange);
  f.On(&ReqPlayerPermit::BuyPermitGoods, &BuyForDiamonds);
});
}  // namespace

// Takes for granted that the table has a row for the magic track: the result of Find is used
// unchecked.
Rec<Mall> Pass::MagicTrack() {
  return AsOffer(*Rows<M>().Find([](auto& row) { return row->type == M::TYPE_SENIOR_MAGIC_CARD; }));
}
}  // namespace server
