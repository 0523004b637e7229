#include "requests/ReqActivity.h"
#include "server/features/activities/Centre.h"
#include "server/game/Orders.h"
#include "server/game/RedPoints.h"

// What comes with charging: packs for money, awards for single charges and for charging on many days.
namespace server {
using namespace Centre;
namespace {
using A = ActivityControl;

const Activity direct({.id = A::TYPE_直冲礼包,
                       .name = "直冲礼包",
                       .lasts = 30 * Days::kDay,
                       .type = kCentre,
                       .order = 7,
                       .description = "超值礼包限量发售，买到就是赚到！"},
                      [](Account& me) { me.kept.Drop("packs.bought"); });
const Activity single({.id = A::TYPE_充值回馈,
                       .name = "充值回馈",
                       .lasts = 14 * Days::kDay,
                       .type = kCentre,
                       .order = 11,
                       .description = "单笔充值达到指定数额，即可领取奖励，每档最多三次。"},
                      [](Account& me) { me.kept.Drop("charge.single"); });
const Activity daily({.id = A::TYPE_充值登陆,
                      .name = "天天有礼",
                      .lasts = 7 * Days::kDay,
                      .type = kCentre,
                      .order = 12,
                      .description = "活动期间每天充值任意一笔，天天都有好礼。"},
                     [](Account& me) { me.kept.Drop("charge.days"); });

// --- Packs

struct PackRow {
  int id, family, price, times;
  const char* awards;
};
constexpr PackRow kPacks[] = {{101, 1, 1, 1, "2,0,60;0,12,10;3,0,20000"},
                              {102, 1, 6, 3, "2,0,180;0,13,5;0,17,1"},
                              {103, 1, 30, 2, "2,0,680;0,14,5;0,17,5"},
                              {201, 2, 12, 5, "0,12,50;0,13,20"},
                              {202, 2, 30, 5, "0,14,20;0,89,20;3,0,200000"},
                              {203, 2, 68, 3, "0,15,10;0,47,20;0,96,5"},
                              {301, 3, 30, 3, "0,17,12;4,0,120"},
                              {302, 3, 98, 2, "0,18,12;0,17,10"},
                              {303, 3, 198, 1, "8,3180,1;0,18,20"}};
constexpr const char* kFamilies[] = {"新人超值礼包", "成长加速礼包", "契约召唤礼包"};
constexpr int kMallOf = 1000;  // a pack's charge offer has its id and so much

List<GameITN>& Bought(Account& me) { return me.kept.Get<List<GameITN>>("packs.bought"); }

List<GiftConfigType> Families() {
  List<GiftConfigType> families;
  for (const char* name : kFamilies) {
    auto family = New<GiftConfigType>();
    family->id = family->sort = families.size() + 1, family->presentation = name, family->display = 1;
    for (const PackRow& row : kPacks) {
      if (row.family != family->id) continue;
      auto pack = New<MallRmbConfig>();
      pack->id = row.id, pack->type = MallRmbConfig::TYPE_GIFT, pack->times = row.times, pack->price = row.price;
      pack->mallId = kMallOf + row.id, pack->sort = row.id, pack->award = row.awards, pack->display = 1;
      family->mallRmbConfigs.push_back(pack);
    }
    family->startPrice = family->mallRmbConfigs[0]->price;
    family->endPrice = family->mallRmbConfigs[family->mallRmbConfigs.size() - 1]->price;
    families.push_back(family);
  }
  return families;
}

// "2,1,pack"
const Sells packs([](Account& me, const Order& order) {
  const std::vector<int> text = Orders::Text(order);
  if (text.size() != 3 || text[0] != MallRmbConfig::BUY_TYPE_GIFT || text[1] != MallRmbConfig::TYPE_GIFT) return false;
  const PackRow* row = std::ranges::find(kPacks, text[2], &PackRow::id);
  if (row == std::end(kPacks)) return false;
  Rec<GameITN> bought = Bought(me).Find([&](auto& b) { return b->id == row->id; });
  if (!bought) {
    bought = New<GameITN>();
    bought->id = row->id, bought->type = MallRmbConfig::TYPE_GIFT;
    Bought(me).push_back(bought);
  }
  ++bought->times;
  me.pushes.PushAwardByRMB(me.GiveText(row->awards));
  return true;
});

// --- Single charges: each so often

constexpr AwardRow kSingles[] = {{60, "0,17,1;0,12,5"},          {300, "0,17,2;0,13,5;3,0,50000"},
                                 {980, "0,18,1;0,14,3;0,89,5"},  {1980, "0,18,2;0,14,8;0,47,5"},
                                 {3280, "0,18,3;0,15,3;0,96,3"}, {6480, "0,18,6;0,15,8;0,96,8"}};
constexpr int kTimes = 3;

List<int>& SinglesTaken(Account& me) { return me.kept.Get<List<int>>("charge.single"); }
List<AwardPack> Singles(Account& me) {
  const int64_t from = BeganAt(me, A::TYPE_充值回馈);
  List<AwardPack> packs;
  for (const AwardRow& row : kSingles) {
    const auto charged = std::ranges::count_if(
        Orders::Of(me), [&](auto& order) { return order->payTime >= from && order->diamond == row.at; });
    const auto taken = std::ranges::count(SinglesTaken(me), row.at);
    const auto open = std::min<int64_t>(charged, kTimes) - taken;
    packs.push_back(
        MakePack(row.at, row.awards, StatusOf(open > 0 || taken >= kTimes, open <= 0), std::to_string(open)));
  }
  return packs;
}

// --- Days on which he charged

constexpr int kNeeded = 60;
constexpr AwardRow kDays[] = {{1, "2,0,30;0,12,10"},       {2, "2,0,30;0,17,1"}, {3, "2,0,50;0,13,10"},
                              {4, "2,0,50;0,17,2"},        {5, "2,0,80;0,14,5"}, {6, "2,0,80;0,18,1"},
                              {7, "2,0,100;0,18,2;0,96,2"}};

List<int>& DaysTaken(Account& me) { return me.kept.Get<List<int>>("charge.days"); }
List<AwardPack> ChargedDays(Account& me) {
  const int64_t first = (BeganAt(me, A::TYPE_充值登陆) - Days::At(0)) / Days::kDay;
  List<AwardPack> packs;
  for (const AwardRow& row : kDays) {
    const int64_t day = first + row.at - 1;
    const int charged = Charged(me, Days::At(day), Days::At(day + 1));
    packs.push_back(MakePack(row.at, row.awards, StatusOf(charged >= kNeeded, DaysTaken(me).Contains(row.at)),
                             std::to_string(charged) + "/" + std::to_string(kNeeded)));
  }
  return packs;
}

const Feature feature([](Functions& f) {
  f.On(&ReqActivity::QueryGiftByRMB, [](Account& me) { return std::tuple(Families(), Bought(me)); });
  f.On(&ReqActivity::GetChargeFeedback, &Singles);
  f.On(&ReqActivity::ReceiveChargeFeedback, [](Account& me, int sum) {
    const List<Award> awards = ToTake(Singles(me), sum, kNothingToTake, kTaken);
    SinglesTaken(me).push_back(sum);
    return std::tuple(me.Give(awards), Singles(me));
  });
  f.On(&ReqActivity::GetChargeLogin, &ChargedDays);
  f.On(&ReqActivity::ReceiveChargeLogin, [](Account& me, int day) {
    const List<Award> awards = ToTake(ChargedDays(me), day, kNothingToTake, kTaken);
    DaysTaken(me).push_back(day);
    return me.Give(awards);
  });
});

const RedPoints points([](Account& me, RedPointInfo& shows) {
  shows.hasChargeFeedback = Info(me).canReceiveChargeFeedback = AnyToTake(Singles(me));
  shows.hasChargeLogin = Info(me).canReceiveChargeLogin = AnyToTake(ChargedDays(me));
});
}  // namespace
}  // namespace server
