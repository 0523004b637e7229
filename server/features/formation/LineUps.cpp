/*
 * Checks and stores which characters and pets a player sends to fight. Attack and defence both
 * pass through SaveTeam, and the guide's lessons change a copy of the attack line-up and save it
 * the same way. A flag under "defence.follows" ties the two together: while it is set, a saved
 * attack is copied to the defence, and saving a defence clears it. A line-up that fails the checks
 * gets the answer false and is not stored.
 */
#include "server/features/formation/LineUps.h"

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

bool& DefenceFollows(Account& me) { return me.kept.Get<bool>("defence.follows"); }

template <class Owned>
bool Fits(const List<int32_t>& ids, const Owned& owned) {
  // A 0 is an empty place and may repeat; another id passes once, since its second insert fails.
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
bool SaveAttack(Account& me, const List<int32_t>& roles) {
  if (!SaveTeam(me, me.extra->playerDefaultRole->rIds, roles)) return false;
  LineUps::LookAtDefence(me);
  return true;
}
bool SaveDefence(Account& me, const List<int32_t>& roles) {
  if (!SaveTeam(me, me.extra->playerDefendRole->rIds, roles)) return false;
  DefenceFollows(me) = false;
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
    // Cleared from her old place first, or Fits would see her twice; whoever stood on the new
    // place drops out. Moving 3 to place 1 and 2 to place 2 turns {2, 3, 0, 0, 0, 0} into {0, 3,
    // 2, 0, 0, 0}.
    for (int32_t& before : roles)
      if (before == drag.role) before = 0;
    roles[drag.place] = drag.role;
  }
  return SaveAttack(me, roles);
}

const Feature lineUps(
    [](Functions& f) {
      f.On(&ReqBattle::SaveBattleArray, [](Account& me, const List<int32_t>& roles, const List<int32_t>& gems) {
        // The number of gems is tested before SaveAttack, because that already writes the line-up
        // when it succeeds.
        if (gems.size() > kPlaces || !SaveAttack(me, roles)) return false;
        me.extra->playerDefaultRole->gIds = gems;
        return true;
      });
      f.On(&ReqBattle::SaveBattleDefendTeam, &SaveDefence);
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
        // With no place to drag her to, the lesson succeeds if she is in the team already.
        return place < 0 ? team.Contains(Newcomer::kRole) : SaveDrags(me, {{Newcomer::kRole, place}});
      });
    },
    [](Account& me, Prepared) { DefenceFollows(me) = true; });
}  // namespace

void LineUps::LookAtDefence(Account& me) {
  const List<int32_t>& attack = me.extra->playerDefaultRole->rIds;
  const Rec<PlayerDefendRole>& defence = me.extra->playerDefendRole;
  // Fewer than two in the defence switch the following back on, and it stays on until a defence is
  // saved. A saved defence of one character therefore lasts until the next call, which a saved
  // attack makes.
  const bool alone = std::ranges::count_if(defence->rIds, [](int id) { return id != 0; }) < 2;
  DefenceFollows(me) = DefenceFollows(me) || alone;
  if (!DefenceFollows(me) || defence->rIds == attack) return;
  defence->rIds = attack;
  me.pushes.PlayerDefendRole(defence);
}
}  // namespace server
