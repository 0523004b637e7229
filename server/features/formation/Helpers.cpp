/*
 * Keeps a list of characters that a player may borrow for a battle, and puts the chosen one into
 * his team. Renew fills the list from friends and strangers, OnTrial adds a character for a
 * limited time, and Join looks up the chosen id and marks the helper as used. They share
 * me.extra->helpList. The end of a trial is kept apart in milliseconds under kTrialEnds, while
 * lastTime in the entry holds seconds and, when above 0, marks it as a trial.
 */
#include "server/features/formation/Helpers.h"

#include "server/features/social/Friends.h"
#include "server/game/Battle.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"
#include "server/game/Rules.h"

namespace server {
namespace {
constexpr int kEachDay = 6, kFriendsEachDay = 3, kGuideLevel = 10;
constexpr const char* kTrialEnds = "helpers.trialEnds";
// The newbie guide's helpers, as the client shows them: character and grade.
constexpr struct {
  int64_t playerId;
  int roleId, rebirth;
} kGuided[] = {{-8, 5, 0}, {-9, 6, 0}, {-10, 21, 5}};

Rec<TinyPlayerRole> Tiny(const PlayerRole& role) {
  auto tiny = New<TinyPlayerRole>();
  tiny->roleId = role.roleId, tiny->level = role.level, tiny->rebirth = role.rebirth;
  tiny->fighting = role.attr->fighting, tiny->starType = role.starType;
  return tiny;
}

// His strongest character, as she fights beside somebody of that level: not so far above him that he has nothing to do.
Rec<FriendHelpInfo> Offer(const Account& who, int besideLevel, bool isFriend) {
  constexpr int kAbove = 5, kLevelsForGrade = 12;
  const List<PlayerRole>& roles = who.extra->fighters;
  auto strongest = std::ranges::max_element(roles, {}, [](auto& r) { return r->attr->fighting; });
  if (strongest == roles.end()) return nullptr;
  auto offer = New<FriendHelpInfo>();
  const Player& p = *who.player;
  offer->playerId = who.id, offer->name = p.name, offer->vipLevel = p.vipLevel, offer->level = p.level;
  offer->head = p.head, offer->isFriend = isFriend;
  // A strongest character of level 90 and grade 9 beside level 30 is offered at level 35 and grade
  // 2, because 35 / 12 is 2.
  const int level = std::min((*strongest)->level, besideLevel + kAbove);
  const Rec<PlayerRole> role =
      Rules::MakeRole((*strongest)->roleId, level, std::min((*strongest)->rebirth, level / kLevelsForGrade));
  offer->role = Tiny(role ? *role : **strongest);
  return offer;
}

// Each day others: some friends, and those of a dozen strangers who are nearest to his level. Who is on trial stays.
void Renew(Account& me) {
  constexpr int kLookedAt = 12;
  const int day = static_cast<int>(Days::Today());
  std::vector<std::unique_ptr<Account>> others;
  for (int i = 0; i < kLookedAt; ++i) {
    // Strangers are picked one per twelfth of the id range, which spreads them over it.
    const int span = static_cast<int>(Others::kLast - Others::kFirst) / kLookedAt;
    others.push_back(Others::Make(me.world, Others::kFirst + i * span + Others::Pick(me.id, day + i, 0, span)));
  }
  std::ranges::sort(others, {}, [&](auto& other) { return std::abs(other->player->level - me.player->level); });
  List<FriendHelpInfo> list = me.extra->helpList;
  // An entry on trial carries a negative id, so it stays, and it takes up one of the six places
  // below.
  list.RemoveIf([](auto& h) { return h->playerId > 0; });
  const List<PlayerFriendInfo> friends = Friends::Of(me);
  // The day moves the starting point: with five friends, day 101 begins at index 1 and day 102 at
  // index 2. Without friends the loop doesn't run, so there is no division by 0.
  const int helping = std::min(friends.size(), kFriendsEachDay);
  for (int i = 0; i < helping; ++i)
    if (auto offer = Offer(*me.world.Find(friends[(day + i) % friends.size()]->playerId), me.player->level, true))
      list.push_back(offer);
  for (auto& other : others)
    if (list.size() < kEachDay && !list.Find([&](auto& h) { return h->playerId == other->id; }))
      if (auto offer = Offer(*other, me.player->level, false)) list.push_back(offer);
  me.extra->helpList = list;
  me.pushes.PushFriendHelp(list);
}

bool IsOnTrial(const Rec<FriendHelpInfo>& helper) { return helper->lastTime > 0; }

const NewDay others([](Account& me, int) { Renew(me); });
const EverySecond trials([](Account& me) {
  if (!me.extra->helpList.Find(&IsOnTrial) || me.kept.Get<int64_t>(kTrialEnds) > World::Now()) return;
  me.extra->helpList.RemoveIf(&IsOnTrial);
  me.pushes.PushFriendHelp(me.extra->helpList);
  me.world.Changed(me);
});
const Feature helpers([](Functions&) {}, [](Account& me, Prepared) { Renew(me); }, 50);
}  // namespace

void Helpers::Join(Account& me, TeamPosInfo& team, int64_t friendId) {
  // These are not looked up in his list and get no mark, so the guide can use them repeatedly.
  for (auto& guided : kGuided)
    if (guided.playerId == friendId) {
      if (auto role = Rules::MakeRole(guided.roleId, kGuideLevel, guided.rebirth)) Battle::Join(team, *role);
      return;
    }
  Rec<FriendHelpInfo> helper = me.extra->helpList.Find([&](auto& h) { return h->playerId == friendId; });
  const bool onTrial = friendId == -me.id;
  // Others help once until the list is renewed; the one on trial skips both this test and the mark
  // below.
  if (!helper || (helper->isHelp && !onTrial)) return;
  if (auto role = Rules::MakeRole(helper->role->roleId, helper->role->level, helper->role->rebirth))
    Battle::Join(team, *role);
  if (onTrial) return;
  helper->isHelp = true;
  me.pushes.PushFriendHelpOne(helper);
}

Rec<FriendHelpInfo> Helpers::OnTrial(Account& me, int roleId, int rebirth, int seconds) {
  const Rec<PlayerRole> role = Rules::MakeRole(roleId, me.player->level, rebirth);
  if (!role) return nullptr;
  Rec<FriendHelpInfo> offer = Offer(me, me.player->level, false);
  offer->playerId = -me.id, offer->head = roleId, offer->lastTime = seconds;
  offer->role = Tiny(*role);
  // There is one end time per player, so a new trial also replaces the old entry in the list.
  // 1000LL makes the product 64 bits wide.
  me.kept.Get<int64_t>(kTrialEnds) = World::Now() + seconds * 1000LL;
  me.extra->helpList.RemoveIf(&IsOnTrial);
  me.extra->helpList.push_back(offer);
  me.pushes.PushFriendHelp(me.extra->helpList);
  return offer;
}

void Helpers::LookAtTrial(Account& me) {
  // Whole seconds, rounded down. With less than one left the entry is removed rather than set to
  // 0, since IsOnTrial goes by lastTime above 0 and could not find it afterwards.
  const int64_t left = (me.kept.Get<int64_t>(kTrialEnds) - World::Now()) / 1000;
  if (left <= 0) {
    me.extra->helpList.RemoveIf(&IsOnTrial);
    return;
  }
  if (auto onTrial = me.extra->helpList.Find(&IsOnTrial)) onTrial->lastTime = static_cast<int32_t>(left);
}
}  // namespace server
