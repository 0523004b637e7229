#pragma once
#include "entities/Order.h"
#include "server/game/World.h"

namespace server {
// What is sold for money. An order is taken as paid; it delivers once, whoever asks after it and however often. Each feature
// delivers what it sells, found by the order's extra text or its offer, and answers false for all others:
//   static const Sells garments([](Account& me, Order& order) {
//     std::vector<int> text = Orders::Text(order);                       // "10,9,20011"
//     if (text.size() != 3 || text[0] != 10) return false;
//     Shop::Charged(me, order, 30);                                      // yuan: they count for his VIP level and for activities
//     Garments::Give(me, text[2]);
//     return true;
//   });
class Sells {
 public:
  using Deliver = bool (*)(Account& me, Order& order);
  explicit Sells(Deliver deliver);
};

namespace Orders {
// byItself: nobody will ask after it, so it delivers a moment later. The others do so too, if the client has forgotten them.
Rec<Order> Make(Account& me, int mallId, const std::string& text, bool byItself = false);
// None: there is no such order, or nobody sells that. Delivers it, if it has not been.
Rec<Order> Paid(Account& me, int64_t orderId);
std::vector<int> Text(const Order& order);  // its extra text as numbers
List<Order>& Of(Account& me);               // all that he ever made
void Poll(Account& me);
}  // namespace Orders
}  // namespace server
