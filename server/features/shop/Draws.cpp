/*
 * Draw checks the request, lets Pay take a free turn, tickets or diamonds, and then picks a prize
 * by weight for each draw. Free turns of the ordinary pool are counted in the daily record; the
 * senior pool keeps its waiting time and its count of draws in the lasting one. Shop::Odds reads
 * the same rows and weights as the draw, so a changed table changes both.
 */
#include "engine/Random.h"
#include "requests/ReqMagicShop.h"
#include "server/features/shop/Shop.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Luck.h"
#include "server/game/Tables.h"

// The contract. Both pools draw from one table of prizes with their weights; the odds that players read come from it too.
namespace server {
namespace {
enum { kOrdinary = 1, kSenior = 2 };
// Indexed by the number of the pool; the first entry only fills place 0.
constexpr int kTickets[] = {0, 17, 18};
constexpr int kNotYet = 130001, kNoneLeft = 130002, kNotYetSenior = 130003, kBadRequest = 99001;
constexpr int64_t kOrdinaryWait = 10 * Days::kMinute, kSeniorWait = 2 * Days::kDay;
constexpr int kToCharacter = 10;  // so many senior draws bring one at the latest

using Prizes = List<MagicShopConfigNew>;
Prizes PrizesOf(int pool, bool charactersOnly = false) {
  Prizes prizes;
  for (auto& row : Rows<MagicShopConfigNew>())
    if (row->shopId == pool && (!charactersOnly || row->type == Award::TYPE_ROLE)) prizes.push_back(row);
  return prizes;
}
int WeightOf(const Prizes& prizes) {
  int sum = 0;
  for (auto& prize : prizes) sum += prize->weight;
  return sum;
}
Rec<MagicShopConfigNew> Pick(const Prizes& prizes) {
  // Takes weights off a random number until it falls below zero. With weights 5, 3 and 2 a 6
  // becomes 1 and then -2, so the second prize is drawn. The list must not be empty, since the
  // last line reads its end.
  int at = Random::Int(0, WeightOf(prizes));
  for (auto& prize : prizes)
    if ((at -= prize->weight) < 0) return prize;
  return prizes.back();
}

Rec<PickPool> Pool(int id, const char* name, int one, int ten) {
  auto pool = New<PickPool>();
  pool->id = id, pool->poolName = name, pool->poolType = Award::TYPE_DIAMOND, pool->ticket = kTickets[id];
  pool->priceOne = one, pool->priceTen = ten;
  return pool;
}
List<PickPool> Pools() {
  using M = MagicShopNew;
  return {Pool(kOrdinary, "普通契约", M::NORMAL_ONE_PRICE, M::NORMAL_TEN_PRICE),
          Pool(kSenior, "高级契约", M::PREMIUM_ONE_PRICE, M::PREMIUM_TEN_PRICE)};
}
Rec<MagicShopNew> State(Account& me) {
  const DailyInfo& today = *me.extra->dailyInfo;
  auto state = New<MagicShopNew>();
  state->normalTimes = today.normalOneNum, state->normalTotal = MagicShopNew::NORMAL_ONE_MAX_TIMES;
  // Milliseconds still to wait; zero means that the wait is over.
  state->normalCountdown = std::max<int64_t>(0, today.normalOneFreeTime - World::Now());
  state->premiumCountdown = std::max<int64_t>(0, me.extra->lastingInfo->premiumOneFreeTime - World::Now());
  state->pools = Pools();
  return state;
}

// --- Paying

void TakeFree(Account& me, int pool) {
  DailyInfo& today = *me.extra->dailyInfo;
  int64_t& senior = me.extra->lastingInfo->premiumOneFreeTime;
  const int64_t now = World::Now();
  if (pool == kSenior) {
    // The senior pool knows only its wait of two days, with no limit per day. Both branches check
    // before they change anything, so a refusal costs nothing.
    if (now < senior) throw Refused{kNotYetSenior, ""};
    senior = now + kSeniorWait;
    return;
  }
  if (today.normalOneNum >= MagicShopNew::NORMAL_ONE_MAX_TIMES) throw Refused{kNoneLeft, ""};
  if (now < today.normalOneFreeTime) throw Refused{kNotYet, ""};
  // An ordinary free draw uses up one of the day's turns and also starts the wait of ten minutes.
  ++today.normalOneNum, today.normalOneFreeTime = now + kOrdinaryWait;
}

void Pay(Account& me, int way, const PickPool& pool, int num) {
  // Only a single draw can be free. A request for ten free ones ends in the last branch and pays
  // the price of ten.
  if (way == MagicShopNew::FREE_BUY && num == 1) TakeFree(me, pool.id);
  else if (way == MagicShopNew::EXCHANGE_BUY) me.Take(Award::TYPE_ITEM, pool.ticket, num);
  else me.Take(pool.poolType, 0, num == 1 ? pool.priceOne : pool.priceTen);
}

// --- Drawing

// Furniture that he has already comes as its card, which feeds what he has.
Rec<Award> GivePrize(Account& me, const MagicShopConfigNew& prize) {
  const bool isCard = prize.type == Award::TYPE_DOLLHOUSEITEM &&
                      me.extra->houseItemList.Find([&](auto& own) { return own->itemId == prize.goodId; });
  return me.Give(isCard ? Award::TYPE_ITEM : prize.type, prize.goodId, prize.goodNum);
}

List<Award> Draw(Account& me, int32_t way, int32_t poolId, int32_t num) {
  const Rec<PickPool> pool = Pools().Find([poolId](auto& p) { return p->id == poolId; });
  if (!pool || (num != 1 && num != 10)) throw Refused{kBadRequest, ""};
  // Payment stands before the first draw, so a refusal there leaves no prize and no counted draw.
  Pay(me, way, *pool, num);
  const Prizes prizes = PrizesOf(poolId), characters = PrizesOf(poolId, true);
  int32_t& drawn = me.extra->lastingInfo->drawTimes;
  List<Award> awards;
  for (int i = 0; i < num; ++i) {
    // The count goes up for the senior pool alone, because && stops before it otherwise. It runs
    // on across requests: from 7, the third of the next draws makes 10 and picks among characters
    // only. A character drawn by luck does not reset it.
    const bool isDue = poolId == kSenior && ++drawn % kToCharacter == 0;
    awards.push_back(GivePrize(me, *Pick(isDue ? characters : prizes)));
  }
  me.Did(Deed::Drew, num, poolId);
  for (const Rec<Award>& got : awards) Luck::Tell(me, pool->poolName, got->itemId);
  // The free turns and the count of draws have changed, so both records go out to the client.
  me.DailyChanged();
  me.pushes.PushLastingInfo(me.extra->lastingInfo);
  return awards;
}

const Feature draws([](Functions& f) {
  f.On(&ReqMagicShop::QueryPickPool, &State);
  f.On(&ReqMagicShop::BuyNew, &Draw);
});
}  // namespace

// A currency is told as its negative kind.
std::string Shop::Odds(int pool) {
  const Prizes prizes = PrizesOf(pool);
  // A double, so that the share keeps its fraction: weight 5 of 200 is told as 2.50%.
  const double all = WeightOf(prizes);
  std::string odds;
  for (auto& prize : prizes)
    odds += fmt::format("{},{},{},{:.2f}%;", prize->type, prize->goodId ? prize->goodId : -prize->type, prize->goodNum,
                        100 * prize->weight / all);
  return odds;
}
}  // namespace server
