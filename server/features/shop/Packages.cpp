/*
 * Runs the clocks of limited packages and sells the packages for money. Events start the clocks: a
 * new character, a victory or a defeat. Each clock is an entry with a type and an end, and a
 * package is on offer while an entry of its type is running. Two more lists refine this, the
 * characters that came lately and how often each package was bought. An order is matched to its
 * package by type and id, then counted, charged and handed over.
 */
#include "engine/Texts.h"
#include "requests/ReqActivity.h"
#include "server/features/guide/Guide.h"
#include "server/features/shop/Shop.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Orders.h"
#include "server/game/Tables.h"

// Packages for money that run out. A new character brings hers; those of a kind run out together.
namespace server {
namespace {
using M = MallRmbConfig;
constexpr int64_t kOfCharacter = 6 * Days::kHour, kOfOthers = 30 * Days::kHour;
constexpr const char *kRunning = "packages", *kRoles = "packages.roles", *kBought = "packages.bought",
                     *kBlessed = "packages.blessed";
constexpr int kFirstBuyType = 3, kLastBuyType = 9;  // of an order's extra text

// The end is kept as text. One that can't be read gives 0 and so counts as long past.
int64_t EndOf(const CountDownTimes& time) { return Texts::ParseOr<int64_t>(time.endTime, 0); }

List<CountDownTimes>& Running(Account& me) {
  // Entries that have run out are removed on each call, so whoever goes through this list sees
  // only running ones.
  List<CountDownTimes>& all = me.kept.Get<List<CountDownTimes>>(kRunning);
  all.RemoveIf([](auto& time) { return EndOf(*time) <= World::Now(); });
  return all;
}

void Start(Account& me, int type, int64_t lasts, int id = 0) {
  List<CountDownTimes>& all = Running(me);
  // There is one entry for each type and id. Starting it again moves its end to now plus the full
  // time instead of adding a second one.
  Rec<CountDownTimes> time = all.Find([&](auto& t) { return t->type == type && t->id == id; });
  if (!time) all.push_back(time = New<CountDownTimes>());
  const int64_t end = World::Now() + lasts;
  time->id = id, time->type = type, time->endTime = std::to_string(end);
  // Holds the latest end of all: if one clock ends in 30 hours, starting another of 6 hours
  // doesn't shorten it.
  me.extra->lastingInfo->limitTimes = std::max(me.extra->lastingInfo->limitTimes, end);
}

// Packages of characters are offered for those that came a short while ago.
bool IsOffered(Account& me, const M& package) {
  if (package.type == M::TYPE_UPGRADE_ROLE && !std::ranges::count(me.kept.Get<List<int>>(kRoles), package.roleId))
    return false;
  // An exclusive gift needs an entry with its own id, since each is started singly. For the other
  // types one entry opens all packages of the type.
  return static_cast<bool>(Running(me).Find([&](auto& time) {
    return time->type == package.type && (package.type != M::TYPE_EXCLUSIVE_GIFT || time->id == package.id);
  }));
}

std::tuple<List<M>, List<GameITN>> OfType(Account& me, int32_t type) {
  List<M> packages;
  for (auto& package : Rows<M>()) {
    // Exclusive gifts have no list of their own here; they come along when the packages of
    // characters are asked for.
    const bool fits =
        package->type == type || (type == M::TYPE_UPGRADE_ROLE && package->type == M::TYPE_EXCLUSIVE_GIFT);
    if (fits && IsOffered(me, *package)) packages.push_back(package);
  }
  return {packages, me.kept.Get<List<GameITN>>(kBought)};
}

Rec<M> NewestOfCharacter(Account& me) {
  const List<int>& roles = me.kept.Get<List<int>>(kRoles);
  if (roles.empty()) return nullptr;
  // New characters are added at the end of the list, so the last one is the newest.
  return Rows<M>().Find([&](auto& p) { return p->type == M::TYPE_UPGRADE_ROLE && p->roleId == roles.back(); });
}
Rec<M> Pushed(Account& me) {
  return Rows<M>().Find([&](auto& p) { return p->type == M::TYPE_EXCLUSIVE_GIFT && IsOffered(me, *p); });
}

const Hears characters([](Account& me, Deed deed, int64_t, int role) {
  if (deed != Deed::GotRole || Guide::Leads(me)) return;
  List<int>& roles = me.kept.Get<List<int>>(kRoles);
  // When the clock has run out, the earlier characters are forgotten, or the new clock would bring
  // their packages back. While it runs they stay: one who came at 10 and one at 14 o'clock are
  // both offered until 20 o'clock.
  if (!Running(me).Find([](auto& time) { return time->type == M::TYPE_UPGRADE_ROLE; })) roles.clear();
  roles.push_back(role);
  Start(me, M::TYPE_UPGRADE_ROLE, kOfCharacter);
  me.pushes.PushLimitActivitiesByRMB(Running(me));
});

// A victory opens the packages for gold and energy, a defeat those that make stronger; each kind at most once a week.
void Bless(Account& me, std::initializer_list<int> types) {
  constexpr int kWeek = 7;
  bool any = false;
  for (int type : types) {
    // The counter is used for a date here: its id is the type of package, its number a day. Begun
    // on day 100, a type is passed over up to day 106 and may begin again on day 107.
    int32_t& last = Shop::CountOf(me.kept, kBlessed, type);  // the day on which it began
    const auto today = static_cast<int32_t>(Days::Today());
    if (today - last < kWeek) continue;
    last = today, any = true;
    Start(me, type, kOfOthers);
    for (const Rec<M>& package : Rows<M>())
      if (package->type == type) Shop::CountOf(me.kept, kBought, package->id) = 0;  // on sale once more
  }
  if (any) me.pushes.PushLastingInfo(me.extra->lastingInfo);
}
const Hears fights([](Account& me, Deed deed, int64_t, int) {
  if (deed != Deed::WonFight && deed != Deed::LostFight) return;
  if (Guide::Leads(me)) return;
  if (deed == Deed::WonFight) Bless(me, {M::TYPE_GOLD, M::TYPE_ENERGY});
  else Bless(me, {M::TYPE_FIGHTING, M::TYPE_ROLE_CARD, M::TYPE_START_CARD});
});

// "8,7,7004": as what it was ordered, the kind of package, its id.
const Sells packages([](Account& me, Order& order) {
  const std::vector<int> text = Orders::Text(order);
  // Returning false says that the order is not for a package. That is decided before anything is
  // counted, charged or given.
  if (text.size() != 3 || text[0] < kFirstBuyType || text[0] > kLastBuyType) return false;
  // Type and id must both fit, so an id under the wrong type finds nothing. The clock is not
  // asked: an order is still delivered when its package has run out meanwhile.
  const Rec<M> package = Rows<M>().Find([&](auto& p) { return p->id == text[2] && p->type == text[1]; });
  if (!package) return false;
  ++Shop::CountOf(me.kept, kBought, package->id);
  Shop::Charged(me, order, package->price);
  me.pushes.PushAwardByRMB(me.GiveText(package->award));
  return true;
});

const Feature limited(
    [](Functions& f) {
      f.On(&ReqActivity::QueryLimitTimesActivity, [](Account& me) { return Running(me); });
      f.On(&ReqActivity::QueryLimitTimesActivityByType, &OfType);
      f.On(&ReqActivity::QueryRoleUpgradeLimitPackage, &NewestOfCharacter);
      f.On(&ReqActivity::QueryGmPushLimitPackage, &Pushed);
    },
    [](Account& me, Prepared as) {
      if (as < Prepared::Level60) return;
      me.kept.Get<List<int>>(kRoles) = {6};
      Start(me, M::TYPE_UPGRADE_ROLE, kOfCharacter);
      for (int type : {M::TYPE_FIGHTING, M::TYPE_GOLD, M::TYPE_ENERGY, M::TYPE_ROLE_CARD, M::TYPE_START_CARD})
        Start(me, type, kOfOthers);
      // The entry gets the id of the gift, because IsOffered compares it for this type.
      if (auto gift = Rows<M>().Find([](auto& p) { return p->type == M::TYPE_EXCLUSIVE_GIFT; }))
        Start(me, M::TYPE_EXCLUSIVE_GIFT, kOfOthers, gift->id);
    });
}  // namespace
}  // namespace server
