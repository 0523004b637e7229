/*
 * Sells gift packs for money and pays awards for single charges of an exact amount and for days
 * with enough charged. Neither award is counted as charges arrive: Singles and ChargedDays work
 * out their packs from the orders and the kept lists of what was taken. Claims, red points and the
 * lists of what is owed all build on these two. A claim is checked with ToTake and then marked by
 * its handler, which changes what the next calculation shows.
 */
#include "engine/Texts.h"
#include "requests/ReqActivity.h"
#include "server/features/activities/Centre.h"
#include "server/features/shop/Shop.h"
#include "server/game/Orders.h"
#include "server/game/RedPoints.h"

// What comes with charging: packs for money, awards for single charges and for charging on many days.
namespace server {
using namespace Centre;
namespace {
using A = ActivityControl;

List<Award> OwedOfSingles(Account& me);
List<Award> OwedOfDays(Account& me);

// The key dropped here has to stay the same as kBought below, or the counts of bought packs would
// outlast the round.
const Activity direct({.id = A::TYPE_直冲礼包,
                       .name = "直冲礼包",
                       .lasts = 30 * Days::kDay,
                       .type = kCentre,
                       .order = 7,
                       .description = "每种礼包都有限购，慢慢挑就好。"},
                      [](Account& me) { me.kept.Drop("packs.bought"); });
const Activity single(
    {.id = A::TYPE_充值回馈,
     .name = "充值回馈",
     .lasts = 14 * Days::kDay,
     .type = kCentre,
     .order = 11,
     .description = "单笔充值正好等于一档的数额，就能领取那一档的奖励，每档最多三次。"},
    [](Account& me) { me.kept.Drop("charge.single"); }, &OwedOfSingles);
const Activity daily(
    {.id = A::TYPE_充值登陆,
     .name = "天天有礼",
     .lasts = 7 * Days::kDay,
     .type = kCentre,
     .order = 12,
     .description = "活动期间每天充值满60钻石，天天都有好礼。"},
    [](Account& me) { me.kept.Drop("charge.days"); }, &OwedOfDays);

// --- Packs

constexpr const char* kBought = "packs.bought";

List<GiftConfigType> Families() {
  List<GiftConfigType> families;
  for (const Rec<GiftConfigType>& row : Rows<GiftConfigType>()) {
    // Works on a copy, because prices and packs are filled in for each call and must not end up in
    // the table's own row.
    auto family = New<GiftConfigType>(*row);
    for (const Rec<MallRmbConfig>& pack : Rows<MallRmbConfig>()) {
      if (pack->type != MallRmbConfig::TYPE_GIFT || Texts::ToInt(pack->extral) != row->id) continue;
      family->mallRmbConfigs.push_back(pack);
      family->endPrice = std::max(family->endPrice, pack->price);
      // A price of 0 means none yet; a plain minimum would stay at 0. From 0, packs at 30, 6 and
      // 68 give a start of 30, then 6, then 6, and an end of 68.
      family->startPrice = family->startPrice ? std::min(family->startPrice, pack->price) : pack->price;
    }
    families.push_back(family);
  }
  return families;
}

// "2,1,pack"
const Sells packs([](Account& me, Order& order) {
  // The size is checked before the parts are read. False means that the order is not for a known
  // gift pack, and then nothing has been changed.
  const std::vector<int> text = Orders::Text(order);
  if (text.size() != 3 || text[0] != MallRmbConfig::BUY_TYPE_GIFT || text[1] != MallRmbConfig::TYPE_GIFT) return false;
  const Rec<MallRmbConfig> pack =
      Rows<MallRmbConfig>().Find([&](auto& p) { return p->type == MallRmbConfig::TYPE_GIFT && p->id == text[2]; });
  if (!pack) return false;
  // Counts under the same key that QueryGiftByRMB replies with, so the client sees how many of
  // each pack were bought.
  ++Shop::CountOf(me.kept, kBought, pack->id);
  Shop::Charged(me, order, pack->price);
  me.pushes.PushAwardByRMB(me.GiveText(pack->award));
  return true;
});

// --- Single charges: each so often

constexpr int kTimes = 3;

List<int>& SinglesTaken(Account& me) { return me.kept.Get<List<int>>("charge.single"); }
// One pack for each amount, with the number of claims still open as its extra text.
List<AwardPack> Singles(Account& me) {
  const int64_t from = BeganAt(me, A::TYPE_充值回馈);
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_充值回馈)) {
    const auto charged = std::ranges::count_if(
        Orders::Of(me), [&](auto& order) { return order->payTime >= from && DiamondsOf(*order) == row->subType; });
    const auto taken = std::ranges::count(SinglesTaken(me), row->subType);
    // Charges beyond the third do not count: five charges with one claim leave min(5, 3) - 1 = 2
    // open. With two charges and two claims nothing is open, yet the pack shows as not reached
    // rather than taken, because a third charge would open it again.
    const auto open = std::min<int64_t>(charged, kTimes) - taken;
    const int status = open > 0 ? Award::CAN_GET : taken >= kTimes ? Award::ALEADY_GET : Award::CANNOT_GET;
    packs.push_back(MakePack(row->subType, row->lootInfo, status, std::to_string(open)));
  }
  return packs;
}

// One pack can be taken as often as he charged.
List<Award> OwedOfSingles(Account& me) {
  // Reads the open claims back from the extra text, so a pack with "2" adds its awards twice.
  List<Award> owed;
  for (const Rec<AwardPack>& pack : Singles(me))
    for (int open = Texts::ToInt(pack->extra); open > 0; --open) owed.Add(pack->awards);
  return owed;
}

// --- Days on which he charged

List<int>& DaysTaken(Account& me) { return me.kept.Get<List<int>>("charge.days"); }
List<AwardPack> ChargedDays(Account& me) {
  // The number of the calendar day on which the activity began, so subType 1 is that day and
  // subType 3 is two days later. Whole days are summed, which means that a charge made earlier on
  // the first day counts too.
  const int64_t first = (BeganAt(me, A::TYPE_充值登陆) - Days::At(0)) / Days::kDay;
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_充值登陆)) {
    const int64_t day = first + row->subType - 1;
    const int charged = Charged(me, Days::At(day), Days::At(day + 1)), needed = Texts::ToInt(row->numInfo);
    packs.push_back(MakePack(row->subType, row->lootInfo,
                             StatusOf(charged >= needed, DaysTaken(me).Contains(row->subType)),
                             std::to_string(charged) + "/" + row->numInfo));
  }
  return packs;
}

List<Award> OwedOfDays(Account& me) { return AllToTake(ChargedDays(me)); }

const Feature feature([](Functions& f) {
  f.On(&ReqActivity::QueryGiftByRMB,
       [](Account& me) { return std::tuple(Families(), me.kept.Get<List<GameITN>>(kBought)); });
  f.On(&ReqActivity::GetChargeFeedback, &Singles);
  f.On(&ReqActivity::ReceiveChargeFeedback, [](Account& me, int sum) {
    // A refusal leaves here before anything is marked. The sum is added to the list once for each
    // claim, and before the reply is built, so the packs sent back already show one claim less.
    const List<Award> awards = ToTake(Singles(me), sum, kNothingToTake, kTaken);
    SinglesTaken(me).push_back(sum);
    return std::tuple(me.Give(awards), Singles(me));
  });
  f.On(&ReqActivity::GetChargeLogin, &ChargedDays);
  f.On(&ReqActivity::ReceiveChargeLogin, [](Account& me, int day) {
    // The day is the row's number within the activity, not a date.
    const List<Award> awards = ToTake(ChargedDays(me), day, kNothingToTake, kTaken);
    DaysTaken(me).push_back(day);
    return me.Give(awards);
  });
});

// Each result goes both to the red points and to the player's activity state, so the two cannot
// disagree.
const RedPoints points([](Account& me, RedPointInfo& shows) {
  shows.hasChargeFeedback = Info(me).canReceiveChargeFeedback = AnyToTake(Singles(me));
  shows.hasChargeLogin = Info(me).canReceiveChargeLogin = AnyToTake(ChargedDays(me));
});
}  // namespace
}  // namespace server
