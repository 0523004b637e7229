/*
 * Sells the goods of the table Mall, and the gold and energy that are bought by the day. An
 * offer's id decides where it belongs: daily, special, ordinary, or sold by another shop. A
 * purchase is checked first, then its things are worked out, then it is paid, counted and handed
 * over; this order lets a refusal cost nothing. Paying for a friend takes the same steps, split
 * between a request by mail and the answer to it. The counts of purchases and the special offers
 * drawn for a player are kept by name, and a new day drops the player's own.
 */
#include "config/ItemIds.h"
#include "engine/draw/TextLayout.h"
#include "engine/Random.h"
#include "engine/Texts.h"
#include "requests/ReqMall.h"
#include "server/features/characters/Garments.h"
#include "server/features/shop/Shop.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"

// The mall, and the gold and energy of the day.
namespace server {
namespace {
constexpr int kUnknown = 7001, kOver = 7002, kLimit = 7003, kNoGold = 7004, kNoEnergy = 7005, kSoldOut = 7006,
              kNotYet = 7007, kVipTooLow = 10013;
// The daily offers are numbered on from these two: NextOf adds the purchases already made today.
constexpr int kFirstGold = 101, kFirstEnergy = 201, kFirstSpecial = 80000, kLastSpecial = 83999;
constexpr int kSpecialOffers = 8, kRefreshPrice = 50;  // also on the client's button
constexpr const char *kMine = "mall.bought", *kAll = "mall.sold", *kSpecial = "mall.special";

bool IsSpecial(const Mall& offer) { return offer.mallId >= kFirstSpecial && offer.mallId <= kLastSpecial; }
// Such offers can't be bought here or asked of a friend. They are only handed to the client, by
// HandOutOffers.
bool IsForMoney(const Mall& offer) {
  return offer.costType == MallConst::COST_TYPE_RMB || offer.costType >= MallConst::COST_TYPE_RMB_FOR_MONTH_CARDS;
}
bool IsElsewhere(const Mall& offer) { return offer.mallId > kLastSpecial; }  // the arenas' and the tower's own shops
bool IsDaily(const Mall& offer) { return offer.mallId >= kFirstGold && offer.mallId < 300; }
// An offer limited for the whole server has one count in the world, shared by all players; for
// others each player has his own. What comes back is a reference, so CountPurchase can add to it
// directly.
int32_t& Bought(Account& me, const Mall& offer) {
  const bool isStock = offer.limitType == MallConst::LIMIT_SERVER;
  return Shop::CountOf(isStock ? me.world.kept : me.kept, isStock ? kAll : kMine, offer.mallId);
}

// --- The list

List<int>& SpecialOffers(Account& me) {
  // Drawn once and then kept, so that the player sees the same offers until a refresh or a new day
  // drops the list.
  List<int>& mine = me.kept.Get<List<int>>(kSpecial);
  if (!mine.empty()) return mine;
  List<int> fresh, bought;  // what he has bought today comes again only when there is nothing else
  for (auto& offer : Rows<Mall>())
    if (IsSpecial(*offer)) (Bought(me, *offer) < offer->limitNum ? fresh : bought).push_back(offer->mallId);
  // With 5 fresh offers and 10 bought ones, all 5 fresh ones are taken and 3 of the bought fill up
  // the 8.
  for (List<int>* from : {&fresh, &bought})
    while (mine.size() < kSpecialOffers && !from->empty()) {
      // The upper end is exclusive. The id leaves its list once drawn, so no offer is shown twice.
      const int at = Random::Int(0, from->size());
      mine.push_back((*from)[at]);
      from->erase(from->begin() + at);
    }
  return mine;
}

// Others are there, and not all of them were bought today.
bool CanRenew(Account& me) {
  // Looks for one offer that is both off the list and not used up. The new draw itself is made
  // from all special offers and may repeat some that were on show.
  return !!Rows<Mall>().Find([&](auto& offer) {
    return IsSpecial(*offer) && !SpecialOffers(me).Contains(offer->mallId) && Bought(me, *offer) < offer->limitNum;
  });
}

// The number bought differs from player to player while the rows of the table are shared, so it is
// written into copies.
List<Mall> Goods(Account& me) {
  List<Mall> goods;
  for (auto& offer : Rows<Mall>())
    if (!IsForMoney(*offer) && !IsDaily(*offer) && !IsSpecial(*offer) && !IsElsewhere(*offer))
      goods.push_back(Shop::Copy(*offer, Bought(me, *offer)));
  for (int id : SpecialOffers(me))
    if (auto offer = Shop::Offer(id)) goods.push_back(Shop::Copy(*offer, Bought(me, *offer)));
  return goods;
}

// --- Buying

void CheckOffer(Account& me, const Mall& offer, int num) {
  // Takes nothing and counts nothing, so it can be asked more than once for the same purchase. For
  // a friend's payment it must be given the one who asked, since his list, VIP level, garments and
  // limits decide.
  const int64_t now = World::Now();
  if (IsSpecial(offer) && !std::ranges::count(SpecialOffers(me), offer.mallId)) throw Refused{kUnknown, ""};
  if (me.player->vipLevel < offer.limitVIP) throw Refused{kVipTooLow, ""};
  if (offer.hasLimitTime && now < offer.limitStartTime) throw Refused{kNotYet, ""};
  if (offer.hasLimitTime && now > offer.limitEndTime) throw Refused{kOver, ""};
  // With a limit of 3 and 2 bought, one more gives 3 and passes, two more give 4 and are refused.
  // The sum is 64 bits wide, as num comes from the client and may be close to the largest int.
  const int64_t after = int64_t{Bought(me, offer)} + num;
  if (Garments::Has(me, offer.goodsId)) throw Refused{Garments::kOwned, ""};
  if (offer.limitType == MallConst::LIMIT_PLAYER && after > offer.limitNum) throw Refused{kLimit, ""};
  if (offer.limitType == MallConst::LIMIT_SERVER && after > offer.limitNum) throw Refused{kSoldOut, ""};
}

// An offer without a limit is never counted, so the client sees 0 bought for it.
void CountPurchase(Account& me, const Mall& offer, int num) {
  if (offer.limitType != MallConst::LIMIT_NIL) Bought(me, offer) += num;
}

// What it brings. Nobody pays before this is known.
List<Award> ThingsOf(const Mall& offer, int num) {
  // An offer of 10 pieces bought 3 times gives 30; a number of 0 in the table counts as 1.
  if (offer.buyType != MallConst::BUY_TYPE_GIFT)
    return {MakeAward(Award::TYPE_ITEM, offer.goodsId, int64_t{std::max(1, offer.num)} * num)};
  List<Award> things = ReadAwards(offer.tinyAwardConfig ? offer.tinyAwardConfig->awardInfo : "");
  // A gift without readable contents is refused here, while the player still has his money.
  if (things.empty()) throw Refused{kUnknown, ""};
  for (auto& thing : things) thing->num *= num;
  return things;
}

List<Award> Buy(Account& me, int mallId, int num) {
  const Rec<Mall> offer = Shop::Offer(mallId);
  // A num below 1 has to stop here: it would turn the price and the number of things to zero or
  // below.
  if (!offer || num < 1 || IsForMoney(*offer) || IsDaily(*offer) || IsElsewhere(*offer)) throw Refused{kUnknown, ""};
  CheckOffer(me, *offer, num);
  const List<Award> things = ThingsOf(*offer, num);
  me.Pay(offer->costType, int64_t{offer->cost} * num);
  CountPurchase(me, *offer, num);
  me.Did(Deed::Bought, num, mallId);
  // ThingsOf names a single thing plainly as an item. GiveThing is asked instead of Give because
  // it sorts out garments and furniture; only the number is used from the list.
  return offer->buyType == MallConst::BUY_TYPE_GIFT ? me.Give(things)
                                                    : Shop::GiveThing(me, offer->goodsId, things[0]->num);
}

// --- Gold and energy: each purchase of a day has an offer of its own

Rec<Mall> NextOf(int first, int bought) {
  // After 2 purchases of gold today the next offer is 101 + 2 = 103. When the table has no further
  // row, the purchase is refused before it is paid.
  const Rec<Mall> next = Shop::Offer(first + bought);
  if (!next) throw Refused{kUnknown, ""};
  return next;
}
// In 70 of 100 cases 10, the plain amount. Otherwise 20 to 50 for a free purchase and 50 to 100
// for a paid one, both ends included.
int Crit(bool free) {  // in tenths
  if (Random::Int(0, 100) >= 30) return 10;
  return free ? Random::Int(20, 51) : Random::Int(50, 101);
}

std::tuple<Rec<DailyInfo>, int32_t, int32_t> BuyGold(Account& me, int32_t times) {
  const Rec<DailyInfo>& today = me.extra->dailyInfo;
  // The client says which purchase of the day it means. After 2 purchases only 3 is accepted; a
  // repeated or late request gets the present state back and pays nothing.
  if (times != today->buyGoldTimes + 1) return {today, 0, 0};
  if (today->buyGoldTimes >= XmlSysConfig::FindVipByLevel(me.player->vipLevel)->buyGold) throw Refused{kNoGold, ""};
  const Rec<Mall> offer = NextOf(kFirstGold, today->buyGoldTimes);
  me.Pay(offer->costType, offer->cost);
  // An offer of 1000 gold with a crit of 25 gives 1000 * 25 / 10 = 2500. The price alone decides
  // whether the purchase counts as free.
  const int crit = Crit(offer->cost == 0), gold = offer->num * crit / 10;
  ++today->buyGoldTimes;
  me.DailyChanged();
  me.Give(Award::TYPE_GOLD, 0, gold);
  me.Did(Deed::BoughtGold);
  return {today, crit, gold};
}
std::tuple<Rec<DailyInfo>, bool> BuyEnergy(Account& me, int32_t times) {
  const Rec<DailyInfo>& today = me.extra->dailyInfo;
  // As with gold, only the number of the next purchase goes through, so the same request sent
  // twice is paid once.
  if (times != today->buyEnergyTimes + 1) return {today, false};
  if (today->buyEnergyTimes >= XmlSysConfig::FindVipByLevel(me.player->vipLevel)->buyEnergy)
    throw Refused{kNoEnergy, ""};
  const Rec<Mall> offer = NextOf(kFirstEnergy, today->buyEnergyTimes);
  me.Pay(offer->costType, offer->cost);
  ++today->buyEnergyTimes;
  me.DailyChanged();
  me.Give(Award::TYPE_PLAYER_ENERGY, 0, offer->num);
  me.Did(Deed::BoughtEnergy);
  return {today, true};
}

// --- A friend pays: what he is asked for comes to him as a mail, and the thing to who asked

constexpr int kNoRequest = 7008, kNotMyself = 7010, kMostAsked = 9999, kMostWaiting = 10;
constexpr int64_t kAnswerAfter = 6000;  // milliseconds, of the server's own players
constexpr const char* kAsked = "mall.asked";

List<Mail> Requests(Account& payer, const Account& from) {
  List<Mail> waiting = Mails::Of(payer);
  // The comma belongs to what is compared: without it the requests of player 12 would include
  // those of player 123.
  const std::string his = std::to_string(from.id) + ",";
  waiting.RemoveIf([&](auto& m) { return m->mailType != Mail::TYPE_REQUEST_PAY || !m->extraInfo.starts_with(his); });
  return waiting;
}

bool RequestPay(Account& me, int64_t friendId, int32_t mallId, int32_t num) {
  const Rec<Mall> offer = Shop::Offer(mallId);
  Account* payer = me.world.Find(friendId);
  if (!offer || !payer || num < 1 || IsForMoney(*offer) || IsDaily(*offer) || IsElsewhere(*offer))
    throw Refused{kUnknown, ""};
  if (num > kMostAsked) throw Refused{kLimit, ""};
  if (payer == &me) throw Refused{kNotMyself, ""};
  if (Requests(*payer, me).size() >= kMostWaiting) throw Refused{kLimit, ""};  // his mails are not there for them alone
  // The limits are those of the asker. Nothing is counted or reserved yet, so HelpPay has to check
  // again.
  CheckOffer(me, *offer, num);
  // The mail shows two entries, the thing and its price. What HelpPay goes by is the extra text of
  // asker, offer and number: player 5 asking for 2 of offer 1009 gives "5,1009,2".
  Mails::Send(*payer, {.title = "代付请求",
                       .text = fmt::format("{}想请你代付{}。", WithoutMarkup(me.player->name), offer->name),
                       .awards = fmt::format("0,{},{};{},0,{}", offer->goodsId, int64_t{std::max(1, offer->num)} * num,
                                             offer->costType, int64_t{offer->cost} * num),
                       .type = Mail::TYPE_REQUEST_PAY,
                       .sender = me.player->name,
                       .extra = fmt::format("{},{},{}", me.id, mallId, num)});
  // A player of the server's own has nobody to open the mail; friendsPay answers it for him.
  if (Others::Is(friendId)) Later::Will(me, kAsked, friendId, kAnswerAfter);
  return true;
}

List<Award> HelpPay(Account& me, int64_t mailId, bool approve) {
  List<Mail>& mails = Mails::Of(me);
  const Rec<Mail> request = mails.Find([mailId](auto& mail) { return mail->id == mailId; });
  if (!request || request->mailType != Mail::TYPE_REQUEST_PAY) throw Refused{kNoRequest, ""};
  // The parts are those RequestPay wrote: asker, offer, number. The type of the mail was checked
  // before, as other mails may carry something else here.
  const auto what = Texts::Split(request->extraInfo, ",");
  Account* friend_ = me.world.Find(Texts::ParseOr<int64_t>(what.at(0), 0));
  const Rec<Mall> offer = Shop::Offer(Texts::ToInt(what.at(1)));
  const int num = Texts::ToInt(what.at(2));
  if (!friend_ || !offer) throw Refused{kNoRequest, ""};
  std::string things;  // as a mail carries them
  // The one who pays is me, but the purchase counts for the friend. The steps that can refuse come
  // before the count and before the request is removed, so after a refusal the mail is still there
  // and can be answered again.
  if (approve) {
    CheckOffer(*friend_, *offer, num);  // it may have run out since he asked
    // Each thing becomes an entry closed by a semicolon: type 1, item 20 and 5 pieces give
    // "1,20,5;". After a refusal the text stays empty and the mail carries nothing.
    for (auto& thing : ThingsOf(*offer, num))
      things += fmt::format("{},{},{};", thing->type, thing->itemId, thing->num);
    me.Pay(offer->costType, int64_t{offer->cost} * num);
    CountPurchase(*friend_, *offer, num);
  }
  mails.Remove(request);
  Mails::Send(*friend_, {.title = approve ? "代付成功" : "代付被拒绝",
                         .text = WithoutMarkup(me.player->name) + (approve ? "为你付了款。" : "这次没能帮上忙。"),
                         .awards = things,
                         .type = approve ? Mail::TYPE_REQUEST_PAY_APPROVE : Mail::TYPE_REQUEST_PAY_REFUSE,
                         .sender = me.player->name});
  return ReadAwards(things);
}

// What the client keeps from the login on: the prices of the day, what money buys, and what other screens sell.
void HandOutOffers(Account& me) {
  constexpr int kOnOtherScreens[] = {ItemBase::LOCK_ITEM_ID, ItemIds::kLoudspeaker, ItemIds::kFertiliser};
  // Filled anew on every new day as well, so without this the offers would pile up.
  me.extra->mallInfo.clear();
  for (auto& offer : Rows<Mall>()) {
    const bool isOrdinary = !IsSpecial(*offer) && !IsElsewhere(*offer);
    // Daily offers and those for money go in whatever their other properties are. The list of
    // goods for other screens applies to ordinary offers only.
    if (IsDaily(*offer) || IsForMoney(*offer) || (isOrdinary && std::ranges::count(kOnOtherScreens, offer->goodsId)))
      me.extra->mallInfo.push_back(offer);
  }
}

const NewDay day([](Account& me, int) {
  // With the counts gone the limits per player start again, and the next look at the mall draws
  // new special offers. The counts of the whole server stay.
  me.kept.Drop(kMine), me.kept.Drop(kSpecial);
  HandOutOffers(me);
});

// The server's own players pay as long as they have diamonds.
const EverySecond friendsPay([](Account& me) {
  Account* payer = me.world.Find(Later::Who(me, kAsked));
  if (!payer) return;
  const List<Mail> requests = Requests(*payer, me);
  if (requests.empty()) return;
  // HelpPay leaves the mail in place when it throws, so the same id can be used to decline. Either
  // way the asker gets a reply and the request is gone.
  try {
    HelpPay(*payer, requests[0]->id, true);
  } catch (const Refused&) { HelpPay(*payer, requests[0]->id, false); }
  me.world.Changed(*payer);
});

const Feature mall(
    [](Functions& f) {
      f.On(&ReqMall::QueryMallGoods, &Goods);
      f.On(&ReqMall::BuyMallGood, &Buy);
      f.On(&ReqMall::RefreshMallGoodsWithDiamond, [](Account& me) {
        // Asked before the payment, so that nobody pays for a list that can show him nothing new.
        if (!CanRenew(me)) throw Refused{kSoldOut, ""};
        me.Pay(MallConst::COST_TYPE_DIAMOND, kRefreshPrice);
        me.kept.Drop(kSpecial);
        return Goods(me);
      });
      f.On(&ReqMall::BuyGold, &BuyGold);
      f.On(&ReqMall::BuyEnergy, &BuyEnergy);
      f.On(&ReqMall::RequestPay, &RequestPay);
      f.On(&ReqMall::HelpPay, &HelpPay);
    },
    [](Account& me, Prepared as) {
      constexpr int64_t kAsks = Others::kFirst + 8;
      constexpr int kWanted = 1009;
      HandOutOffers(me);
      // Here the other player is the one who asks, so a prepared account finds a request among its
      // mails.
      if (as != Prepared::New) RequestPay(*me.world.Find(kAsks), me.id, kWanted, 1);
    });
}  // namespace
}  // namespace server
