/*
 * Brings players and leagues together, from both sides: a player founds, searches or applies, and
 * a league invites or agrees. Applications are kept with the league as a list of player ids, while
 * an invitation is a mail that carries the league's id. Whichever way an applicant or guest comes
 * in, it ends in TakeIn, which clears his other applications before he joins. Answers of the
 * server's own players are put off with Later and picked up by the hook that runs each second,
 * where the conditions are checked again.
 */
#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "server/features/social/Friends.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"
#include "server/game/Written.h"

// Who belongs to which league: looking for one, founding, applying and inviting. The chiefs among the server's own players
// take in who applies, and its players come when they are invited.
namespace server {
namespace {
// Applied counts on from Full and is 201911. Codes that stand in Hall.cpp too, such as NoLeague
// and Ending, have the same numbers there.
enum Code { LowLevel = 10011, NoLeague = 201901, LongSlogan = 201905, HasLeague = 201907, Full = 201910, Applied };
enum MoreCodes { NoApplication = 201912, InOther = 201915, Ending = 201923 };
constexpr int kLongestSlogan = 50, kApplicants = 3, kRecommended = 12, kModest = 5;
constexpr int64_t kAnswerAfter = 4000;  // milliseconds
// Keys for what a player still has to expect: under kAccepts waits the id of a league, under
// kComes that of a guest, and kInvited marks that BeAsked has had its turn.
constexpr const char *kAccepts = "league.accepts", *kComes = "league.comes", *kInvited = "league.invited";

// The list itself, by reference, so changes to it last. It may still hold players who no longer
// exist; Applying leaves them out.
List<int64_t>& Applicants(World& world, int64_t league) {
  return Leagues::Kept<List<int64_t>>(world, league, "applicants");
}
// Works on a copy; the kept list stays as it was.
List<int64_t> Applying(World& world, int64_t league) {  // without those who are gone
  List<int64_t> all = Applicants(world, league);
  all.RemoveIf([&](int64_t id) { return !world.Has(id); });
  return all;
}
Rec<League> NeedLeague(World& world, int64_t id) {
  Rec<League> league = Leagues::Find(world, id);
  if (!league) throw Refused{NoLeague, ""};
  return league;
}
// Counts the same members that the league's own member list shows.
bool IsFull(World& world, const League& league) {
  return Leagues::Present(world, league.id).size() >= Leagues::Room(league);
}

// Applications lie with the leagues, so all of them have to be gone through. It must happen
// whenever somebody gets a league, or another one could still take him in.
void Withdraw(const Account& who) {  // all his applications
  for (const Rec<League>& league : Leagues::All(who.world)) Applicants(who.world, league->id).Remove(who.id);
}
// Checks nothing itself: callers make sure that there is room and that he has no league yet. The
// server's own players get no mail about it.
void TakeIn(Account& who, const League& league) {
  Withdraw(who);
  Leagues::Join(who, league);
  Leagues::Tell(who.world, league.id, who.player->name + "加入了家族");
  if (!Others::Is(who.id))
    Mails::Send(who, {.title = "加入家族", .text = WithoutMarkup(fmt::format("你已加入家族“{}”。", league.name))});
}

// --- Invitations come by mail

void SendInvitation(Account& to, const League& league, const std::string& from) {
  const std::string id = std::to_string(league.id);
  // The mail holds the league's id as text, which is how a waiting invitation from the same league
  // is recognised; a second one is not sent.
  const auto waits = [&](auto& m) { return m->mailType == Mail::TYPE_INVITE_JOIN_LEAGUE && m->extraInfo == id; };
  if (Mails::Of(to).Find(waits)) return;
  Mails::Send(to, {.title = "家族邀请",
                   .text = WithoutMarkup(fmt::format("{}邀请你加入家族“{}”。", from, league.name)),
                   .type = Mail::TYPE_INVITE_JOIN_LEAGUE,
                   .sender = from,
                   .extra = id});
}
// The type is compared as well, so a wrong id from the client cannot delete some other mail.
void DropInvitation(Account& me, int64_t mailId) {
  Mails::Of(me).RemoveIf([&](auto& m) { return m->id == mailId && m->mailType == Mail::TYPE_INVITE_JOIN_LEAGUE; });
}

// --- Looking for a league

List<LeagueApply> Offers(Account& me, const std::string& words) {
  List<LeagueApply> offers;
  for (const Rec<League>& league : Leagues::All(me.world)) {
    // Empty words are found in any name, which is how the full list uses the same search. An id
    // must match as a whole: "12" finds league 12 and names containing 12, but not league 123.
    if (league->name.find(words) == std::string::npos && std::to_string(league->id) != words) continue;
    auto offer = New<LeagueApply>();
    offer->league = Leagues::Shown(me.world, league);
    // Lets the player see where he has already applied.
    if (Applicants(me.world, league->id).Contains(me.id)) offer->status = LeagueApply::STATUS_ING;
    offers.push_back(offer);
  }
  std::ranges::sort(offers, std::greater(), [](auto& o) { return std::pair(o->league->level, o->league->fighting); });
  return offers;
}

// Shared by founding and applying, which differ only in the level they ask for.
void NeedNoLeague(const Account& me, int fromLevel) {
  if (Leagues::Of(me)) throw Refused{HasLeague, ""};
  if (me.player->level < fromLevel) throw Refused{LowLevel, ""};
}

std::vector<Account*> WithoutLeague(World& world) {
  // Looked up for the effect alone, before the walk over the accounts below, so that the server's
  // own players can be found there.
  for (int64_t id : Others::All()) world.Find(id);
  std::vector<Account*> free;
  for (auto& [id, account] : world.Accounts())
    if (account->player && !account->player->leagueId && account->player->level >= Leagues::kFromLevel)
      free.push_back(account.get());
  return free;
}
// Fills the list up to three with the server's own players. It does not look for duplicates, so it
// is meant for a league that has just been founded.
void FindApplicants(World& world, const League& league) {
  List<int64_t>& applicants = Applicants(world, league.id);
  for (const Account* who : WithoutLeague(world))
    if (Others::Is(who->id) && applicants.size() < kApplicants) applicants.push_back(who->id);
}

// All that can be refused is checked before anything is paid, and the league is founded only after
// the payment.
Rec<League> Create(Account& me, const std::string& name, const std::string& slogan, int guardian) {
  NeedNoLeague(me, Leagues::kFoundFromLevel);
  Leagues::NeedName(me.world, name);
  if (Texts::Length(slogan) > kLongestSlogan) throw Refused{LongSlogan, ""};
  if (!XmlSysConfig::FindLeagueMonsterById(guardian)) throw Refused{99001, "no such guardian"};
  // Gold is only checked here and taken two lines below. Otherwise a founder with enough diamonds
  // but too little gold would lose the diamonds and get no league.
  me.Need(Award::TYPE_GOLD, 0, Leagues::kFoundingGold);
  me.Take(Award::TYPE_DIAMOND, 0, Leagues::kFoundingDiamonds);
  me.Take(Award::TYPE_GOLD, 0, Leagues::kFoundingGold);
  // A founder must not stay an applicant elsewhere, where he could still be taken in.
  Withdraw(me);
  const Rec<League> league = Leagues::Found(me, name, Written::Plain(slogan), guardian);
  Leagues::Tell(me.world, league->id, name + "成立了！");
  FindApplicants(me.world, *league);
  return Leagues::Shown(me.world, league);
}

// An invitation is an application too: it says so to the player.
bool Apply(Account& me, int64_t leagueId, int64_t, int64_t mailId) {
  NeedNoLeague(me, Leagues::kFromLevel);
  const Rec<League> league = NeedLeague(me.world, leagueId);
  if (league->staus == League::LEAGUE_DISBAND_STATUS) throw Refused{Ending, ""};
  if (IsFull(me.world, *league)) throw Refused{Full, ""};
  const bool applies = Applicants(me.world, leagueId).Contains(me.id);
  // A mailId below 0 means a plain application, and a second one is refused. Coming from an
  // invitation, the earlier application simply stands and only the mail goes.
  if (applies && mailId < 0) throw Refused{Applied, ""};
  // Only after the refusals above: if the league is full at the moment, the invitation stays and
  // can be tried again.
  DropInvitation(me, mailId);
  if (applies) return true;
  // With automatic admission he joins at once; otherwise he waits on the list for Agree.
  if (league->autoPass == League::AUTO_PASS_YES) return TakeIn(me, *league), true;
  Applicants(me.world, leagueId).push_back(me.id);
  // A chief of the server's own decides after four seconds, in the hook below.
  if (Others::Is(league->gmId)) Later::Will(me, kAccepts, leagueId, kAnswerAfter);
  return true;
}

// --- Inviting

Rec<PlayerFriendInfo> Card(const Account& who) {
  const Player& p = *who.player;
  auto card = New<PlayerFriendInfo>();
  card->playerId = who.id, card->id = static_cast<int32_t>(who.id), card->name = p.name, card->sex = p.sex;
  card->level = p.level, card->vipLevel = p.vipLevel, card->head = p.head, card->headPlus = p.headPlus;
  return card;
}

// Open from hall master upwards. The server's own players come by themselves after four seconds;
// anybody else gets a mail and answers through Apply.
bool Invite(Account& me, int64_t playerId) {
  const Rec<League> league = Leagues::Need(me, LeaguePlayer::LEAGUE_OWNER);
  Account* other = me.world.Find(playerId);
  // An unknown player gets the same refusal as one of too low a level.
  if (!other || !other->player || other->player->level < Leagues::kFromLevel) throw Refused{LowLevel, ""};
  if (other->player->leagueId) throw Refused{InOther, ""};
  if (IsFull(me.world, *league)) throw Refused{Full, ""};
  if (Others::Is(playerId)) Later::Will(me, kComes, playerId, kAnswerAfter);
  else SendInvitation(*other, *league, me.player->name);
  return true;
}

// Once, a league of the server's own players asks who is old enough and has none.
void BeAsked(Account& me) {
  if (me.player->leagueId || me.player->level < Leagues::kFromLevel || me.kept.Get<bool>(kInvited)) return;
  // Set before the search, so the leagues are gone through once, whether one fits or not. Players
  // who are still too young do not get this far and keep their turn.
  me.kept.Get<bool>(kInvited) = true;
  for (const Rec<League>& league : Leagues::All(me.world))
    if (Others::Is(league->gmId) && !IsFull(me.world, *league) && league->level < kModest)
      return SendInvitation(me, *league, me.world.Find(league->gmId)->player->name);
}

// Time has passed since the answer was put off, so each condition is checked again: meanwhile the
// player may have found a league, been rejected, or the last place may be taken. Later::Who gives
// 0 while nothing is due, and then neither lookup finds anybody.
const EverySecond answers([](Account& me) {
  BeAsked(me);
  if (const Rec<League> league = Leagues::Find(me.world, Later::Who(me, kAccepts)))
    if (!Leagues::Of(me) && Applicants(me.world, league->id).Contains(me.id) && !IsFull(me.world, *league))
      TakeIn(me, *league);
  if (Account* guest = me.world.Find(Later::Who(me, kComes)))
    if (const Rec<League> league = Leagues::Of(me); league && !guest->player->leagueId && !IsFull(me.world, *league))
      TakeIn(*guest, *league);
});

// --- Applications, for those who decide on them

bool Decides(const Account& me) { return Leagues::Of(me) && me.player->title <= LeaguePlayer::LEAGUE_PRESBYTER; }
// Only somebody on the list can be agreed to. It does not ask whether he has a league by now,
// because TakeIn and Create remove him from all lists as soon as he gets one.
Rec<League> Agree(Account& me, int64_t playerId) {
  const Rec<League> league = Leagues::Need(me, LeaguePlayer::LEAGUE_PRESBYTER);
  Account* other = me.world.Find(playerId);
  if (!other || !Applying(me.world, league->id).Contains(playerId)) throw Refused{NoApplication, ""};
  if (IsFull(me.world, *league)) throw Refused{Full, ""};
  TakeIn(*other, *league);
  return Leagues::Shown(me.world, league);
}
const RedPoints dots([](Account& me, RedPointInfo& shows) {
  // Decides comes first, so the list is looked up only for somebody who has a league and may
  // answer.
  shows.hasLeagueMemberCheck = Decides(me) && !Applying(me.world, me.player->leagueId).empty();
});

// --- Whoever begins anew has left his old league. The prepared chief has one that is well on its way.

void Prepare(Account& me, Prepared as) {
  constexpr int kLevel = 5, kExp = 68000, kMembers = 20, kGuardian = 3;
  Withdraw(me);
  // A copy again, since leagues may vanish during the loop.
  for (const Rec<League>& league : List<League>(Leagues::All(me.world))) {
    // Searched by member lists, because the player's own record starts anew and need not know its
    // old league.
    if (!Leagues::Members(me.world, league->id).Find([&](auto& m) { return m->playerId == me.id; })) continue;
    // Puts the old league back into his record, so that Disband or Leave finds him as its member.
    me.player->leagueId = league->id;
    if (league->gmId == me.id) Leagues::Disband(me.world, league->id);
    else Leagues::Leave(me);
  }
  if (as != Prepared::League) return;
  const Rec<League> league =
      Leagues::Found(me, "糖果小镇", "每天一起喝下午茶，一起打怪兽！新来的朋友也有蛋糕吃。", kGuardian);
  league->level = kLevel, league->exp = kExp;
  int office = 1;  // a deputy, two elders, two hall masters
  for (Account* other : WithoutLeague(me.world)) {
    if (!Others::Is(other->id)) continue;
    // The count begins at 1 for the chief, so with numbers 2 to 20 nineteen others join.
    if (++office > kMembers) break;
    Withdraw(*other);
    // Number 2 gives office 2, numbers 3 and 4 give 3, 5 and 6 give 4, and 7 and 8 give 5. From 9
    // on the formula would exceed 5, so it is held at plain member.
    Leagues::Join(*other, *league, std::min<int>(1 + (office + 1) / 2, LeaguePlayer::LEAGUE_MEMBER));
    Leagues::Tell(me.world, league->id, other->player->name + "加入了家族");
  }
  Leagues::GiveHistory(me.world, *league);
  Leagues::Tell(me.world, league->id, "糖果小镇升到了5级");
  FindApplicants(me.world, *league);
  me.player->leagueContribution = 12650, me.player->personContribution = 8640;
}

const Feature membership(
    [](Functions& f) {
      f.On(&ReqLeague::QueryLeagueList, [](Account& me) { return Offers(me, ""); });
      f.On(&ReqLeague::SearchLeague,
           [](Account& me, const std::string& words) { return Offers(me, Texts::Trim(words)); });
      f.On(&ReqLeague::CreateLeague, &Create);
      f.On(&ReqLeague::QueryLeague,
           [](Account& me, int64_t id) { return Leagues::Shown(me.world, NeedLeague(me.world, id)); });
      f.On(&ReqLeagueInviteMgr::JoinLeague, &Apply);
      f.On(&ReqLeagueInviteMgr::RejectJoinLeague,
           [](Account& me, int64_t, int64_t mailId) { return DropInvitation(me, mailId), true; });

      f.On(&ReqLeagueInviteMgr::QueryRecommendPlayers, [](Account& me) {
        List<PlayerFriendInfo> cards;
        for (const Account* who : WithoutLeague(me.world))
          if (cards.size() < kRecommended) cards.push_back(Card(*who));
        return cards;
      });
      f.On(&ReqLeagueInviteMgr::QueryFriendList, [](Account& me) {
        List<PlayerFriendInfo> friends = Friends::Of(me);
        friends.RemoveIf([&](auto& f) { return me.world.Find(f->playerId)->player->leagueId == me.player->leagueId; });
        return friends;
      });
      f.On(&ReqLeagueInviteMgr::Search, [](Account& me, const std::string& typed) {
        // Unlike the search for leagues, empty words find nobody here.
        const std::string words = Texts::Trim(typed);
        List<PlayerFriendInfo> cards;
        for (const Account* who : WithoutLeague(me.world))
          if (!words.empty() &&
              (who->player->name.find(words) != std::string::npos || std::to_string(who->id) == words))
            cards.push_back(Card(*who));
        return cards;
      });
      f.On(&ReqLeagueInviteMgr::InviteJoinLeague, &Invite);

      f.On(&ReqLeagueMemberMgr::QueryApplyPlayers, [](Account& me) {
        const Rec<League> league = Leagues::Need(me, LeaguePlayer::LEAGUE_PRESBYTER);
        List<PlayerFriendInfo> cards;
        // Applying has left out ids that no longer exist, so the account can be used without a
        // check.
        for (int64_t id : Applying(me.world, league->id)) cards.push_back(Card(*me.world.Find(id)));
        return std::tuple(cards, league->autoPass);
      });
      f.On(&ReqLeagueMemberMgr::AgreeJoinLeague, &Agree);
      f.On(&ReqLeagueMemberMgr::RecectJoinLeague, [](Account& me, int64_t playerId) {
        return Applicants(me.world, Leagues::Need(me, LeaguePlayer::LEAGUE_PRESBYTER)->id).Remove(playerId);
      });
      f.On(&ReqLeagueMemberMgr::UpdateAutoPass, [](Account& me, int status) {
        // Any number but 1 switches it off, so the field holds one of the two known values
        // whatever the client sends.
        Leagues::Need(me, LeaguePlayer::LEAGUE_PRESBYTER)->autoPass =
            status == 1 ? League::AUTO_PASS_YES : League::AUTO_PASS_NO;
        return true;
      });
    },
    &Prepare, 70);
}  // namespace
}  // namespace server
