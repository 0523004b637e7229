/*
 * Lists what is sold for money and carries out paid orders. Deliver turns an order into card time
 * and diamonds, then lets Shop::Charged raise the total and the VIP level. The list vip.charge
 * links both sides: Deliver notes each bought offer there, and IsDouble reads it for the price
 * list and for the next delivery. Running cards pay by mail at each new day.
 */
#include "requests/ReqOrder.h"
#include "server/features/shop/Shop.h"
#include "server/game/Activities.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/Orders.h"
#include "server/game/Tables.h"

// Money: diamonds and cards, the VIP levels, and their gifts.
namespace server {
namespace {
// Turns yuan into the total that VIP levels are measured by, and into the diamonds of month cards.
constexpr int kDiamondsOfYuan = 10;
constexpr int kVipTooLow = 10013, kTakenAlready = 20022;
// A hundred years stand for a card without end, so it needs no case of its own where cards are
// paid.
constexpr int kDaysOfCard = 30, kForGood = 36500;

List<Mall> Offers(int costType) {
  List<Mall> offers;
  for (auto& offer : Rows<Mall>())
    if (offer->costType == costType) offers.push_back(offer);
  return offers;
}

// Diamonds come twice as many the first time; afterwards the offer no longer promises that.
bool IsDouble(const Mall& offer, const Vip& vip) {
  return offer.goodType == MallConst::RECHARGE_DOUBLE_ITEM && !std::ranges::count(vip.charge, offer.mallId);
}
List<Mall> Charges(const Vip& vip) {
  List<Mall> offers = Offers(MallConst::COST_TYPE_RMB);
  for (Rec<Mall>& offer : offers)
    if (offer->goodType == MallConst::RECHARGE_DOUBLE_ITEM && !IsDouble(*offer, vip)) {
      // The list holds the rows of the shared table, so the change goes into a copy; otherwise the
      // offer would lose its promise for everybody.
      offer = New<Mall>(*offer);
      offer->goodType = 0, offer->giftContent = "";
    }
  return offers;
}

// --- Cards run on from where they are. Their end is that of the day behind the last one: clients count the days in between.

void Prolong(int64_t& end, int days) {
  // The last millisecond of tomorrow. A new card of 30 days bought on day 100 starts from the end
  // of day 101 and ends with day 131; one that runs longer than tomorrow is extended from its own
  // end.
  const int64_t today = Days::At(Days::Today() + 2) - 1;
  end = std::max(end, today) + days * Days::kDay;
}
// Points into the given Vip, so that Prolong can change it in place. Null means that the offer is
// no card.
int64_t* EndOf(Vip& vip, int mallId) {
  switch (mallId) {
    case MallConst::ID_MONTH_CARD: return &vip.monthCard;
    case MallConst::ID_EXTREME_CARD: return &vip.extremeCard;
    case MallConst::MALL_ITEM_补领卡: return &vip.secondAwardCard;
    case MallConst::MALL_ITEM_红钻: return &vip.redCard;
    case MallConst::MALL_ITEM_绿钻: return &vip.greenCard;
    case MallConst::MALL_ITEM_蓝钻: return &vip.blueCard;
    default: return nullptr;
  }
}

// What cards pay each day, by mail: also for the days on which he was away.
struct DailyCard {
  // Names the field of Vip that holds the end, so one loop serves all the cards in the table.
  int64_t Vip::* end;
  const char* name;
  int kind, num;
};
constexpr DailyCard kDailyCards[] = {{&Vip::monthCard, "月卡", Award::TYPE_DIAMOND, 100},
                                     {&Vip::extremeCard, "终身卡", Award::TYPE_DIAMOND, 50},
                                     {&Vip::redCard, "红钻卡", Award::TYPE_PLAYER_ENERGY, 60}};
const NewDay pays([](Account& me, int days) {
  for (const DailyCard& card : kDailyCards) {
    // Whole days left, counted from the first unpaid day. The card that ends with day 131 pays for
    // days 101 to 130, thirty in all. If he returns on day 133 after 5 days, counting starts at
    // day 129 and 2 days are paid.
    const int64_t left = ((*me.extra->vip).*card.end - Days::At(Days::Today() - days + 1)) / Days::kDay;
    // An expired card gives zero or less and pays nothing; one that still runs pays no more than
    // the days that passed.
    const int64_t paid = std::clamp<int64_t>(left, 0, days);
    if (!paid) continue;
    Mails::Send(me, {.title = card.name + std::string("每日奖励"),
                     .text = "你的" + std::string(card.name) + "正在生效，这是" + std::to_string(paid) + "天的奖励。",
                     .awards = fmt::format("{},0,{}", card.kind, paid * card.num)});
  }
});

// --- What an order brings

bool Deliver(Account& me, Order& order) {
  // False leaves the order untouched: it has items of its own, its offer is unknown, or the offer
  // costs diamonds and not money.
  const Rec<Mall> offer = order.items.empty() ? Shop::Offer(order.mallId) : nullptr;
  if (!offer || offer->costType == MallConst::COST_TYPE_DIAMOND) return false;
  Vip& vip = *me.extra->vip;
  // Must be asked before the next line notes the offer, or the first purchase would never count
  // double.
  const bool isDouble = IsDouble(*offer, vip);
  if (!std::ranges::count(vip.charge, offer->mallId)) vip.charge.push_back(offer->mallId);
  const bool isMonths = offer->costType == MallConst::COST_TYPE_RMB_FOR_MONTH_CARDS;
  // The number of the offer is in months here: 3 add 90 days.
  if (isMonths) Prolong(vip.monthCard, kDaysOfCard * offer->num);
  else if (int64_t* end = EndOf(vip, offer->mallId))
    Prolong(*end, offer->mallId == MallConst::ID_EXTREME_CARD ? kForGood : kDaysOfCard);

  auto charge = New<ChargeInfo>();
  charge->mallId = offer->mallId, charge->hasDouble = isDouble, charge->monthCard = isMonths ? offer->num : 0;
  // Month cards bring diamonds by their price, 30 yuan giving 300. Other offers bring their own
  // number, so 60 become 120 the first time.
  charge->diamond = isMonths ? offer->cost * kDiamondsOfYuan : offer->num * (isDouble ? 2 : 1);
  me.Give(Award::TYPE_DIAMOND, 0, charge->diamond);
  Shop::Charged(me, order, offer->cost);
  me.pushes.PushChargeInfo(charge);
  return true;
}
const Sells charges(&Deliver);

std::tuple<List<Award>, Rec<Vip>> ReceiveVipBonus(Account& me, int32_t level) {
  const Rec<VipConst> row = XmlSysConfig::FindVipByLevel(level);
  Vip& vip = *me.extra->vip;
  if (!row || me.player->vipLevel < level) throw Refused{kVipTooLow, ""};
  if (std::ranges::count(vip.vipBonus, level)) throw Refused{kTakenAlready, ""};
  // Payment comes before the mark, so a payment that throws leaves the bonus open for another try.
  me.Pay(row->costType, row->cost);
  vip.vipBonus.push_back(level);
  return {me.GiveText(row->vipBonusInfo), me.extra->vip};
}

// The four ways to pay of some builds. Nobody asks after these orders, so they deliver by themselves.
template <class Info>
Rec<Info> MakeOrder(Account& me, int32_t, int32_t mallId, const std::string&, const std::string& text) {
  auto info = New<Info>();
  const std::string id = std::to_string(Orders::Make(me, mallId, text, true)->id);
  // Chosen at compile time by the field that the type has; either way it carries the number of the
  // order as text.
  if constexpr (requires { info->prepayId; }) info->prepayId = id;
  else info->biz_content = id;
  return info;
}
Rec<H5OrderInfo> MakeScanOrder(Account& me, int32_t, int32_t mallId, const std::string&, const std::string& text) {
  auto info = New<H5OrderInfo>();
  info->localOrderId = Orders::Make(me, mallId, text, true)->id, info->count = 1;
  // Order 42 gets "42,1" as its attachment, the 1 being the count set above.
  info->orderId = std::to_string(info->localOrderId), info->attach = info->orderId + ",1";
  return info;
}

// New players are invited to a first small charge, from this level on.
const Activity invitation({.id = ActivityControl::TYPE_显示充值引导, .name = "充值引导", .type = 5});

const Feature charge(
    [](Functions& f) {
      f.On(&ReqOrder::QueryOrderMall, [](Account& me) { return std::tuple(Charges(*me.extra->vip), me.extra->vip); });
      f.On(&ReqOrder::QueryMonthCardList, [](Account&) { return Offers(MallConst::COST_TYPE_RMB_FOR_MONTH_CARDS); });
      f.On(&ReqOrder::QueryDonationList, [](Account&) { return Offers(MallConst::COST_TYPE_DONATE); });
      f.On(&ReqOrder::ReceiveVipBonus, &ReceiveVipBonus);
      f.On(&ReqOrder::CreateWeiChatOrder, &MakeOrder<WeiChatOrderInfo>);
      f.On(&ReqOrder::CreateQQOrder, &MakeOrder<QqOrderInfo>);
      f.On(&ReqOrder::CreateAliPayOrder, &MakeOrder<AliPayOrderInfo>);
      f.On(&ReqOrder::CreateMidasOrder, &MakeScanOrder);
    },
    [](Account& me, Prepared) {  // who has a VIP level has charged for it
      if (auto row = XmlSysConfig::FindVipByLevel(me.player->vipLevel)) me.player->sumCharge = row->totalRecharge;
    });
}  // namespace

void Shop::Charged(Account& me, Order& order, int yuan) {
  order.rmb = yuan;
  Player& p = *me.player;
  p.sumCharge += yuan * kDiamondsOfYuan;
  // A large charge may climb several levels: if they need 60 and 300, a first charge of 50 yuan
  // counts 500 and passes both. The loop ends at the first level out of reach or behind the last
  // row.
  while (auto next = XmlSysConfig::FindVipByLevel(p.vipLevel + 1)) {
    if (p.sumCharge < next->totalRecharge) break;
    ++p.vipLevel;
  }
  if (me.extra->vip->firstCharge == 0) me.extra->vip->firstCharge = 1;
  // Comes last, so that the new total and level are both in place when the change is reported.
  me.PlayerChanged();
}
}  // namespace server
