/*
 * Offers garments, sells them and puts them on. Buy takes diamonds, and garmentOrders handles
 * those sold for money; both look the price up in Offers and end in Give, which enters the garment
 * in the account's list and tells the client. Dress then picks from that list.
 */
#include "server/features/characters/Garments.h"

#include "requests/ReqRole.h"
#include "requests/ReqRoleGarment.h"
#include "server/features/guide/Guide.h"
#include "server/features/shop/Shop.h"
#include "server/game/Charm.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Orders.h"
#include "server/game/Tables.h"

// What characters can wear, for diamonds or money.
namespace server {
using namespace Garments;
namespace {
constexpr int kNoGarment = 5001, kNotOwned = 40019, kNotHers = 40021;
// Three numbers make up the text of such an order, for example 10, 9, 20012, with the garment
// last.
constexpr int kOrder[] = {10, 9};                                        // how an order for a garment begins
constexpr std::pair<int, int> kForMoney[] = {{20012, 30}, {20042, 68}};  // yuan

List<RoleGarmentMallConf> Offers() {
  List<RoleGarmentMallConf> offers;
  for (const Rec<RoleGarmentConf>& row : XmlSysConfig::roleGarment()) {
    if (!row->suit) continue;
    auto offer = New<RoleGarmentMallConf>();
    offer->garmentId = offer->mallId = row->garmentId, offer->diamond = row->diamond, offer->display = 1;
    // A price in yuan marks a garment as sold for money alone: Buy refuses it, and an order needs
    // it.
    for (auto [garment, yuan] : kForMoney)
      if (garment == row->garmentId) offer->rmb = yuan;
    offers.push_back(offer);
  }
  return offers;
}

bool Buy(Account& me, int roleId, int suit) {
  Growth::NeedRole(me, roleId);
  // The same suit number may be used for several characters, so it is looked up among this one's
  // garments.
  Rec<RoleGarmentConf> row = XmlSysConfig::FindRoleGarmentSuits(roleId).Find([=](auto& g) { return g->suit == suit; });
  auto offer = row ? Offers().Find([&](auto& o) { return o->garmentId == row->garmentId; }) : nullptr;
  if (!offer || offer->rmb) throw Refused{kNoGarment, ""};
  constexpr int kOfDresses = 8;
  if (Has(me, row->garmentId) && Guide::IsIn(me, kOfDresses)) return true;  // the guide asks again after a new login
  // Has to come before the payment, since Give does nothing for a garment that is already there.
  if (Has(me, row->garmentId)) throw Refused{kOwned, ""};
  me.Take(Award::TYPE_DIAMOND, 0, offer->diamond);
  Give(me, row->garmentId);
  return true;
}

List<RoleGarment> Dress(Account& me, int roleId, int garmentId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  Rec<RoleGarmentConf> row = XmlSysConfig::FindRoleGarmentConfByGarmentId(garmentId);
  // The garment must belong to this very character, even if the player owns it for another.
  if (!row || row->roleId != roleId) throw Refused{kNotHers, ""};
  if (!Has(me, garmentId)) throw Refused{kNotOwned, ""};
  // The role keeps the suit number, not the garment's id.
  role.suit = row->suit;
  me.Changed(Rec<PlayerRole>(&role));
  return me.extra->roleGarmentList;
}

const Sells garmentOrders([](Account& me, Order& order) {
  const std::vector<int> text = Orders::Text(order);
  if (text.size() != 3 || text[0] != kOrder[0] || text[1] != kOrder[1]) return false;
  Rec<RoleGarmentConf> row = XmlSysConfig::FindRoleGarmentConfByGarmentId(text[2]);
  auto offer = row ? Offers().Find([&](auto& o) { return o->garmentId == row->garmentId; }) : nullptr;
  // The garment named in the text must also be the one the order was placed for. Offers uses the
  // garment's id as its mallId, so the two can be compared.
  if (!offer || !offer->rmb || offer->mallId != order.mallId) return false;  // not what was paid for
  // The amount comes from the offer, not from the order.
  Shop::Charged(me, order, offer->rmb);
  Give(me, row->garmentId);
  me.pushes.PushBuyRoleGarmentSuccess(row->garmentId);
  return true;
});

const Feature garments([](Functions& f) {
  f.On(&ReqRoleGarment::QuerayMallGarment, [](Account&) { return Offers(); });
  f.On(&ReqRoleGarment::QueryAll, [](Account& me) { return me.extra->roleGarmentList; });
  f.On(&ReqRoleGarment::Dressing, &Dress);
  f.On(&ReqRole::BuyRoleGarment, &Buy);
});
}  // namespace

bool Garments::Has(const Account& me, int garmentId) {
  return static_cast<bool>(me.extra->roleGarmentList.Find([=](auto& own) { return own->garmentId == garmentId; }));
}
void Garments::Give(Account& me, int garmentId) {
  // A repeated gift adds no second entry and sends nothing to the client.
  if (Has(me, garmentId)) return;
  const auto row = XmlSysConfig::FindRoleGarmentConfByGarmentId(garmentId);
  auto garment = New<RoleGarment>();
  // A garment without a row is still entered, with 0 as its character.
  garment->garmentId = garmentId, garment->roleId = row ? row->roleId : 0;
  me.extra->roleGarmentList.push_back(garment);
  me.pushes.PushRoleGarmentUpdate({garment});
  // The garment has to be in the list by now for it to count here.
  Charm::Look(me);
  me.Did(Deed::GotGarment, 1, garment->roleId);
}
}  // namespace server
