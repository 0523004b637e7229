#include "server/game/Orders.h"
#include "requests/ReqOrder.h"
#include "server/game/Feature.h"

// Purchases with money. Nobody is asked to pay here: an order is paid as soon as the client
// looks after it.
namespace server {
namespace {
constexpr int kUnknownOrder = 412;

const Feature orders([](Functions& f) {
  f.On(&ReqOrder::CreateOrder, [](Account& me, int32_t, int32_t mallId, auto&, const std::string& text) {
    auto info = New<OrderInfo>();
    info->orderId = Orders::Make(me, mallId, text)->id;
    info->content = "1,份," + std::to_string(mallId) + "," + std::to_string(mallId);  // count, quantifier, name, id
    return info;
  });
  f.On(&ReqOrder::QueryOrderStatus, [](Account& me, int64_t orderId) {
    Rec<Order> order = Orders::Paid(me, orderId);
    if (!order) throw Refused{kUnknownOrder, ""};
    return std::tuple(true, order->mallId);
  });
});
}  // namespace
}  // namespace server
