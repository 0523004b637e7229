#pragma once
#include "server/game/Account.h"

// What the parts of the shop share.
namespace server::Shop {
// How often a player, or all together, did something that is counted by a number: purchases of an offer.
int32_t& CountOf(Shelf& shelf, const char* what, int id);

Rec<Mall> Offer(int mallId);                    // none: there is no such offer
Rec<Mall> Copy(const Mall& offer, int bought);  // as the client gets it
// Things of an offer or a pack: furniture, garments and cards go where they belong, not into the bag.
List<Award> GiveThing(Account& me, int itemId, int64_t num);

// So much money was paid for an order: counts it, with the VIP levels that come with it.
void Charged(Account& me, Order& order, int yuan);

// What can be drawn from a pool, with the chances, as the account service tells it: "kind,item,count,2.5%;…"
std::string Odds(int pool);
}  // namespace server::Shop
