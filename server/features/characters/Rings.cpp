/*
 * Rolls candidates for a character's ring and puts drawn ones into its holes. RandomFresh replaces
 * the candidates, RandomSelect moves a random one into an open hole, and Confirm drops what is
 * left. The candidates are kept with the account between these requests, in a list for each
 * character. Locked holes must first go through Unlock.
 */
#include "engine/Random.h"
#include "requests/ReqRoleRing.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Tables.h"

// Characters' rings: what a refresh rolls, what is drawn into a hole, and which holes are open.
namespace server {
namespace {
constexpr int kClosed = 111000, kNoCandidates = 100001, kNoHole = 111000;
constexpr int kCandidates = 4, kFastTries = 20, kVeryRare = 6;

List<RingPassiveSkill>& Candidates(Account& me, int roleId) {
  return me.kept.Get<List<RingPassiveSkill>>("ring.new." + std::to_string(roleId));
}
void PayRow(Account& me, const std::string& key) {
  // A price that isn't in the table means that nothing is taken.
  if (Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(key)) me.Take(row->buyType, 0, row->price);
}

// A value of its band, in whole numbers or whole percents; high ones are rare.
Rec<RingPassiveSkill> Roll(int playerLevel, int effectId) {
  Rec<RoleRingConfData> band = XmlSysConfig::ShowRoleRingConfDataByLvAndType(playerLevel, effectId);
  // Squaring pulls the value down: luck of 0.5 gives a quarter of the way from min to max, so half
  // of the rolls land in the lowest quarter of the band.
  const double luck = Random::Float(0, 1), part = luck * luck;
  // A band that stays below 1 holds shares, rounded to whole percents. From 0.02 to 0.10 with luck
  // 0.7 the value is 0.0592, which becomes 0.06.
  const double step = band->max < 1 ? 0.01 : 1;
  auto attribute = New<RingPassiveSkill>();
  attribute->effectId = effectId;
  attribute->val = std::round((band->min + (band->max - band->min) * part) / step) * step;
  return attribute;
}

List<RingPassiveSkill> RandomFresh(Account& me, int roleId) {
  Growth::NeedRole(me, roleId);
  const int level = me.player->level;
  // Prices change every ten levels: 37 uses the row ending in 3.
  PayRow(me, FuncMall::RING_FRESH + std::to_string(level / 10));
  std::vector<int> kinds;
  // Roll reads its band without a check, so kinds that have none at this level must be left out
  // here.
  for (auto& [id, name] : XmlSysConfig::SophiAttrInfo())
    if (XmlSysConfig::ShowRoleRingConfDataByLvAndType(level, id)) kinds.push_back(id);
  // With a fixed order the draw doesn't depend on how the table happens to list its entries.
  std::ranges::sort(kinds);
  List<RingPassiveSkill>& fresh = Candidates(me, roleId);
  fresh.clear();
  // A drawn kind is taken out, so no two candidates have the same one. With fewer than four kinds
  // there are fewer candidates.
  while (fresh.size() < kCandidates && !kinds.empty()) {
    const auto which = kinds.begin() + Random::Int(0, static_cast<int>(kinds.size()));
    fresh.push_back(Roll(level, *which));
    kinds.erase(which);
  }
  me.Did(Deed::RefreshedRing, 1, roleId);
  return fresh;
}

// Until something very rare comes; each try is paid.
List<RingPassiveSkill> RandomFreshFast(Account& me, int roleId) {
  List<RingPassiveSkill> fresh = RandomFresh(me, roleId);
  const Rec<FuncMall> price = XmlSysConfig::ShowFuncMall(FuncMall::RING_FRESH + std::to_string(me.player->level / 10));
  auto rare = [&](auto& a) {
    return XmlSysConfig::ShowRarityRingConfDataByLvAndType(me.player->level, a->effectId, a->val) >= kVeryRare;
  };
  // The first refresh is counted, so there are at most 20 in all, each replacing the candidates
  // before it.
  for (int tries = 1; tries < kFastTries && std::ranges::none_of(fresh, rare); ++tries) {
    // Stops before a try that can't be paid, and the player still gets the last result.
    if (price && me.Count(price->buyType) < price->price) break;
    fresh = RandomFresh(me, roleId);
  }
  return fresh;
}

std::tuple<int32_t, Rec<RingPassiveSkill>, List<RingPassiveSkill>, List<RingPassiveSkill>> RandomSelect(Account& me,
                                                                                                        int roleId,
                                                                                                        int hole) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  List<RingPassiveSkill>&holes = Growth::Ring(me, roleId), &candidates = Candidates(me, roleId);
  if (hole < 0 || hole >= holes.size()) throw Refused{kNoHole, ""};
  if (holes[hole]->effectId == RingPassiveSkill::SKILL_LOCK) throw Refused{kClosed, ""};
  if (candidates.empty()) throw Refused{kNoCandidates, ""};
  // The price goes by how many were drawn already: of four candidates the first draw uses the row
  // ending in 0, the next the one ending in 1.
  PayRow(me, FuncMall::RING_SELECT + std::to_string(kCandidates - candidates.size()));
  // The place is the one before the removal, so it fits the list that the client still shows.
  const int index = Random::Int(0, candidates.size());
  const Rec<RingPassiveSkill> drawn = candidates[index];
  candidates.Remove(drawn);
  // Whatever the hole held before is lost.
  holes[hole] = drawn;
  Growth::Look(me, role);
  return {index, drawn, candidates, holes};
}

bool Unlock(Account& me, int roleId, int hole) {
  Growth::NeedRole(me, roleId);
  List<RingPassiveSkill>& holes = Growth::Ring(me, roleId);
  if (hole < 0 || hole >= holes.size()) throw Refused{kNoHole, ""};
  // An open hole costs nothing and keeps its attribute.
  if (holes[hole]->effectId != RingPassiveSkill::SKILL_LOCK) return false;
  PayRow(me, FuncMall::RING_DOCK + std::to_string(hole));
  // Open but empty, which is enough for RandomSelect: it turns away locked holes alone.
  holes[hole]->effectId = RingPassiveSkill::SKILL_NONE;
  return true;
}

const Feature rings([](Functions& f) {
  f.On(&ReqRoleRing::View, [](Account& me, int roleId) {
    Growth::NeedRole(me, roleId);
    return std::tuple(Growth::Ring(me, roleId), Candidates(me, roleId));
  });
  f.On(&ReqRoleRing::RandomFresh, &RandomFresh);
  f.On(&ReqRoleRing::RandomFreshFast, &RandomFreshFast);
  f.On(&ReqRoleRing::RandomSelect, &RandomSelect);
  f.On(&ReqRoleRing::Confirm, [](Account& me, int roleId) {
    Growth::NeedRole(me, roleId);
    Candidates(me, roleId).clear();
    return Growth::Ring(me, roleId);
  });
  f.On(&ReqRoleRing::Unlock, &Unlock);
  f.On(&ReqRoleRing::ViewOneRole, [](Account& me, int64_t playerId, int roleId) {
    // Another player's candidates aren't shown, and an unknown player gives two empty lists.
    const Account* who = me.world.Find(playerId);
    return std::tuple(who ? Growth::SeenRing(*who, roleId) : List<RingPassiveSkill>(), List<RingPassiveSkill>());
  });
});
}  // namespace
}  // namespace server
