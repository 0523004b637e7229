/*
 * Keeps a player's three teams for attack and for defence, heroes and pets, as texts of ids with
 * commas. Saved holds what was put together and leaves the rest empty; Of copies it and lets Deal
 * fill the gaps from whoever the player has now. Heroes, Pet and Fighting all read through Of. For
 * the server's own players Of first recruits characters and deals them into the saved record
 * itself, so that their teams stay.
 */
#include "server/game/SuperTeams.h"

#include <set>

#include "engine/Texts.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqSuperPvp.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Others.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

namespace server {
namespace {
using Teams = PlayerSuperPvpTeams;
using Text = std::string Teams::*;
// The order of the rows matters: Save takes row type - 1, the readers take the side, plus kPets
// for pets, and Deal divides the row by kPets to tell heroes (0, 1) from pets (2, 3).
constexpr Text kTexts[][SuperTeams::kTeams] = {
    // by the type that a save names, less one
    {&Teams::heroAttackTeams1, &Teams::heroAttackTeams2, &Teams::heroAttackTeams3},
    {&Teams::heroDefendTeams1, &Teams::heroDefendTeams2, &Teams::heroDefendTeams3},
    {&Teams::petAttackTeams1, &Teams::petAttackTeams2, &Teams::petAttackTeams3},
    {&Teams::petDefendTeams1, &Teams::petDefendTeams2, &Teams::petDefendTeams3}};
constexpr int kPets = 2;  // how far behind the heroes they stand above

constexpr int kAll = SuperTeams::kTeams * SuperTeams::kPlaces;

// What he has put together. Whatever he has not is empty.
Teams& Saved(Account& who) {
  // This reference stays good while other names are fetched and dropped below, since each thing on
  // the shelf has its own memory.
  auto& saved = who.kept.Get<Rec<Teams>>("superTeams.saved");
  if (saved) return *saved;
  // An earlier server also stored what it had dealt by itself: the same teams for attack and defence.
  const Rec<Teams> stored = who.kept.Get<Rec<Teams>>("superTeams");
  // The record lives on through `stored`. With the old name gone and `saved` set, this is done
  // only once.
  who.kept.Drop("superTeams");
  saved = stored ? stored : New<Teams>();
  // Their attack and defence are alike because Of deals them so; cleared, they would be recruited
  // anew.
  if (Others::Is(who.id)) return *saved;
  for (int first : {0, kPets}) {
    const auto same = [&](Text attack, Text defence) { return (*saved).*attack == (*saved).*defence; };
    // Only if all three teams are alike do they count as dealt. One difference keeps both sides,
    // and heroes and pets are judged apart.
    if (!std::ranges::equal(kTexts[first + SuperTeams::Attack], kTexts[first + SuperTeams::Defence], same)) continue;
    for (int side : {SuperTeams::Attack, SuperTeams::Defence})
      for (Text text : kTexts[first + side]) ((*saved).*text).clear();
  }
  return *saved;
}

// The server's own players have few who are strong, and power would not tell how these fight. They send as many as there
// are places, who together have about the same power.
List<PlayerRole> Recruits(Account& who) {
  int power = 0, level = who.player->level;
  // Summed up before anybody joins, so that the recruits do not raise their own measure.
  for (auto& role : who.extra->fighters) power += role->attr->fighting;
  List<PlayerRole> recruits;
  for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList()) {
    if (!row->display || Growth::RoleOf(who, row->id) || recruits.size() == kAll) continue;
    // Level 30 gives grade 2 and level 23 grade 1, so the grade sinks together with the level.
    constexpr int kLevelsOfGrade = 12;
    auto role = Rules::MakeRole(row->id, level, level / kLevelsOfGrade);
    // Goes down until one recruit has at most a kAll-th of the power, or level 1 is reached. The
    // level is not reset: the next recruit starts where this one ended.
    while (level > 1 && role->attr->fighting * kAll > power)
      --level, role = Rules::MakeRole(row->id, level, level / kLevelsOfGrade);
    Growth::Join(who, role);
    recruits.push_back(role);
  }
  return recruits;
}

// To each team that is empty, in turn.
void Deal(Teams& teams, List<PlayerRole> strongest, const List<PlayerPet>& pets) {
  std::ranges::sort(strongest, std::greater(), [](auto& r) { return r->attr->fighting; });
  std::string dealt[2][SuperTeams::kTeams];  // heroes, pets
  // The strongest go round the teams: the first gets ranks 0, 3, 6 and so on, the second 1, 4, 7.
  // Where characters run out, a 0 keeps the place.
  for (int i = 0; i < kAll; ++i)
    dealt[0][i % SuperTeams::kTeams] +=
        (i < SuperTeams::kTeams ? "" : ",") + std::to_string(i < strongest.size() ? strongest[i]->roleId : 0);
  for (int i = 0; i < SuperTeams::kTeams; ++i) dealt[1][i] = std::to_string(i < pets.size() ? pets[i]->petId : 0);
  // Only an empty text is filled. One of zeros counts as chosen and stays.
  for (int kind = 0; kind < static_cast<int>(std::size(kTexts)); ++kind)
    for (int i = 0; i < SuperTeams::kTeams; ++i)
      if (std::string& text = teams.*kTexts[kind][i]; text.empty()) text = dealt[kind / kPets][i];
}

bool Owns(const Account& me, int id) {
  return !!me.extra->fighters.Find([&](auto& r) { return r->roleId == id; });
}

// Somebody who is not his any more may stay in a text: he does not fight.
bool Save(Account& me, const std::string (&texts)[SuperTeams::kTeams], int type) {
  if (type < Teams::TEAM_TYPE_HERO_ATTACK || type > Teams::TEAM_TYPE_PET_DEFEND) return false;
  const bool heroes = type <= kPets;
  std::set<int> all;
  std::string clean[SuperTeams::kTeams];
  for (int i = 0; i < SuperTeams::kTeams; ++i) {
    std::vector<int> ids = Texts::Ints(texts[i]);
    // Missing places become 0 and surplus ids are cut off: a pet text "7,8" leaves 7.
    ids.resize(heroes ? SuperTeams::kPlaces : 1);
    // One set for all three teams, so nobody can stand in two of them. 0 is an empty place and may
    // repeat.
    for (int id : ids)
      if (id && !all.insert(id).second) return false;
    // A hero team needs at least one character of his own; a pet team may be empty.
    if (heroes && std::ranges::none_of(ids, [&](int id) { return Owns(me, id); })) return false;
    // No pet is written as "0", since Deal would fill an empty text.
    for (int id : ids) clean[i] += (clean[i].empty() ? "" : ",") + std::to_string(id);
  }
  // Written only when all three have passed, so a refused save changes nothing.
  for (int i = 0; i < SuperTeams::kTeams; ++i) Saved(me).*kTexts[type - 1][i] = clean[i];
  return true;
}

Rec<SuperPvpTeamInfo> Seen(Account& me, int64_t id) {
  Account* found = me.world.Find(id);
  if (!found || !found->player) throw Refused{30015, ""};
  Account& who = *found;
  // Comes before his characters are listed, because for one of the server's own players it may
  // bring in recruits.
  const Teams teams = SuperTeams::Of(who);
  auto seen = New<SuperPvpTeamInfo>();
  seen->name = who.player->name;
  seen->heroTeams1 = teams.heroDefendTeams1, seen->heroTeams2 = teams.heroDefendTeams2;
  seen->heroTeams3 = teams.heroDefendTeams3, seen->petTeams1 = teams.petDefendTeams1;
  seen->petTeams2 = teams.petDefendTeams2, seen->petTeams3 = teams.petDefendTeams3;
  seen->fighting1 = SuperTeams::Fighting(who, SuperTeams::Defence, 0);
  seen->fighting2 = SuperTeams::Fighting(who, SuperTeams::Defence, 1);
  seen->fighting3 = SuperTeams::Fighting(who, SuperTeams::Defence, 2);
  for (const Rec<PlayerRole>& role : who.extra->fighters) {
    auto tiny = New<SuperTinyRole>();
    tiny->roleId = role->roleId, tiny->level = role->level, tiny->rebirth = role->rebirth;
    seen->superTinyRoles.push_back(tiny);
  }
  seen->playerPets = who.extra->petList;
  return seen;
}

const Feature teams([](Functions& f) {
  f.On(&ReqSuperPvp::QuerySelfTeams, [](Account& me) { return New<Teams>(SuperTeams::Of(me)); });
  f.On(&ReqSuperPvp::SaveTeams, [](Account& me, const std::string& a, const std::string& b, const std::string& c,
                                   int type) { return Save(me, {a, b, c}, type); });
  f.On(&ReqSuperPvp::QueryTeams, &Seen);
  f.On(&ReqLeagueTrial::QueryTeams, &Seen);
});
}  // namespace

PlayerSuperPvpTeams SuperTeams::Of(Account& who) {
  Teams& saved = Saved(who);
  // Afterwards the first text is not empty any more, so recruiting happens once.
  if (Others::Is(who.id) && saved.heroAttackTeams1.empty()) Deal(saved, Recruits(who), who.extra->petList);
  // A copy: what is dealt to a real player is not saved and follows his characters as they change.
  Teams teams = saved;
  Deal(teams, who.extra->fighters, who.extra->petList);
  return teams;
}
List<int32_t> SuperTeams::Heroes(Account& who, Side side, int team) {
  const std::vector<int> ids = Texts::Ints(Of(who).*kTexts[side][team]);
  return {ids.begin(), ids.end()};
}
int SuperTeams::Pet(Account& who, Side side, int team) {
  const int id = Texts::ToInt(Of(who).*kTexts[kPets + side][team]);
  // A pet that he no longer has gives 0, while Heroes passes on the ids as they are written.
  return who.extra->petList.Find([&](auto& pet) { return pet->petId == id; }) ? id : 0;
}
int SuperTeams::Fighting(Account& who, Side side, int team) { return Growth::Power(who, Heroes(who, side, team)); }
int SuperTeams::Fighting(Account& who, Side side) {
  return Fighting(who, side, 0) + Fighting(who, side, 1) + Fighting(who, side, 2);
}
}  // namespace server
