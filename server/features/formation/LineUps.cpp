#include "config/Newcomer.h"
#include "requests/ReqBattle.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPet.h"
#include "server/features/guide/Guide.h"
#include "server/game/Feature.h"

// Who fights: the attack line-up, the defence, and the pets that come along. Only what the player owns, and nobody twice.
namespace server {
namespace {
constexpr int kPlaces = 6;

template <class Owned>
bool Fits(const List<int32_t>& ids, const Owned& owned) {
  std::set<int> placed;
  return ids.size() <= kPlaces &&
         std::ranges::all_of(ids, [&](int id) { return !id || (placed.insert(id).second && owned(id)); });
}

bool SaveTeam(Account& me, List<int32_t>& saved, List<int32_t> roles) {
  auto owned = [&](int id) {
    return static_cast<bool>(me.extra->fighters.Find([id](auto& r) { return r->roleId == id; }));
  };
  const bool anybody = std::ranges::any_of(roles, [](int id) { return id != 0; });
  if (!anybody || !Fits(roles, owned)) return false;
  roles.resize(kPlaces);
  saved = roles;
  return true;
}

bool SavePets(Account& me, const List<int32_t>& pets) {
  auto owned = [&](int id) {
    return static_cast<bool>(me.extra->petList.Find([id](auto& p) { return p->petId == id; }));
  };
  if (!Fits(pets, owned)) return false;
  me.extra->playerDefaultRole->pIds = pets;
  return true;
}

// The newbie guide's lessons say by themselves who was dragged where.
struct Drag {
  int role, place;
};
bool SaveDrags(Account& me, std::initializer_list<Drag> drags) {
  List<int32_t> roles = me.extra->playerDefaultRole->rIds;
  roles.resize(kPlaces);
  for (const Drag& drag : drags) {
    for (int32_t& before : roles)
      if (before == drag.role) before = 0;
    roles[drag.place] = drag.role;
  }
  return SaveTeam(me, me.extra->playerDefaultRole->rIds, roles);
}

const Feature lineUps([](Functions& f) {
  f.On(&ReqBattle::SaveBattleArray, [](Account& me, const List<int32_t>& roles, const List<int32_t>& gems) {
    PlayerDefaultRole& team = *me.extra->playerDefaultRole;
    if (gems.size() > kPlaces || !SaveTeam(me, team.rIds, roles)) return false;
    team.gIds = gems;
    return true;
  });
  f.On(&ReqBattle::SaveBattleDefendTeam,
       [](Account& me, const List<int32_t>& roles) { return SaveTeam(me, me.extra->playerDefendRole->rIds, roles); });
  f.On(&ReqPet::SaveBattleArray, &SavePets);
  f.On(&ReqGuide::FirstSavePetBattleArray, &SavePets);
  f.On(&ReqGuide::SaveBattleArray, [](Account& me) {
    const bool saved = SaveDrags(me, {{3, 1}, {2, 2}});
    if (saved) Guide::Reach(me, 3);
    return saved;
  });
  f.On(&ReqGuide::SaveBattleChenSS, [](Account& me) {
    const List<int32_t>& team = me.extra->playerDefaultRole->rIds;
    const int place = Newcomer::PlaceIn(team);
    return place < 0 ? team.Contains(Newcomer::kRole) : SaveDrags(me, {{Newcomer::kRole, place}});
  });
});
}  // namespace
}  // namespace server
