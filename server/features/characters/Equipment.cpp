/*
 * Raises worn pieces level by level for gold and materials, and sells missing materials for
 * diamonds. NextLevel judges whether a step is possible and hands out its cost row, and Raise then
 * pays that row and counts the level up. UpLevel takes one such step, while AllUpLevel repeats it
 * until nothing can be paid.
 */
#include "requests/ReqMall.h"
#include "requests/ReqRoleEquip.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Tables.h"

// The six things that each character wears, and the materials that raise them.
namespace server {
namespace {
constexpr int kNoKind = 110000, kHighest = 110001, kNoMaterial = 110002;
// Both the offers shown and the amounts charged come from this list. Materials outside it cost
// kUnknownPrice and aren't offered.
constexpr std::pair<int, int> kPrices[] = {{41, 2}, {42, 2}, {43, 5}, {44, 5}, {45, 12}, {47, 15}};  // diamonds
constexpr int kUnknownPrice = 20;

int PriceOf(int itemId) {
  for (auto [item, price] : kPrices)
    if (item == itemId) return price;
  return kUnknownPrice;
}

// What the next level takes, or why it can't be.
std::pair<Rec<RoleEquipConf>, int> NextLevel(Account& me, const PlayerRole& role, int kind) {
  // The row of the present level holds the cost of the step to the next. A piece can't get above
  // its character's level. Gold isn't looked at here; AllUpLevel compares it itself.
  const int level = Growth::Equip(me, role.roleId, kind).level;
  auto row = XmlSysConfig::RoleEquip(kind, level);
  if (!row || level >= role.level || level >= PlayerRole::MAX_LEVEL) return {nullptr, kHighest};
  for (auto& thing : row->upgrade)
    if (me.Count(thing->type, thing->itemId) < thing->num) return {nullptr, kNoMaterial};
  return {row, 0};
}

void Raise(Account& me, const PlayerRole& role, int kind, const RoleEquipConf& row) {
  me.Take(Award::TYPE_GOLD, 0, row.gold);
  for (auto& thing : row.upgrade) me.Take(thing->type, thing->itemId, thing->num);
  ++Growth::Equip(me, role.roleId, kind).level;
}

std::tuple<Rec<RoleEquip>, List<Award>> UpLevel(Account& me, int roleId, int kind, int) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  if (kind < 1 || kind > Growth::kKinds) throw Refused{kNoKind, ""};
  auto [row, refusal] = NextLevel(me, role, kind);
  if (!row) throw Refused{refusal, ""};
  Raise(me, role, kind, *row);
  // Once the new level is in place, as the look is taken from the role afterwards.
  Growth::Look(me, role);
  me.Did(Deed::RaisedEquip, 1, roleId);
  return {Rec<RoleEquip>(&Growth::Equip(me, roleId, kind)), {}};
}

// The lowest piece next, as long as something can still be paid.
std::tuple<List<RoleEquip>, List<Award>> AllUpLevel(Account& me, int roleId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  std::map<int, int> raised;
  int refusal = 0;
  for (;;) {
    // One level is raised per round. Of equally low pieces the smaller kind wins, because the test
    // below skips equals: levels 3, 1, 1 go to 3, 2, 1 and then to 3, 2, 2.
    int next = 0;
    Rec<RoleEquipConf> cost;
    for (int kind = 1; kind <= Growth::kKinds; ++kind) {
      if (next && Growth::Equip(me, roleId, kind).level >= Growth::Equip(me, roleId, next).level) continue;
      auto [row, why] = NextLevel(me, role, kind);
      // The refusal matters when not a single level could be raised. Of several reasons the
      // highest code is reported, with 10007 for too little gold.
      if (row && row->gold <= me.player->gold) next = kind, cost = row;
      else refusal = std::max(refusal, row ? 10007 : why);
    }
    if (!next) break;
    Raise(me, role, next, *cost);
    ++raised[next];
  }
  if (raised.empty()) throw Refused{refusal, ""};
  List<RoleEquip> equips;
  // One entry for each kind, however many levels it gained; the deed carries that number.
  for (auto [kind, levels] : raised) {
    equips.push_back(Rec<RoleEquip>(&Growth::Equip(me, roleId, kind)));
    me.Did(Deed::RaisedEquip, levels, roleId);
  }
  Growth::Look(me, role);
  return {equips, {}};
}

// What is missing to bring a piece to that level, for diamonds.
List<Award> BuyRoleSinglEquip(Account& me, int roleId, int kind, int level) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  if (kind < 1 || kind > Growth::kKinds) throw Refused{kNoKind, ""};
  std::map<int, int64_t> missing;
  // The row of a level leads to the next one, so going from 5 to 8 adds up rows 5, 6 and 7. The
  // character's own level is the limit, as for raising.
  for (int from = Growth::Equip(me, roleId, kind).level; from < std::min(level, role.level); ++from)
    if (auto row = XmlSysConfig::RoleEquip(kind, from))
      for (auto& thing : row->upgrade) missing[thing->itemId] += thing->num;
  int64_t price = 0;
  for (auto& [item, num] : missing) {
    // What the player has is taken off: 10 needed and 4 there at a price of 5 cost 6 * 5 = 30. The
    // lower bound keeps a surplus of one material from making the others cheaper.
    num = std::max<int64_t>(num - me.Count(Award::TYPE_ITEM, item), 0);
    price += num * PriceOf(item);
  }
  me.Take(Award::TYPE_DIAMOND, 0, price);
  List<Award> bought;
  for (auto& [item, num] : missing)
    if (num > 0) bought.push_back(me.Give(Award::TYPE_ITEM, item, num));
  return bought;
}

const Feature equipment([](Functions& f) {
  f.On(&ReqRoleEquip::UpLevel, &UpLevel);
  f.On(&ReqRoleEquip::AllUpLevel, &AllUpLevel);
  f.On(&ReqRoleEquip::BuyRoleSinglEquip, &BuyRoleSinglEquip);
  f.On(&ReqRoleEquip::QueryAll, [](Account& me, int roleId) {
    // Just the pieces on record; the detailed query below goes through the kinds one by one
    // instead.
    List<RoleEquip> hers;
    for (auto& equip : me.extra->roleEquipList)
      if (equip->roleId == roleId) hers.push_back(equip);
    return hers;
  });
  f.On(&ReqRoleEquip::QueryAllForDetail, [](Account& me, int roleId) {
    PlayerRole& role = Growth::NeedRole(me, roleId);
    List<RoleEquip> hers;
    for (int kind = 1; kind <= Growth::kKinds; ++kind) hers.push_back(Rec<RoleEquip>(&Growth::Equip(me, roleId, kind)));
    return std::tuple(hers, role.attr, role.attr->fighting);
  });
  f.On(&ReqMall::QueryMatirials, [](Account&) {
    List<Mall> offers;
    for (auto [item, price] : kPrices) {
      auto offer = New<Mall>();
      offer->mallId = offer->goodsId = item, offer->cost = price, offer->costType = MallConst::COST_TYPE_DIAMOND,
      offer->num = 1;
      offers.push_back(offer);
    }
    return offers;
  });
});
}  // namespace
}  // namespace server
