/*
 * Makes the mishaps of doll houses, and lets owners sweep up and others help, for awards. New
 * events need no timer: Of adds those that have come due whenever somebody looks at a house, so
 * the list has to be reached through it. A request goes through OwnerOf and Need before anything
 * is changed, and Remove takes an event away together with its list of invited friends. The
 * server's own players, once invited, come a minute later by way of Later. The state lies in the
 * kept values of each account, and BeginDay must run before the counts of a day are read.
 */
#include "server/features/house/Events.h"

#include "entities/DollHouseEvent.h"
#include "entities/DollHouseEventInfo.h"
#include "entities/DollHouseInviteInfo.h"
#include "entities/DollHouseRedPointInfo.h"
#include "requests/ReqDollHouseEvent.h"
#include "server/features/house/CoinTree.h"
#include "server/features/house/HouseLog.h"
#include "server/features/social/Friends.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"

namespace server {
namespace {
enum Type { Dirt = 1, Broken };
enum Code { Unknown = 150001, NotYours = 150003, InvitedAlready = 150004, NoMoreHelps = 150010 };
// kMost is both the most events that a player's house holds and the helps per day where a VIP
// level has no row. kNumbers and kNeighbours are bases of packed numbers: the number of an event
// stays below the first, and the ids of the server's own players have to stay below the second.
constexpr int kMost = 5, kNumbers = 1'000'000, kNeighbours = 1000;
constexpr int64_t kNextOne = 30 * Days::kMinute, kComesAfter = Days::kMinute;
constexpr const char *kHelps = "house.helps", *kInvited = "house.invited", *kComes = "house.comes";

const Rec<DollHouseEvent>& KindOf(const DollHouseEventInfo& event) {
  const List<DollHouseEvent>& rows = Rows<DollHouseEvent>();
  for (auto& row : rows)
    if (row->type == event.eventType && row->iconId == event.iconid) return row;
  // An event whose type and icon match no row is treated as the first one, so the table must not
  // be empty here.
  return rows[0];
}

// Its number tells whose it is.
void Happen(Account& owner, List<DollHouseEventInfo>& events) {
  int32_t& number = owner.kept.Get<int32_t>("house.lastEvent");
  const List<DollHouseEvent>& rows = Rows<DollHouseEvent>();
  // Kinds follow each other in table order; the server's own players begin at a place that depends
  // on their id. An empty table would divide by zero, which Of prevents by allowing no events
  // then.
  const Rec<DollHouseEvent>& row = rows[((Others::Is(owner.id) ? owner.id : 0) + number++) % rows.size()];
  auto event = New<DollHouseEventInfo>();
  // The number has already gone up here: the first event of owner 1234 is 1234 * 1000000 + 1 =
  // 1234000001, from which OwnerOf gets 1234 by dividing.
  event->playerId = owner.id, event->eventId = owner.id * kNumbers + number % kNumbers;
  event->eventType = row->type, event->iconid = row->iconId, event->eventHouseId = 1;
  events.push_back(event);
}

// What has happened in a house until now: something every half hour, as long as there is room. The server's own players
// keep theirs tidier.
List<DollHouseEventInfo>& Of(Account& owner) {
  auto& events = owner.kept.Get<List<DollHouseEventInfo>>("house.events");
  int64_t& last = owner.kept.Get<int64_t>("house.lastEventAt");
  // A house that is looked at for the first time starts 90 minutes back, so three events are due
  // at once, or fewer if the limit is lower.
  if (!last) last = World::Now() - 3 * kNextOne;
  const int most = owner.id == Others::kSampleHouse || Rows<DollHouseEvent>().empty() ? 0
                   : Others::Is(owner.id) ? Others::Pick(owner.id, static_cast<int>(Days::Today()), 0, 4)
                                          : kMost;
  // The clock moves in whole half hours, so after 70 minutes two events have come and the
  // remaining 10 minutes count towards the next.
  for (; World::Now() - last >= kNextOne; last += kNextOne) {
    // Time during which the house was full is thrown away; otherwise a house swept after a long
    // absence would fill up again at once.
    if (events.size() >= most) return last = World::Now(), events;
    Happen(owner, events);
    owner.world.Changed(owner);
  }
  return events;
}

Account& OwnerOf(Account& me, int64_t eventId) {
  const int64_t id = eventId / kNumbers;
  Account* owner = id == me.id ? &me : me.world.Find(id);
  if (!owner || !owner->player) throw Refused{Unknown, ""};
  return *owner;
}
// What is due is added before the search. An event that somebody else has handled already is
// refused like one that never existed.
Rec<DollHouseEventInfo> Need(Account& owner, int64_t eventId) {
  if (auto event = Of(owner).Find([&](auto& e) { return e->eventId == eventId; })) return event;
  throw Refused{Unknown, ""};
}
// The event is still read after it has left the list, so pass a Rec of one's own and no reference
// into that list.
void Remove(Account& owner, const Rec<DollHouseEventInfo>& event) {
  Of(owner).Remove(event);
  owner.kept.Drop(kInvited + std::to_string(event->eventId));
  owner.world.Changed(owner);
}

// With 5 helps a day and 3 used, 2 are left; the floor of 0 covers a limit that has become smaller
// than what was used.
int HelpsLeft(Account& me) {
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
  return std::max(0, (vip ? vip->dollhouseEventCount : kMost) - me.kept.Get<int32_t>(kHelps));
}

// Somebody helps in another one's house: both get their part, and both can read it.
List<Award> Help(Account& helper, Account& owner, const Rec<DollHouseEventInfo>& event) {
  // Nothing is counted against the helper's day here: Handle does that, so a neighbour who comes
  // by himself has no limit.
  const Rec<DollHouseEvent>& row = KindOf(*event);
  const List<Award> his = owner.GiveText(row->helpedAward), mine = helper.GiveText(row->helpAward);
  // The log shows the first award of each side, even if the text gave several.
  HouseLog::Note(helper, owner,
                 {.kind = event->eventType == Broken ? HouseLog::Repaired : HouseLog::Cleaned,
                  .helped = mine.empty() ? nullptr : mine[0],
                  .owner = his.empty() ? nullptr : his[0]});
  Remove(owner, event);
  return mine;
}

List<Award> Handle(Account& me, int64_t eventId) {
  HouseEvents::BeginDay(me);
  Account& owner = OwnerOf(me, eventId);
  // Looked up before a help is counted, so a request for an event that is gone costs nothing.
  const Rec<DollHouseEventInfo> event = Need(owner, eventId);
  if (owner.id != me.id) {
    if (!HelpsLeft(me)) throw Refused{NoMoreHelps, ""};
    ++me.kept.Get<int32_t>(kHelps);
    me.Did(Deed::HelpedFriend);
    return Help(me, owner, event);
  }
  // In one's own house a broken thing is refused, while a helper may deal with both kinds.
  if (event->eventType == Broken) throw Refused{NotYours, ""};
  const List<Award> awards = me.GiveText(KindOf(*event)->selfAward);
  Remove(me, event);
  return awards;
}

// --- Friends who are asked to repair something

List<int64_t>& Invited(Account& me, int64_t eventId) {
  return me.kept.Get<List<int64_t>>(kInvited + std::to_string(eventId));
}

List<PlayerFriendInfo> InviteList(Account& me, int64_t eventId) {
  if (OwnerOf(me, eventId).id != me.id) throw Refused{NotYours, ""};
  Need(me, eventId);
  List<PlayerFriendInfo> all;
  for (auto& own : Friends::Of(me)) {
    // A copy, so that the status for this one event does not get into the record that came from
    // Friends. 0 means already asked, 1 that he can still be asked.
    all.push_back(New<PlayerFriendInfo>(*own));
    all.back()->inviteStatus = Invited(me, eventId).Contains(own->playerId) ? 0 : 1;
  }
  return all;
}
// The server's own players ask one of three friends.
bool AsksFor(const Account& me, const Account& owner, int64_t eventId) {
  // The sum is fixed for each pair: owner 12 asks player 3000, since 3012 divides by three, and
  // does so for whatever is broken there.
  return owner.kept.Copy<List<int64_t>>(kInvited + std::to_string(eventId)).Contains(me.id) ||
         (Others::Is(owner.id) && (owner.id + me.id) % 3 == 0);
}
bool Invite(Account& me, int64_t eventId, int64_t playerId) {
  if (OwnerOf(me, eventId).id != me.id) throw Refused{NotYours, ""};
  Need(me, eventId);
  // Somebody who is no friend gives a plain false, while asking the same friend twice is refused
  // with a code.
  if (Friends::RelationOf(me, playerId) != PlayerFriendConst::STATE_FRIEND) return false;
  List<int64_t>& invited = Invited(me, eventId);
  if (invited.Contains(playerId)) throw Refused{InvitedAlready, ""};
  invited.push_back(playerId);
  // One number carries both: event 7 and player 42 become 7042, which is split again when the
  // visit is due. The owner's id can be left out, because the visit is kept with the inviter,
  // whose event it is.
  if (Others::Is(playerId)) Later::Will(me, kComes, eventId % kNumbers * kNeighbours + playerId, kComesAfter);
  return true;
}
const EverySecond neighbours([](Account& me) {
  const int64_t coming = Later::Who(me, kComes);
  if (!coming) return;
  // Another friend may have been quicker; then the event is gone and the visit comes to nothing.
  const auto event = Of(me).Find([&](auto& e) { return e->eventId % kNumbers == coming / kNeighbours; });
  if (event) Help(*me.world.Find(coming % kNeighbours), me, event);
});
const RedPoints dots([](Account& me, RedPointInfo& shows) {
  const List<PlayerFriendInfo> friends = Friends::Of(me);
  shows.hasSOSFriend = std::ranges::any_of(friends, [](auto& f) { return f->sosStatus != 0; });
});

const Feature events([](Functions& f) {
  f.On(&ReqDollHouseEvent::GetEvent, [](Account& me, int64_t id) {
    HouseEvents::BeginDay(me);
    Account* owner = id == me.id ? &me : me.world.Find(id);
    if (!owner || !owner->player) throw Refused{Unknown, ""};
    auto helps = New<DollHouseInviteInfo>();
    const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
    // nowCount is what is left of the day's helps, not what has been used.
    helps->playerId = id, helps->maxCount = vip ? vip->dollhouseEventCount : kMost, helps->nowCount = HelpsLeft(me);
    auto dots = New<DollHouseRedPointInfo>();
    // News of the mailbox is told in one's own house only.
    dots->log = id == me.id && HouseLog::HasNews(me);
    dots->friend_ = me.extra->lastingInfo->redPointInfo->hasSOSFriend != 0;
    dots->watering = CoinTree::CanWater(me, *owner);
    return std::tuple(Of(*owner), helps, dots);
  });
  f.On(&ReqDollHouseEvent::HandleEvent, &Handle);
  f.On(&ReqDollHouseEvent::InviteList, &InviteList);
  f.On(&ReqDollHouseEvent::Invite, &Invite);
});
}  // namespace

// The strongest case wins: one broken thing without an invitation and one with it give 2, and dirt
// alone gives 0. Even this look can add events to the owner's house.
int HouseEvents::Calls(Account& me, Account& owner) {
  const List<DollHouseEventInfo>& events = Of(owner);
  int calls = 0;
  for (auto& event : events)
    if (event->eventType == Broken) calls = std::max(calls, AsksFor(me, owner, event->eventId) ? 2 : 1);
  return calls;
}

void HouseEvents::BeginDay(Account& who) {
  int64_t& day = who.kept.Get<int64_t>("house.day");
  // The exchange stores today and gives back the day of the last call, so the first call of a day
  // goes on to the drops and later ones stop here. A new count per day needs its key in the list
  // below.
  if (std::exchange(day, Days::Today()) == Days::Today()) return;
  for (const char* count : {kHelps, "tree.watered", "tree.helps", "tree.helped"}) who.kept.Drop(count);
}
}  // namespace server
