/*
 * Takes orders and delivers each through the first registered seller that accepts it. Make only
 * notes the order; Paid delivers it when asked, and Poll when its time has come. Both go through
 * Deliver, where the status keeps a second request from giving anything again.
 */
#include "server/game/Orders.h"

#include "engine/Texts.h"

namespace server {
namespace {
enum Status { Made, Delivered };
constexpr int64_t kMoment = 2000, kForgotten = 10'000;  // milliseconds until an order delivers by itself

// Inside a function, because Sells objects in other files register while the program starts, in no
// fixed order.
std::vector<Sells::Deliver>& Shops() {
  static std::vector<Sells::Deliver> all;
  return all;
}

// False: nobody sells that, and the order is dropped.
bool Deliver(Account& me, const Rec<Order>& order) {
  if (order->status == Delivered) return true;
  order->status = Delivered, order->payTime = World::Now();  // first: what fails midway must not be given twice
  const bool isSold = std::ranges::any_of(Shops(), [&](Sells::Deliver deliver) { return deliver(me, *order); });
  if (isSold) me.Did(Deed::Charged, 1, order->mallId);
  else Orders::Of(me).Remove(order);
  me.world.Changed(me);
  return isSold;
}
}  // namespace

Sells::Sells(Deliver deliver) { Shops().push_back(deliver); }

List<Order>& Orders::Of(Account& me) { return me.kept.Get<List<Order>>("orders"); }
std::vector<int> Orders::Text(const Order& order) {
  auto rows = Texts::IntRows(order.items);
  // Only the first row counts. Without one the result is empty, so sellers must check the size
  // before they read a number.
  return rows.empty() ? std::vector<int>() : rows[0];
}

Rec<Order> Orders::Make(Account& me, int mallId, const std::string& text, bool byItself) {
  constexpr size_t kLongestText = 100;  // a few numbers
  if (text.size() > kLongestText) throw Refused{99001, "a long order"};
  auto order = New<Order>();
  order->id = ++me.world.kept.Get<int64_t>("orders.last"), order->playerId = me.id;
  order->mallId = mallId, order->items = text, order->createTime = World::Now();
  // Here chargeTime is when Poll may deliver: after 2 seconds by itself, otherwise after 10 if
  // nobody has asked.
  order->chargeTime = World::Now() + (byItself ? kMoment : kForgotten);
  Of(me).push_back(order);
  return order;
}

Rec<Order> Orders::Paid(Account& me, int64_t orderId) {
  // A reference of its own: Deliver may take the order out of the list.
  Rec<Order> order = Of(me).Find([&](auto& o) { return o->id == orderId; });
  return order && Deliver(me, order) ? order : nullptr;
}

void Orders::Poll(Account& me) {
  for (const Rec<Order>& order : List<Order>(Of(me)))  // a delivery may make another one
    if (order->status == Made && order->chargeTime <= World::Now()) Deliver(me, order);
}
}  // namespace server
