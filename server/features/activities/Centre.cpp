/*
 * Answers the requests of the activity centre and registers activities with what resets them and
 * what they still owe. The player's state lies behind Info(me): Renew derives part of it from
 * tables, orders and the VIP record, while the sum spent and the lists of taken thresholds are
 * changed in place and cannot be derived again. Claims by threshold go through Receive, which
 * checks and marks before it pays. A listener for deeds keeps the sums current and pushes them to
 * the client.
 */
#include "server/features/activities/Centre.h"

#include "engine/Texts.h"
#include "requests/ReqActivity.h"
#include "server/features/activities/Ads.h"
#include "server/game/Orders.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"

// Funds, totals of what was charged and spent, exchanges, the VIP's day, the character of the month.
namespace server {
using namespace Centre;
namespace {
using A = ActivityControl;
using C = AwardConfig;
constexpr int kFundPrice = 1000;
constexpr int kHasFund = 7015, kNoFund = 7016, kNoRule = 50001, kNoVip = 10013;

// What is reached of the sums at which a type of award comes, and not taken.
List<Award> Owed(int type, int reached, const List<int>& taken) {
  // With 500 reached, thresholds at 100, 300 and 1000, and 100 already taken, only the awards of
  // 300 come back.
  return AllToTake(MakePacks(type, [&](int sum) { return StatusOf(reached >= sum, taken.Contains(sum)); }));
}
// Charged leaves out its upper bound, so the 1 is added to include an order paid at this very
// moment.
int ChargedInRound(Account& me) { return Charged(me, BeganAt(me, A::TYPE_充值有礼), World::Now() + 1); }

const Activity fund({.id = A::TYPE_开服基金, .name = "开服基金", .type = kCentre, .order = 1});
// The first function starts a round afresh, the second lists what is reached but unclaimed. The
// sum itself is worked out again from the orders, so the emptied list of levels is what opens the
// thresholds again.
const Activity charging(
    {.id = A::TYPE_充值有礼, .name = "充值有礼", .lasts = 30 * Days::kDay, .type = kCentre, .order = 2},
    [](Account& me) { Info(me).totalCharge = 0, Info(me).receiveChargeLevels.clear(); },
    [](Account& me) { return Owed(C::TYPE_累计充值, ChargedInRound(me), Info(me).receiveChargeLevels); });
// Unlike the sum charged, totalCost is a running count with no orders behind it, so it has to be
// set to 0 here for a new round.
const Activity spending(
    {.id = A::TYPE_消费返利, .name = "消费返利", .lasts = 30 * Days::kDay, .type = kCentre, .order = 3},
    [](Account& me) { Info(me).totalCost = 0, Info(me).receiveCostLevels.clear(); },
    [](Account& me) { return Owed(C::TYPE_累计消费, Info(me).totalCost, Info(me).receiveCostLevels); });
const Activity vip({.id = A::TYPE_VIP福利, .name = "VIP福利", .lasts = 30 * Days::kDay, .type = kCentre, .order = 4});
const Activity exchange(
    {.id = A::TYPE_节日活动,
     .name = "节日活动",
     .lasts = 14 * Days::kDay,
     .type = kCentre,
     .order = 5,
     .description = "花车巡游开始啦！活动期间，副本会掉落星星糖、月亮饼和彩虹布丁，拿来换好东西吧。"},
    [](Account& me) { Info(me).receiveExchange.clear(); });
const Activity cards(
    {.id = A::TYPE_充值福利, .name = "充值福利", .lasts = 30 * Days::kDay, .type = kCentre, .order = 8});
const Activity featured(
    {.id = A::TYPE_橙色角色, .name = "本期角色", .lasts = 30 * Days::kDay, .type = kCentre, .order = 9},
    [](Account& me) { Info(me).roleId = 0; });
const Activity drops(
    {.id = A::TYPE_掉落翻倍, .name = "掉落翻倍", .lasts = 7 * Days::kDay, .type = kCentre, .order = 10});

constexpr int kShown[] = {C::TYPE_WORLD_LOOT, C::TYPE_个人基金, C::TYPE_全服基金, C::TYPE_累计充值,
                          C::TYPE_累计消费,   C::TYPE_本期橙色, C::TYPE_充值回馈, C::TYPE_全民兑换规则,
                          C::TYPE_充值登陆,   C::TYPE_节日活动, A::TYPE_掉落翻倍};

// Others buy the fund too: some had it before him, and each day brings two more.
int BuyersOfFund(Account& me) {
  constexpr int64_t kBefore = 42, kEachDay = 2, kMost = 250;
  // Only whole days count: after 10 days it is 42 + 20 = 62, and from day 104 on it stays at 250.
  // Real buyers are added after the cap, so each of them still raises the number.
  const int64_t days = (World::Now() - BeganAt(me, A::TYPE_开服基金)) / Days::kDay;
  return static_cast<int>(std::min(kBefore + kEachDay * days, kMost)) + me.world.kept.Get<int>("fund.buyers");
}

// What follows from other things he has.
void Renew(Account& me) {
  // The list is emptied before it is filled, or each call would double its rows. totalCost is left
  // alone because nothing here could restore it.
  FullActivityInfo& info = Info(me);
  info.list.clear();
  for (const Rec<AwardConfig>& row : Rows<AwardConfig>())
    if (std::ranges::count(kShown, row->type)) info.list.push_back(row);
  info.vipInfo = me.extra->vip;
  info.serverBaughtFundCount = BuyersOfFund(me);
  info.totalCharge = ChargedInRound(me);
}

// --- Exchanges: "rule,times;rule,times"

int Used(const std::string& used, int rule) {
  for (const std::vector<int>& entry : Texts::IntRows(used))
    if (entry.size() >= 2 && entry[0] == rule) return entry[1];
  return 0;
}
// Rewrites the text with the rule's entry moved to the end and raised by one: "3,1;5,2" with rule
// 3 becomes "5,2;3,2". The old count is read from the text before the assignment replaces it, and
// a rule that is not listed counts from 0.
void Use(std::string& used, int rule) {
  std::string all;
  for (const std::vector<int>& entry : Texts::IntRows(used))
    if (entry[0] != rule) all += std::to_string(entry[0]) + "," + std::to_string(entry[1]) + ";";
  used = all + std::to_string(rule) + "," + std::to_string(Used(used, rule) + 1);
}

// The id is the subType of a rule's row. The limit of times comes from numInfo, the price from
// lootInfo and what is given from randomLootInfo.
std::tuple<Rec<PlayerActivity>, List<Award>> Exchange(Account& me, int id) {
  const Rec<AwardConfig> rule = AwardRow(C::TYPE_全民兑换规则, id);
  if (!rule || !Activity::Runs(me, A::TYPE_节日活动)) throw Refused{kNoRule, ""};
  std::string& used = Info(me).receiveExchange;
  if (Used(used, id) >= Texts::ToInt(rule->numInfo)) throw Refused{7003, ""};
  const List<Award> costs = ReadAwards(rule->lootInfo);
  // All costs are asked for before the first is taken, so that a refusal at a later one does not
  // leave the player without the earlier ones.
  for (const Rec<Award>& cost : costs) me.Need(cost->type, cost->itemId, cost->num);
  for (const Rec<Award>& cost : costs) me.Take(cost->type, cost->itemId, cost->num);
  Use(used, id);
  return {Mine(me), me.GiveText(rule->randomLootInfo)};
}

// --- The VIP's day

std::tuple<Rec<Vip>, List<Award>> DailyVip(Account& me, int64_t record) {
  // A record of 0 means that no advertisement was watched; any other is used up and doubles the
  // bonus.
  Vip& state = *me.extra->vip;
  const int level = me.player->vipLevel;
  const Rec<VipConst> row = XmlSysConfig::FindVipByLevel(level);
  if (level == 0 || !row) throw Refused{kNoVip, ""};
  // Both must hold for a refusal: taken since today began, and at the present level. Whoever rises
  // a level during the day can therefore take the bonus of the new one as well.
  if (state.receiveDailyVipTime >= Days::At(Days::Today()) && state.receiveDailyVipLevel == level)
    throw Refused{kTaken, ""};
  // Comes after the refusals above, so that a call which is turned down does not cost the player
  // his record.
  if (record) Ads::Use(me, record);
  state.receiveDailyVipTime = World::Now(), state.receiveDailyVipLevel = static_cast<uint8_t>(level);
  List<Award> awards = ReadAwards(row->vipDailyBonusInfo);
  if (record)
    for (const Rec<Award>& award : awards) award->num *= 2;
  return {me.extra->vip, me.Give(awards)};
}

// Payment comes before the flag, so a refusal while taking the diamonds leaves no fund behind.
// Renew runs last because the count of buyers in the reply has to include this one.
void BuyFund(Account& me) {
  if (Info(me).baughtFund) throw Refused{kHasFund, ""};
  me.Take(Award::TYPE_DIAMOND, 0, kFundPrice);
  Info(me).baughtFund = true, Info(me).pf = New<PlayerFund>();
  ++me.world.kept.Get<int>("fund.buyers");
  Renew(me);
}
// Every access to the lists of a fund goes through here, since pf is only filled once the fund was
// bought.
PlayerFund& Fund(Account& me) {
  if (!Info(me).baughtFund) throw Refused{kNoFund, ""};
  return *Info(me).pf;
}

const Feature centre(
    [](Functions& f) {
      f.On(&ReqActivity::QueryFullActivity, [](Account& me) {
        Renew(me);
        return me.extra->fullActivityInfo;
      });
      f.On(&ReqActivity::BuyFund, [](Account& me) {
        BuyFund(me);
        return me.extra->fullActivityInfo;
      });
      f.On(&ReqActivity::ReceiveSelfFund, [](Account& me, int level) {
        List<int>& taken = Fund(me).receiveSelfLevels;
        List<Award> awards = Receive(me, C::TYPE_个人基金, level, me.player->level, taken);
        return std::tuple(Info(me).pf, awards);
      });
      f.On(&ReqActivity::ReceiveServerFund, [](Account& me, int buyers) {
        List<int>& taken = Fund(me).receiveServerLevels;
        // Compares with the count that the last Renew stored, which is the one the player was
        // shown.
        List<Award> awards = Receive(me, C::TYPE_全服基金, buyers, Info(me).serverBaughtFundCount, taken);
        return std::tuple(Info(me).pf, awards);
      });
      f.On(&ReqActivity::ReceiveTotalChargeBounus, [](Account& me, int sum) {
        // The sum is worked out again first, so that an order paid since the last query already
        // counts for this claim.
        Renew(me);
        List<Award> awards = Receive(me, C::TYPE_累计充值, sum, Info(me).totalCharge, Info(me).receiveChargeLevels);
        return std::tuple(Mine(me), awards);
      });
      f.On(&ReqActivity::ReceiveTotalCostBounus, [](Account& me, int sum) {
        List<Award> awards = Receive(me, C::TYPE_累计消费, sum, Info(me).totalCost, Info(me).receiveCostLevels);
        return std::tuple(Mine(me), awards);
      });
      f.On(&ReqActivity::ReceiveExchange, &Exchange);
      f.On(&ReqActivity::ReceiveDailyVip, &DailyVip);
      f.On(&ReqActivity::UpdateSubType, [](Account& me) {
        Info(me).roleId = AwardRows(C::TYPE_本期橙色)[0]->subType;
        return Mine(me);
      });
    },
    [](Account& me, Prepared as) {
      // Starts without a fund record; BuyFund makes one.
      Info(me).pf = nullptr;
      Renew(me);
      // Each row overwrites the one before, so with several rows the last one stays.
      for (const Rec<AwardConfig>& row : AwardRows(C::TYPE_WORLD_LOOT))
        me.extra->gameWorldConfig->worldLootAward = ReadAwards(row->lootInfo);
    },
    -70);  // activities begin on it

// Diamonds that he spends, and money that he pays.
const Hears sums([](Account& me, Deed deed, int64_t times, int) {
  if (deed == Deed::SpentDiamonds && Activity::Runs(me, A::TYPE_消费返利))
    Info(me).totalCost += static_cast<int>(times);
  else if (deed == Deed::Charged) Renew(me);
  else return;
  me.pushes.PushPlayerActivity(Mine(me));
});
}  // namespace

Rec<PlayerActivity> Centre::Mine(Account& me) {
  const FullActivityInfo& info = Info(me);
  auto mine = New<PlayerActivity>();
  mine->totalCharge = info.totalCharge, mine->totalCost = info.totalCost, mine->roleId = info.roleId;
  mine->receiveExchange = info.receiveExchange, mine->receiveFestivalAward = info.receiveFestivalAward;
  mine->receiveChargeLevels = info.receiveChargeLevels, mine->receiveCostLevels = info.receiveCostLevels;
  return mine;
}

// An activity that the player does not have counts as beginning now, so periods measured from it
// have no length yet.
int64_t Centre::BeganAt(const Account& me, int activity) {
  const Rec<ActivityControl> row = me.extra->activityList.Find([&](auto& a) { return a->id == activity; });
  return row ? row->startTime : World::Now();
}

// Tries the order's own price, then the packs sold for money, then the mall's offers. A pack
// priced 30 thus counts as 300 when the order tells no price; an order found nowhere counts as 0.
int Centre::DiamondsOf(const Order& order) {
  constexpr int kOfYuan = 10;
  if (order.rmb) return order.rmb * kOfYuan;  // older ones don't tell their price
  if (auto pack = Rows<MallRmbConfig>().Find([&](auto& p) { return p->mallId == order.mallId; }))
    return pack->price * kOfYuan;
  const Rec<Mall> offer = Rows<Mall>().Find([&](auto& m) { return m->mallId == order.mallId; });
  return offer ? offer->cost * kOfYuan : 0;
}
// The start is included and the end is not, so spans that follow each other, such as days, never
// count an order twice. The cast is there because Orders::Of wants an account that can be changed.
int Centre::Charged(const Account& me, int64_t from, int64_t to) {
  int sum = 0;
  for (const Rec<Order>& order : Orders::Of(const_cast<Account&>(me)))
    if (order->payTime >= from && order->payTime < to) sum += DiamondsOf(*order);
  return sum;
}

// The threshold comes from the client and must match a row exactly; a sum between two thresholds
// is refused. The caller passes the list that belongs to the type, and it is marked here, so
// callers must not add to it again.
List<Award> Centre::Receive(Account& me, int type, int threshold, int reached, List<int>& taken) {
  const Rec<AwardConfig> row = AwardRow(type, threshold);
  if (!row || reached < threshold) throw Refused{kNotThatLevel, ""};
  if (taken.Contains(threshold)) throw Refused{kTaken, ""};
  taken.push_back(threshold);
  return me.GiveText(row->lootInfo);
}
}  // namespace server
