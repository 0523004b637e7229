/*
 * Answers what one player may look up about another: profile, rank, relation, and a single
 * character with equipment and ring. The requests find the other account through Need, which
 * refuses an id without an account or player, so the code after it can use the player directly.
 * The two requests with a relation differ only in the team they show, the default or the defending
 * one.
 */
#include "requests/ReqRank.h"
#include "requests/ReqRole.h"
#include "server/features/pvp/Ladder.h"
#include "server/features/social/Friends.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Others.h"

// What anybody sees of anybody.
namespace server {
namespace {
constexpr int kNobody = 10152;

Account& Need(Account& me, int64_t playerId) {
  Account* other = me.world.Find(playerId);
  if (!other || !other->player) throw Refused{kNobody, ""};
  return *other;
}

Rec<OtherPlayer> Seen(Account& me, int64_t id) {
  Rec<OtherPlayer> seen = Others::Profile(Need(me, id));
  // The rank is not taken from the profile; it is asked of the arena's ladder.
  seen->rank = Arena(me, Ladder::kArena).Rank(id);
  return seen;
}
Rec<OtherPlayerAndFriend> WithRelation(Account& me, int64_t id, const List<int32_t>& team) {
  const Account& other = Need(me, id);
  auto seen = New<OtherPlayerAndFriend>();
  // Copies only the part that both types share. Rank and state are set afterwards, as this
  // assignment would overwrite a rank set earlier.
  static_cast<OtherPlayer&>(*seen) = *Others::Profile(other, team);
  seen->rank = Arena(me, Ladder::kArena).Rank(id);
  seen->state = Friends::RelationOf(me, id);
  return seen;
}

const Feature card([](Functions& f) {
  f.On(&ReqRank::QueryInfo, &Seen);
  f.On(&ReqRank::QueryOtherPlayerAndFriend,
       [](Account& me, int64_t id) { return WithRelation(me, id, Need(me, id).extra->playerDefaultRole->rIds); });
  f.On(&ReqRank::QueryOtherPlayerAndFriendDefend,
       [](Account& me, int64_t id) { return WithRelation(me, id, Need(me, id).extra->playerDefendRole->rIds); });
  f.On(&ReqRole::QueryOneRole, [](Account& me, int64_t playerId, int roleId) {
    const Account& who = Need(me, playerId);
    const PlayerExtra& his = *who.extra;
    List<RoleEquip> equipment;
    // The list holds the pieces of all his characters, so those of the wanted one are picked out.
    for (const Rec<RoleEquip>& piece : his.roleEquipList)
      if (piece->roleId == roleId) equipment.push_back(piece);
    return std::tuple(Growth::RoleOf(who, roleId), equipment, Growth::SeenRing(who, roleId));
  });
});
}  // namespace
}  // namespace server
