/*
 * Raises grown characters further along two paths, both paid through Cost, and trades cards for
 * power. Strengthen and LionStrength build a Cost from a FuncMall row, which refuses by itself
 * when there is no such step, and its Take checks the whole price before it removes things. Once
 * the character or her lion slots have changed, Growth::Look is called for her. The queries at the
 * end use the same slot helpers and change nothing.
 */
#include "engine/Texts.h"
#include "requests/ReqRoleStrengthen.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Tables.h"

// Strengthening from level 100 on: levels for Lingxi power, slots of the golden lion, and Lingxi power for cards.
namespace server {
namespace {
constexpr int kHighest = 40031, kNoMaterial = 40032, kNotYet = 40033, kNoCards = 40034;
constexpr int kLionPower = 97, kBetterFrom = 300;

// What a step takes: star stones, elements, power, gold.
struct Cost {
  List<Award> all;
  Cost(const PlayerRole& role, const std::string& key, bool betterBeads, int powerType, int powerItem) {
    Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(key);
    const std::vector<int> n = row ? Texts::Ints(row->extra) : std::vector<int>();
    if (n.size() < 4) throw Refused{kHighest, ""};
    // Gold must stay the fourth entry, since Take reads it as all[3]. The items follow from the
    // character: starType 3 gives 7020, and element 2 gives 82, or 93 with the better beads.
    all = {MakeAward(Award::TYPE_ITEM, 6990 + 10 * role.starType, n[0]),
           MakeAward(Award::TYPE_ITEM, (betterBeads ? 91 : 80) + role.element, n[1]),
           MakeAward(powerType, powerItem, n[2]), MakeAward(Award::TYPE_GOLD, 0, n[3])};
  }
  bool Has(const Account& me) const {
    return std::ranges::all_of(all, [&](auto& a) { return me.Count(a->type, a->itemId) >= a->num; });
  }
  void Take(Account& me) const {
    // Materials are looked at first and gold after them, and the taking starts when both are
    // there; otherwise he could lose part of the price and get nothing for it.
    for (auto& a : all)
      if (a->type != Award::TYPE_GOLD && me.Count(a->type, a->itemId) < a->num) throw Refused{kNoMaterial, ""};
    me.Need(Award::TYPE_GOLD, 0, all[3]->num);
    for (auto& a : all) me.Take(a->type, a->itemId, a->num);
  }
};

PlayerRole& Grown(Account& me, int roleId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  if (role.level < PlayerRole::ROLE_STRENGTH_OPEN_LEVEL) throw Refused{kNotYet, ""};
  return role;
}

Rec<PlayerRole> Free(Account& me, int roleId) {
  PlayerRole& role = Grown(me, roleId);
  if (role.strengthen) throw Refused{kNotYet, ""};
  role.strengthen = 1;
  Growth::Look(me, role);
  return Rec<PlayerRole>(&role);
}

Rec<PlayerRole> Strengthen(Account& me, int roleId, bool all) {
  PlayerRole& role = Grown(me, roleId);
  if (role.strengthen >= PlayerRole::MAX_STRENGTH) throw Refused{kHighest, ""};
  // Reads role.strengthen anew on each call, so it prices the step that comes next. At 299 that is
  // STRENGTH-300 with the common beads, at 300 it is STRENGTH-301 with the better ones.
  auto next = [&] {
    return Cost(role, "STRENGTH-" + std::to_string(role.strengthen + 1), role.strengthen >= kBetterFrom,
                Award::TYPE_POWER, 0);
  };
  const int from = role.strengthen;
  // The first step throws if he can't pay, so asking for all of them with an empty bag is refused
  // too. Further steps are tried with Has, and a lack there just ends the loop.
  next().Take(me);
  ++role.strengthen;
  while (all && role.strengthen < PlayerRole::MAX_STRENGTH && next().Has(me)) next().Take(me), ++role.strengthen;
  Growth::Look(me, role);
  me.Did(Deed::Strengthened, role.strengthen - from, roleId);
  return Rec<PlayerRole>(&role);
}

// --- The golden lion

Rec<RoleLionDataWithAttr> WithAttr(int level) {
  auto slot = New<RoleLionDataWithAttr>();
  slot->data = New<RoleLionData>();
  slot->data->lv = level;
  slot->attr = Growth::OfLion(std::max(level, 0));
  return slot;
}
List<RoleLionDataWithAttr> Slots(Account& me, const PlayerRole& role) {
  List<RoleLionDataWithAttr> slots;
  for (auto& slot : Growth::Lion(me, role)) slots.push_back(WithAttr(slot->lv));
  return slots;
}
std::string Tips(Account& me, PlayerRole& role) {
  return fmt::format("本次强化可获得{}级金狮", Growth::LionLevel(me, role));
}

// An empty slot gets the level that she has now; without one the lowest slot does, if that is better.
auto LionStrength(Account& me, int roleId) {
  PlayerRole& role = Grown(me, roleId);
  const int level = Growth::LionLevel(me, role);
  Rec<RoleLionData> grows;
  // Picks the lowest slot below her lion level, the first among equals, and passes over those
  // under LV_EMPTY. With open slots at 12, 7 and 15 and a level of 13, the 7 becomes 13. If no
  // slot would gain, the refusal comes before the price.
  for (const Rec<RoleLionData>& slot : Growth::Lion(me, role))
    if (slot->lv >= RoleLionData::LV_EMPTY && slot->lv < level && (!grows || slot->lv < grows->lv)) grows = slot;
  if (!grows) throw Refused{kNotYet, ""};
  Cost(role, "LION-" + std::to_string(role.level), true, Award::TYPE_ITEM, kLionPower).Take(me);
  grows->lv = level;
  Growth::Look(me, role);
  me.Did(Deed::Strengthened, 1, roleId);
  return std::tuple(Rec<PlayerRole>(&role), Slots(me, role), WithAttr(level), WithAttr(level), Tips(me, role));
}

// --- Lingxi power for cards

int Exchange(Account& me, int, const List<int32_t>& cards) {
  std::map<int, int> counts;
  int64_t gold = 0;
  int power = 0;
  for (int card : cards) {
    auto row = XmlSysConfig::ExchangeRoleCardConfs().Find([=](auto& r) { return r->id == card; });
    // counts grows with every mention of a card, so a card listed twice needs two in the bag.
    // Nothing is taken until the whole list has passed.
    if (!row || ++counts[card] > me.Count(Award::TYPE_ITEM, card)) throw Refused{kNoCards, ""};
    gold += row->consumGold, power += row->power;
  }
  // Also catches an empty list, which leaves power at 0.
  if (!power) throw Refused{kNoCards, ""};
  me.Take(Award::TYPE_GOLD, 0, gold);
  for (auto [card, count] : counts) me.Take(Award::TYPE_ITEM, card, count);
  me.Give(Award::TYPE_POWER, 0, power);
  return power;
}

const Feature strengthening([](Functions& f) {
  f.On(&ReqRoleStrengthen::FreeStrengthenRole, &Free);
  f.On(&ReqRoleStrengthen::StrengthenRole, &Strengthen);
  f.On(&ReqRoleStrengthen::QueryStrengthenBaseInfo, [](Account& me, int roleId) {
    const int level = Growth::NeedRole(me, roleId).strengthen;
    return List<RoleStrengthenConf>{Growth::Strengthening(level),
                                    Growth::Strengthening(std::min(level + 1, int(PlayerRole::MAX_STRENGTH)))};
  });
  f.On(&ReqRoleStrengthen::LionStrength, &LionStrength);
  f.On(&ReqRoleStrengthen::QueryLionInfo, [](Account& me, int roleId) {
    PlayerRole& role = Growth::NeedRole(me, roleId);
    return std::tuple(Slots(me, role), WithAttr(Growth::LionLevel(me, role)), Tips(me, role));
  });
  f.On(&ReqRoleStrengthen::QueryLionInfoOther, [](Account& me, int64_t playerId, int roleId) {
    Account* who = me.world.Find(playerId);
    // A player who isn't found, has no extra data or lacks the character yields an empty list
    // rather than a refusal.
    Rec<PlayerRole> role = who && who->extra ? Growth::RoleOf(*who, roleId) : nullptr;
    return role ? Slots(*who, *role) : List<RoleLionDataWithAttr>();
  });
  f.On(&ReqRoleStrengthen::ExchangeRolePower, &Exchange);
});
}  // namespace
}  // namespace server
