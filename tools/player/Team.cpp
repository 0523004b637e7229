/*
 * Picks up to six fighters and turns what the player owns into strength for them. Grow fixes the
 * order: packs are opened first so that their contents can pay for what follows, then characters
 * are made, the line-up is saved, and the raises come last. The steps from LineUp on call Team
 * afresh, so a fighter won or raised a moment ago can change whom the next step serves. Spending
 * goes through Ask, and the loops repeat a request until its answer is false.
 */
#include <set>

#include "config/ItemIds.h"
#include "requests/ReqBattle.h"
#include "requests/ReqPack.h"
#include "requests/ReqRole.h"
#include "requests/ReqRoleEquip.h"
#include "requests/ReqRoleStrengthen.h"
#include "server/game/Growth.h"
#include "server/game/Tables.h"
#include "tools/player/Gamer.h"

// Who fights for him, and what he does with all that he has earned.
namespace server {
constexpr int kPlaces = 6;

// The most gifted ones, but he keeps to those whom he has raised.
List<int32_t> Gamer::Team() const {
  std::vector<std::pair<double, int>> worth;
  for (const Rec<PlayerRole>& role : me_.extra->fighters) {
    const Rec<RoleConfig> gifts = XmlSysConfig::FindRole(role->roleId);
    const double gifted = gifts->attackRate + gifts->defenceRate / 2. + gifts->maxHpRate;
    // Rates of 1000 attack, 800 defence and 1000 health make 2400, at rebirth 2 times 1.22 = 2928,
    // and this bonus lifts that to 4428. It keeps a raised fighter ahead of a somewhat more gifted
    // newcomer.
    const int raised = role->level > 3 ? 1500 : 0;
    worth.emplace_back(gifted * (1 + .11 * role->rebirth) + raised + role->attr->fighting / 1000., role->roleId);
  }
  std::ranges::sort(worth, std::greater());
  List<int32_t> team;
  for (auto [much, role] : worth)
    if (team.size() < kPlaces) team.push_back(role);
  return team;
}
void Gamer::LineUp() {  // the tough ones in front
  List<int32_t> team = Team();
  std::ranges::sort(team, std::greater(), [](int id) {
    const Rec<RoleConfig> gifts = XmlSysConfig::FindRole(id);
    // Taking off 3000 moves this class behind the others unless its health and defence lead by
    // more than that.
    constexpr int kHeals = 4;
    return gifts->maxHpRate + gifts->defenceRate - (gifts->roleClass == kHeals ? 3000 : 0);
  });
  // Both requests get one entry for each place, even with fewer than six fighters.
  team.resize(kPlaces);
  Ask(&ReqBattle::SaveBattleArray, team, List<int32_t>{0, 0, 0, 0, 0, 0});
  Ask(&ReqBattle::SaveBattleDefendTeam, team);
}
int Gamer::BestPet() const {
  const List<PlayerPet>& pets = me_.extra->petList;
  const auto best = std::ranges::max_element(pets, {}, [](auto& pet) { return pet->growth; });
  return best == pets.end() ? 0 : (*best)->petId;
}

void Gamer::Grow() {
  OpenPacks();
  MakeCharacters();
  LineUp();
  if (habits_.raises) RaiseGrades();
  RaiseLevels();
  if (habits_.raises) RaiseEquipmentAndSkills(), Strengthen();
}

void Gamer::OpenPacks() {
  constexpr int kEnergy = 16, kMaterials = 35001, kFriends = 35002, kMuch = 500;
  for (int chest : {22, 31, 32, 33})
    if (Has(chest)) Ask(&ReqPack::Use, chest, static_cast<int>(Has(chest)));
  if (me_.player->energy < kMuch && Has(kEnergy)) Ask(&ReqPack::Use, kEnergy, static_cast<int>(Has(kEnergy)));
  while (Ask(&ReqPack::UseSpecialPackMulti, kMaterials, 89, 5, Award::TYPE_ITEM, 1)) {}
  while (Ask(&ReqPack::UseSpecialPackMulti, kFriends, 3120, 1, Award::TYPE_ROLE, 1)) {}
}

// From their pieces, as long as half of the gold remains
void Gamer::MakeCharacters() {
  for (const Rec<Combine>& recipe : XmlSysConfig::CombineList()) {
    if (!ItemIds::IsWholeRoleCard(recipe->id)) continue;
    // Whole division: 1000 gold and a price of 100 allow 5, which costs 500. The parts then lower
    // it: 25 pieces at 10 each allow 2.
    int64_t times = me_.player->gold / (2 * recipe->gold);
    for (const Rec<Award>& part : recipe->baseInfo) times = std::min(times, Has(part->itemId) / part->num);
    if (times > 0) Ask(&ReqPack::Combine, recipe->id, static_cast<int>(times));
  }
  // A card is used just for a role he lacks; further copies stay in the pack, where Strengthen
  // looks for them.
  for (const Rec<RoleConfig>& role : XmlSysConfig::RoleList())
    if (const int card = ItemIds::CardOfRole(role->id); Has(card) && !Growth::RoleOf(me_, role->id))
      Ask(&ReqPack::Use, card, 1);
}

// --- What makes them stronger

void Gamer::RaiseGrades() {
  auto raise = [this](int role) {
    while (Ask(&ReqRole::Rebirth, role)) ++today.grades;
  };
  std::set<int> signs;  // whose stones the team needs itself
  for (int role : Team()) raise(role), signs.insert(XmlSysConfig::FindRole(role)->starId);
  // The team went first. Others are raised if no team member shares their sign, and the loop walks
  // a copy of the list in case a request changes the original.
  for (const Rec<PlayerRole>& role : List<PlayerRole>(me_.extra->fighters))
    if (!signs.contains(role->starType)) raise(role->roleId);
}

void Gamer::RaiseLevels() {  // the lowest one first
  List<int32_t> team = Team();
  for (int role : team)
    if (!Growth::RoleOf(me_, role)->angerMax) Ask(&ReqRole::ShapeShifting, role);
  // Each round raises one fighter by one step or drops him once refused, so levels 10 and 12 first
  // become 12 and 12 and then climb in turn.
  while (!team.empty()) {
    const auto lowest =
        std::ranges::min_element(team, {}, [this](int role) { return Growth::RoleOf(me_, role)->level; });
    if (!Ask(&ReqRole::LevelUpBy, *lowest, 1)) team.erase(lowest);
  }
  constexpr int kOthersToo = 40;
  if (Level() >= kOthersToo)
    for (const Rec<PlayerRole>& role : List<PlayerRole>(me_.extra->fighters))
      Ask(&ReqRole::LevelUpBy, role->roleId, 400);
}

void Gamer::RaiseEquipmentAndSkills() {  // the lowest one first, skills a little later
  struct Thing {
    int role, kind, place;  // kind 0: the skill at that place
  };
  std::vector<Thing> things;
  for (int role : Team()) {
    for (int kind = 1; kind <= Growth::kKinds; ++kind) things.push_back({role, kind, 0});
    for (int place = 0; place < Growth::kSkills; ++place)
      if (Growth::SkillOpen(*Growth::RoleOf(me_, role), place)) things.push_back({role, 0, place});
  }
  // Sets the order of raising: a skill of level 10 counts as 12 at place 0 and as 13.5 elsewhere,
  // so equipment is brought up to those levels first.
  auto level = [this](const Thing& thing) {
    if (thing.kind) return 1. * Growth::Equip(me_, thing.role, thing.kind).level;
    return 2 + (thing.place ? 1.15 : 1) * Growth::SkillLevel(*Growth::RoleOf(me_, thing.role), thing.place);
  };
  auto raise = [this](const Thing& thing) {
    if (thing.kind) return !!Ask(&ReqRoleEquip::UpLevel, thing.role, thing.kind, 0);
    const int skill = Growth::SkillId(*Growth::RoleOf(me_, thing.role), thing.place);
    return !!Ask(&ReqRole::UpSkillLevel, thing.role, skill, 1);
  };
  while (!things.empty()) {
    const auto lowest = std::ranges::min_element(things, {}, level);
    if (!raise(*lowest)) things.erase(lowest);
  }
}

// Cards that nobody needs for her grade become the power for it.
void Gamer::Strengthen() {
  if (Closed("strengthen")) return;
  // One entry for each copy, so a pack of three cards adds its id three times.
  List<int32_t> cards;
  for (const Rec<Pack>& pack : me_.extra->packList)
    if (ItemIds::IsWholeRoleCard(pack->goodsId) && !InTeam(ItemIds::RoleOfCard(pack->goodsId)))
      for (int i = 0; i < pack->goodsCount; ++i) cards.push_back(pack->goodsId);
  if (!cards.empty()) Ask(&ReqRoleStrengthen::ExchangeRolePower, 0, cards);
  for (int role : Team()) {
    Ask(&ReqRoleStrengthen::FreeStrengthenRole, role);
    while (Ask(&ReqRoleStrengthen::StrengthenRole, role, true)) {}
    while (Ask(&ReqRoleStrengthen::LionStrength, role)) {}
  }
}
}  // namespace server
