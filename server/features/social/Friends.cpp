/*
 * Keeps, for each player, a list of relations to other players, each with a state (applied,
 * pending, friend, rejected), and serves the client's friend requests from it. A request to a real
 * player is written on both sides: applied in the asker's list, pending in the other's. Agreeing
 * turns both into friends and deleting removes both. Energy, presents and friendly fights build on
 * those records. Passes each second and each new day let the server's own players accept, apply
 * and give. The records are shared by pointer, so a change through a filtered list reaches the
 * stored one.
 */
#include "server/features/social/Friends.h"
#include "engine/draw/TextLayout.h"
#include "requests/ReqPlayerFriend.h"
#include "server/features/house/Events.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

namespace server {
namespace {
using Friend = PlayerFriendInfo;
using Is = PlayerFriendConst;
enum Code { Full = 10024, HisFull = 10025, AreFriends = 10026, Waits = 10027, NoFriends = 10028, Given = 10029 };
enum MoreCodes { NothingToTake = 10030, TakenAll = 10031, NoRequest = 10033, NoMoreSlots = 10113, Gone = 10114 };
constexpr int64_t kAcceptsAfter = 4000, kApplies = 20'000;
constexpr int kVipToGive = 6, kFirstSlots = 50, kMostAsking = 5, kRecommended = 12;
constexpr const char *kAccept = "friends.accept", *kApply = "friends.apply";

// Everybody with whom the player has ever had to do; the relation's id is the other one's. Who is gone is left out wherever
// somebody looks, and is there again once his file can be read.
List<Friend>& All(Account& me) { return me.kept.Get<List<Friend>>("friends"); }
// The list is a copy, so the removal leaves the stored one alone. The records in it are still the
// stored ones, which is why GetAllEnergy can change them through this list.
List<Friend> With(Account& me, int state) {
  List<Friend> some = All(me);
  some.RemoveIf([&](auto& f) { return f->state != state || !me.world.Has(f->playerId); });
  return some;
}
// Null stands both for somebody never met and for somebody whose account is not in the world now,
// so callers treat the two alike.
Rec<Friend> Find(Account& me, int64_t id) {
  return me.world.Has(id) ? All(me).Find([&](auto& f) { return f->playerId == id; }) : nullptr;
}
// The caller picks the refusal's code: the same missing friend is NoFriends when deleting and Gone
// when giving.
Rec<Friend> Need(Account& me, int64_t id, int state, int code) {
  Rec<Friend> f = Find(me, id);
  if (!f || f->state != state) throw Refused{code, ""};
  return f;
}
// Refuses the player himself as well, so no request that passes here can make anybody his own
// friend or opponent.
Account& NeedPlayer(Account& me, int64_t id) {
  Account* other = me.world.Find(id);
  if (!other || !other->player || id == me.id) throw Refused{NoRequest, ""};
  return *other;
}

// A relation as clients see it: with what the other one is at present.
Rec<Friend> Shown(Account& me, const Rec<Friend>& relation) {
  // Find is not checked here: the id must belong to an account that has a player. With and
  // Strangers see to the account before they call this.
  Account& other = *me.world.Find(relation->playerId);
  const Player& p = *other.player;
  // These fields are overwritten in the record itself at each showing, so what they hold between
  // two showings may be out of date and nothing should be decided by it.
  relation->name = p.name, relation->sex = p.sex, relation->level = p.level, relation->vipLevel = p.vipLevel;
  relation->faceTotal = p.face, relation->faceLevel = p.faceLevel, relation->head = p.head,
  relation->headPlus = p.headPlus;
  // Calls for help are looked up for friends alone; in any other state the status is set to 0.
  relation->sosStatus = relation->state == Is::STATE_FRIEND ? HouseEvents::Calls(me, other) : 0;
  return relation;
}
// Moves the relation to the given state and makes it first if there is none. A new one starts with
// nothing to receive and the right to give; an existing one keeps both marks, so a mere change of
// state does not renew the day's gift.
Rec<Friend> Relation(Account& me, int64_t id, int state) {
  Rec<Friend> f = Find(me, id);
  if (!f) {
    f = New<Friend>();
    f->playerId = id, f->id = static_cast<int32_t>(id);
    f->receiveState = Is::EGS_NOT, f->giveState = Is::ERS_CAN;
    All(me).push_back(f);
  }
  // Set after the record went into the list, which works because list and f point to the same
  // record.
  f->state = state;
  me.world.Changed(me);
  return f;
}
// Clears one side only. Whoever ends a friendship must call it for both accounts, as Delete does,
// or the other one keeps a friend who no longer knows him.
void Forget(Account& me, int64_t id) {
  All(me).RemoveIf([id](auto& f) { return f->playerId == id; });
  me.world.Changed(me);
}
// Refreshes the records in place through the one-record Shown, so the list returned holds the same
// records as the stored list.
List<Friend> Shown(Account& me, int state) {
  const List<Friend> some = With(me, state);
  for (const Rec<Friend>& f : some) Shown(me, f);
  return some;
}
// Only friends whose accounts are there take a place; pending and applied relations do not. With a
// maximum of 50, a 50th friend still fits, as 49 < 50, and a 51st does not.
bool HasRoom(Account& me) { return With(me, Is::STATE_FRIEND).size() < me.player->friendCountMax; }
bool Shields(Account& me, int64_t id) { return me.kept.Get<List<int64_t>>("chat.shielded").Contains(id); }

// Writes the friendship into both lists and counts the deed for both. It checks neither room nor
// state: Agree and the pass each second do that before.
void Become(Account& a, Account& b) {
  for (auto [one, other] : {std::pair(&a, &b), std::pair(&b, &a)}) {
    const Rec<Friend> f = Relation(*one, other->id, Is::STATE_FRIEND);
    if (Others::Is(other->id)) f->receiveState = Is::EGS_UNCLAIMED;  // they give at once
    one->Did(Deed::MadeFriend);
  }
}
// One of the server's own players gets no pending entry; a note with the asker brings the answer
// later. With a real player who shields the asker nothing is written on his side, and the asker is
// not told: his own entry stays at applied.
void Ask(Account& from, Account& to) {
  if (Others::Is(to.id)) return Later::Will(from, kAccept, to.id, kAcceptsAfter);
  if (!Shields(to, from.id)) Relation(to, from.id, Is::STATE_PENDING);
}

// Takes a rejected request as well as a pending one. Both lists are checked for room before Become
// writes anything, so a refusal leaves both sides as they were.
bool Agree(Account& me, int64_t id) {
  const int state = Friends::RelationOf(me, id);
  if (state != Is::STATE_PENDING && state != Is::STATE_REJECT) throw Refused{NoRequest, ""};
  if (!HasRoom(me)) throw Refused{Full, ""};
  Account& other = NeedPlayer(me, id);
  if (!HasRoom(other)) throw Refused{HisFull, ""};
  Become(me, other);
  return true;
}
bool Accost(Account& me, int64_t id) {
  Account& other = NeedPlayer(me, id);
  const int state = Friends::RelationOf(me, id);
  if (state == Is::STATE_FRIEND) throw Refused{AreFriends, ""};
  if (state == Is::STATE_APPLY) throw Refused{Waits, ""};
  // Agree refuses any state but pending and rejected, so two players who each ask for the other
  // end up as friends without a second request crossing the first.
  if (state != Is::STATE_STRANGER) return Agree(me, id);  // he has asked already
  if (!HasRoom(me)) throw Refused{Full, ""};
  // The own entry must stand at applied, because the later acceptance by a server's own player
  // looks for exactly that state and does nothing without it.
  Relation(me, id, Is::STATE_APPLY);
  Ask(me, other);
  return true;
}
bool Reject(Account& me, int64_t id) {
  // The entry is kept as rejected and not removed, so that Agree can still find it until the new
  // day clears it.
  Need(me, id, Is::STATE_PENDING, NoRequest)->state = Is::STATE_REJECT;
  // The asker's applied entry goes at once. He counts as a stranger again and can ask anew, where
  // Accost would otherwise answer Waits.
  if (Account& other = NeedPlayer(me, id); Friends::RelationOf(other, me.id) == Is::STATE_APPLY) Forget(other, me.id);
  return true;
}
// Both entries vanish whole, not just their state, so each is a stranger to the other and may show
// up among the recommended again.
bool Delete(Account& me, int64_t id) {
  Need(me, id, Is::STATE_FRIEND, NoFriends);
  Account& other = NeedPlayer(me, id);
  Forget(me, id), Forget(other, me.id);
  return true;
}

// --- Energy: one point from each friend, so many a day. The client counts by itself, so dailyInfo is not pushed.

bool TakeEnergy(Account& me, Friend& f) {
  // False means either that this friend has nothing waiting or that the day's limit is reached.
  // GetEnergy tests the limit itself first, to refuse with the fitting code. The mark moves to
  // received, so the same gift does not pay twice.
  DailyInfo& today = *me.extra->dailyInfo;
  if (f.receiveState != Is::EGS_UNCLAIMED || today.friendEnergyCount >= Is::ENERY_GET_COUNT_MAX) return false;
  f.receiveState = Is::EGS_RECEIVE;
  ++today.friendEnergyCount;
  me.Give(Award::TYPE_PLAYER_ENERGY, 0, 1);
  return true;
}
// Who gave today: that counts also for a player whose day begins later, when he comes.
List<int64_t>& GaveToday(Account& me) {
  // The exchange stores today's number and hands back the one from the last call. If the list was
  // last used on day 100 and today is 101, the two differ and the list is emptied; a second call
  // on day 101 finds them equal and keeps it. Every use must go through here, or yesterday's
  // givers would count for today.
  List<int64_t>& gave = me.kept.Get<List<int64_t>>("friends.gave");
  if (std::exchange(me.kept.Get<int64_t>("friends.gaveOn"), Days::Today()) != Days::Today()) gave = {};
  return gave;
}
// False if this friend has had his point today. The giver's mark is renewed by the new day's pass.
bool GiveEnergy(Account& me, Friend& f) {
  if (f.giveState != Is::ERS_CAN) return false;
  f.giveState = Is::ERS_ALREADY;
  Account& other = NeedPlayer(me, f.playerId);
  // The gift is recorded twice. The mark lets a friend who is here take it at once; the note in
  // GaveToday survives when his own new day resets the marks, and sets it again. It is his account
  // that changed, so that one is reported.
  if (Rec<Friend> mine = Find(other, me.id)) mine->receiveState = Is::EGS_UNCLAIMED;
  GaveToday(other).push_back(me.id);
  me.world.Changed(other);
  me.Did(Deed::GaveEnergy);
  return true;
}

// --- Things

bool GiveItem(Account& me, int64_t id, int itemId) {
  Need(me, id, Is::STATE_FRIEND, Gone);
  // The table says which items may be given as presents, and its xvalue how many of each a day. An
  // item without a row is refused, like a giver below VIP level 6.
  const Rec<FuncConfig> row = XmlSysConfig::FuncConfigList().Find(
      [&](auto& r) { return r->xtype == FuncConfig::TYPE_PRESENT && r->xkey == itemId; });
  if (!row || me.player->vipLevel < kVipToGive) throw Refused{NoRequest, ""};
  List<ItemGiven>& today = me.extra->dailyInfo->dailyPresentGiven;
  // Counted by item and not by friend: with an xvalue of 3, three gifts of the same item use up
  // the day, whoever got them, while another item has its own count.
  Rec<ItemGiven> given = today.Find([&](auto& g) { return g->itemId == itemId; });
  if (!given) {
    given = New<ItemGiven>();
    given->itemId = itemId;
    today.push_back(given);
  }
  // Tested before the item is taken, so a refusal for the limit costs nothing.
  if (given->givenToday >= row->xvalue) throw Refused{Given, ""};
  me.Take(Award::TYPE_ITEM, itemId, 1);
  ++given->givenToday;
  me.DailyChanged();
  Mails::Send(NeedPlayer(me, id), {.title = "好友的礼物",
                                   .text = WithoutMarkup(me.player->name) + "送给你的礼物，请收下吧！",
                                   .awards = fmt::format("0,{},1", itemId),
                                   .sender = me.player->name});
  me.Did(Deed::GaveThing);
  return true;
}

// Sells one more friend slot at a time, up to friendMax of the player's VIP row, or 100 where
// there is no such row.
bool AddFriendCeiling(Account& me) {
  Player& p = *me.player;
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(p.vipLevel);
  if (p.friendCountMax >= (vip ? vip->friendMax : 2 * kFirstSlots)) throw Refused{NoMoreSlots, ""};
  // Which purchase this is, counted from the first 50 slots; the price goes up by 10 diamonds
  // after every five. With 50 slots it is purchase 1 and (1 + 4) / 5 = 1 makes 10 diamonds; with
  // 54 it is purchase 5, still 10; with 55 it is purchase 6 and (6 + 4) / 5 = 2 makes 20.
  const int purchase = p.friendCountMax - kFirstSlots + 1;
  me.Take(Award::TYPE_DIAMOND, 0, 10 * ((purchase + 4) / 5));
  ++p.friendCountMax;
  return true;
}

// The opponent has to be another player but not a friend. He brings the first pet of his list, or
// 0 if he has none. The kind given here must match the one NextFight uses to go on with the
// battle.
Rec<BattlePosInfo> StartFight(Account& me, int64_t id) {
  const Account& other = NeedPlayer(me, id);
  const int pet = other.extra->petList.empty() ? 0 : other.extra->petList[0]->petId;
  return RunningBattle::Begin(me, {.kind = "friend",
                                   .what = {id},
                                   .own = Battle::LineUp(me),
                                   .waves = {Battle::LineUp(other, false)},
                                   .enemy = &other,
                                   .enemyPet = pet});
}

// Who might become a friend: of about the same level first.
List<Friend> Strangers(Account& me, const std::function<bool(const Player&)>& fits) {
  List<Friend> some;
  // Friends, pending and rejected ones are passed over. Those already applied to stay in, with
  // their state, so the client can tell them from strangers.
  auto add = [&](int64_t id) {
    const int state = Friends::RelationOf(me, id);
    if (id == me.id || (state != Is::STATE_STRANGER && state != Is::STATE_APPLY)) return;
    if (!me.world.Find(id)->player || !fits(*me.world.Find(id)->player)) return;
    // This record never enters the player's own list, so looking at strangers creates no relation
    // to them.
    auto f = New<Friend>();
    f->playerId = id, f->id = static_cast<int32_t>(id), f->state = state;
    some.push_back(Shown(me, f));
  };
  // The server's own players are added here and skipped in the loop over the accounts, so that
  // none appears twice.
  for (int64_t id : Others::All()) add(id);
  for (auto& [id, account] : me.world.Accounts())
    if (!Others::Is(id)) add(id);
  // Sorting must come before the cut, so the twelve kept are the nearest in level. At level 30,
  // somebody of 28 (2 away) comes before somebody of 35 (5 away).
  std::ranges::sort(some, {}, [&](auto& f) { return std::abs(f->level - me.player->level); });
  if (some.size() > kRecommended) some.resize(kRecommended);
  return some;
}

// The server's own players accept after a moment, and apply now and then.
const EverySecond lively([](Account& me) {
  // The state is looked at again because the player may have ended up otherwise with him since he
  // asked. If the player's list has filled up meanwhile, his application is dropped instead of
  // waiting for good.
  if (int64_t id = Later::Who(me, kAccept); id && Friends::RelationOf(me, id) == Is::STATE_APPLY)
    HasRoom(me) ? Become(me, *me.world.Find(id)) : Forget(me, id);
  // Applies only while he is still a stranger, so an existing friendship or application is not
  // overwritten by a pending entry.
  if (int64_t id = Later::Who(me, kApply); id && Friends::RelationOf(me, id) == Is::STATE_STRANGER && !Shields(me, id))
    Relation(me, id, Is::STATE_PENDING);
});
// Clears the rejected entries first, then renews the right to give for everybody left. What
// friends left unclaimed yesterday lapses, unless they have given today as well; the server's own
// players give every day.
const NewDay energy([](Account& me, int) {
  All(me).RemoveIf([](auto& f) { return f->state == Is::STATE_REJECT; });
  for (const Rec<Friend>& f : All(me)) {
    f->giveState = Is::ERS_CAN;
    const bool gave = Others::Is(f->playerId) || GaveToday(me).Contains(f->playerId);
    if (f->state == Is::STATE_FRIEND) f->receiveState = gave ? Is::EGS_UNCLAIMED : Is::EGS_NOT;
  }
  // Multiplication and remainder go from left to right, so the day's product is reduced before
  // kFirst is added. If the span were 100, day 7 would give kFirst + 91 and day 8, from 104,
  // kFirst + 4. The applicant thus changes daily and stays below kLast.
  const int64_t who = Others::kFirst + Days::Today() * 13 % (Others::kLast - Others::kFirst);
  if (With(me, Is::STATE_PENDING).size() < kMostAsking) Later::Will(me, kApply, who, kApplies);
});
const RedPoints dots([](Account& me, RedPointInfo& shows) {
  // At the daily limit the dot stays off even with gifts waiting, as none of them could be taken
  // today.
  const bool canTake = me.extra->dailyInfo->friendEnergyCount < Is::ENERY_GET_COUNT_MAX;
  const auto gave = [](auto& f) { return f->receiveState == Is::EGS_UNCLAIMED; };
  shows.hasFriendEnergy = canTake && With(me, Is::STATE_FRIEND).Find(gave);
  shows.hasNewFriendAccost = !With(me, Is::STATE_PENDING).empty();
});

// Friends sit at offsets 0, 5, 10 up to 65 from kFirst, applicants at 3, 13 and 23. The two rows
// never meet, so no friend is turned back into an applicant. A new player gets one applicant and
// no friends.
void Prepare(Account& me, Prepared as) {
  constexpr int kFriends = 14, kAsking = 3;
  int n = 0;
  for (int64_t id = Others::kFirst; as != Prepared::New && n < kFriends; id += 5, ++n) Become(me, *me.world.Find(id));
  for (int i = 0; i < (as == Prepared::New ? 1 : kAsking); ++i)
    Relation(me, Others::kFirst + 3 + 10 * i, Is::STATE_PENDING);
}

const Feature friends(
    [](Functions& f) {
      f.On(&ReqPlayerFriend::QueryFriendListByIndex, [](Account& me, const Rec<PageInfo>& asked) {
        const List<Friend> all = Shown(me, Is::STATE_FRIEND);
        auto page = New<PageInfo>();
        // A size of at least 1 also keeps the divisions below from dividing by zero.
        page->pageIndex = std::max(asked->pageIndex, 1), page->pageSize = std::clamp(asked->pageSize, 1, 100);
        // Rounds up: 23 friends at 10 a page give (23 + 9) / 10 = 3 pages. Page 3 then holds
        // indexes 20 to 22, since each divided by 10 is 2. A page beyond the last comes back
        // empty, with the totals still right.
        page->totalCount = all.size(), page->totalPage = (all.size() + page->pageSize - 1) / page->pageSize;
        List<Friend> some;
        for (int i = 0; i < all.size(); ++i)
          if (i / page->pageSize == page->pageIndex - 1) some.push_back(all[i]);
        return std::tuple(page, some);
      });
      f.On(&ReqPlayerFriend::QueryFriendList, [](Account& me) { return Shown(me, Is::STATE_FRIEND); });
      f.On(&ReqPlayerFriend::QueryAccostList, [](Account& me) {
        List<Friend> all = Shown(me, Is::STATE_PENDING);
        all.Add(Shown(me, Is::STATE_REJECT));  // until the day ends he may change his mind
        return all;
      });
      f.On(&ReqPlayerFriend::QueryRecommendList, [](Account& me) { return Strangers(me, [](auto&) { return true; }); });
      // Part of a name is enough, but an id must match whole. Empty text finds nobody, though
      // every name contains it. The rules of Strangers hold too, so present friends are not found.
      f.On(&ReqPlayerFriend::Search, [](Account& me, const std::string& text) {
        return Strangers(me, [&](const Player& p) {
          return !text.empty() && (p.name.find(text) != std::string::npos || std::to_string(p.playerId) == text);
        });
      });
      f.On(&ReqPlayerFriend::Accost, &Accost);
      f.On(&ReqPlayerFriend::Agree, &Agree);
      f.On(&ReqPlayerFriend::Reject, &Reject);
      f.On(&ReqPlayerFriend::Delete, &Delete);
      f.On(&ReqPlayerFriend::GetEnergy, [](Account& me, int id) {
        if (me.extra->dailyInfo->friendEnergyCount >= Is::ENERY_GET_COUNT_MAX) throw Refused{TakenAll, ""};
        if (!TakeEnergy(me, *Need(me, id, Is::STATE_FRIEND, Gone))) throw Refused{NothingToTake, ""};
        return true;
      });
      // Returns only the friends whose point was really taken; once the limit is reached,
      // TakeEnergy leaves the rest unclaimed.
      f.On(&ReqPlayerFriend::GetAllEnergy, [](Account& me) {
        List<int32_t> from;
        for (const Rec<Friend>& each : With(me, Is::STATE_FRIEND))
          if (TakeEnergy(me, *each)) from.push_back(each->id);
        return from;
      });
      f.On(&ReqPlayerFriend::GiveEnergy, [](Account& me, int id) {
        if (!GiveEnergy(me, *Need(me, id, Is::STATE_FRIEND, Gone))) throw Refused{Given, ""};
        return true;
      });
      // Ids that are no friends or have had their point today are skipped without a refusal. An id
      // sent twice gives once, as the first pass has already changed its mark.
      f.On(&ReqPlayerFriend::SendEnergy, [](Account& me, const List<int64_t>& ids) {
        List<int64_t> given;
        for (int64_t id : ids)
          if (Rec<Friend> each = Find(me, id); each && each->state == Is::STATE_FRIEND && GiveEnergy(me, *each))
            given.push_back(id);
        return given;
      });
      f.On(&ReqPlayerFriend::GiveItem, &GiveItem);
      f.On(&ReqPlayerFriend::AddFriendCeiling, &AddFriendCeiling);
      f.On(&ReqPlayerFriend::StartFight, &StartFight);
      f.On(&ReqPlayerFriend::NextFight, [](Account& me, int64_t, int petId) {
        return RunningBattle(me, "friend").Next(1, petId, [&](BattleField&) { me.Did(Deed::FoughtFriend); });
      });
    },
    Prepare, 50);
}  // namespace

// Somebody whose account is gone counts as a stranger here, even though his entry is still in the
// list.
int Friends::RelationOf(Account& me, int64_t playerId) {
  const Rec<Friend> f = Find(me, playerId);
  return f ? f->state : Is::STATE_STRANGER;
}
List<PlayerFriendInfo> Friends::Of(Account& me) { return Shown(me, Is::STATE_FRIEND); }
}  // namespace server
