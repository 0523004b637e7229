/*
 * Shows league members the offers of one id range and sells them. A purchase checks membership, id
 * and count before it takes the price, and hands over the goods last.
 */
#include "requests/ReqLeagueMall.h"
#include "server/features/shop/Shop.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Tables.h"

// The league's mall, for contributions: above all what its guardian grows by.
namespace server {
namespace {
constexpr int kFirst = 88001, kLast = 88999, kNoOffer = 201934, kMost = 1000;

const Feature mall([](Functions& f) {
  f.On(&ReqLeagueMall::QueryMallList, [](Account& me) {
    Leagues::Need(me);
    List<Mall> offers;
    for (const Rec<Mall>& offer : Rows<Mall>())
      if (offer->mallId >= kFirst && offer->mallId <= kLast) offers.push_back(offer);
    return offers;
  });
  f.On(&ReqLeagueMall::BuyMall, [](Account& me, int id, int count) {
    Leagues::Need(me);
    // Offers of other malls cannot be bought here, whatever id the client sends.
    const Rec<Mall> offer = id >= kFirst && id <= kLast ? Shop::Offer(id) : nullptr;
    if (!offer || count < 1 || count > kMost) throw Refused{kNoOffer, ""};
    me.Pay(offer->costType, int64_t{offer->cost} * count);
    me.Did(Deed::Bought, count, id);
    // Five pieces bought three times make 15; a num of 0 counts as one.
    return Shop::GiveThing(me, offer->goodsId, int64_t{std::max(1, offer->num)} * count);
  });
});
}  // namespace
}  // namespace server
