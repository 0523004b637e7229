/*
 * Keeps one shared boss per league, with its hit points, its ranking and the moment up to which
 * helpers have fought. No timer drives it: building a Den brings this state up to date, first
 * finishing the old opening, then starting the new one, then letting due helpers strike. Queries,
 * fight starts, finished fights and the watch of each second therefore build a Den before they use
 * the boss. A player's fight runs as a battle of its own, and its damage reaches the shared boss
 * when that battle ends.
 */
#include "engine/Texts.h"
#include "requests/ReqLeagueCopy.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The boss that a league wears down together. It comes anew whenever its hours begin; the server's own players fight along.
namespace server {
namespace {
using Rank = LeagueChallengeBossRank;
constexpr int kClosed = 201936, kNoFightsLeft = 201938, kLeagueTooLow = 201926;
constexpr int kGate = 20010, kFights = 3, kRounds = 8;
constexpr const char *kKind = "league.boss", *kFought = "league.bossFights";

const LeagueCopyDefine& Dungeon() {
  return *XmlSysConfig::LeagueCopyDefineConfig().Find([](auto& row) { return row->module == "leagueBoss"; });
}

// The hours that had begun last at a moment, in milliseconds.
struct Hours {
  int64_t from, to;
  bool Open() const { return World::Now() <= to; }
};
// Tries each opening on the moment's day and on the day before, and keeps the latest that has
// begun. With "12:00-13:00;20:00-21:00", 9:00 in the morning yields yesterday's 20:00 to 21:00. If
// none fits, both ends stay 0.
Hours Last(int64_t moment = World::Now()) {
  const int64_t today = (moment - Days::At(0)) / Days::kDay;
  Hours last{0, 0};
  for (const std::string& text : Texts::Split(Dungeon().openTimes, ";")) {
    const std::vector<int> at = Texts::Ints(text, ":-");
    if (at.size() != 4) continue;
    for (int64_t day : {today - 1, today}) {
      const Hours one{Days::At(day, at[0], at[1]), Days::At(day, at[2], at[3])};
      // The start itself counts as begun, so Last(boss->updateTime) finds the very opening that
      // the boss was made for.
      if (one.from <= moment && one.from > last.from) last = one;
    }
  }
  return last;
}

// --- What a league knows of its boss

struct Den {
  Den(World& world, const League& league, int64_t asks = 0)
      : world(world),
        league(league),
        asks(asks),
        boss(Leagues::Kept<Rec<LeagueBoss>>(world, league.id, "boss")),
        ranks(Leagues::Kept<List<Rank>>(world, league.id, "boss.ranks")),
        seen(Leagues::Kept<int64_t>(world, league.id, "boss.seen")) {
    // The order matters: Begin clears the ranks and moves `seen`, so helpers still due in the old
    // opening must strike first, or their hits and a possible victory would be lost.
    const Hours hours = Last();
    if (boss && boss->updateTime != hours.from) HelpersFight(Last(boss->updateTime));  // whom nobody has watched since
    if (!boss || boss->updateTime != hours.from) Begin(hours);
    HelpersFight(hours);
  }

  // Damage counts in full for the ranking, even beyond what the boss has left. With 500 left, a
  // hit of 800 adds 800 to the row, sets the boss to 0 and calls Beaten; a later hit still adds to
  // the row, but `stood` is false then, so the rewards go out once.
  void Hit(const Account& who, int64_t damage) {
    Rec<Rank> row = ranks.Find([&](auto& r) { return r->playerId == who.id; });
    if (!row) {
      row = New<Rank>();
      row->leagueId = league.id, row->playerId = who.id;
      ranks.push_back(row);
    }
    row->name = who.player->name, row->blood += damage;
    // Most damage first; on a tie the lower player id stands ahead, because the id is negated.
    std::ranges::sort(ranks, std::greater(), [](auto& r) { return std::pair(r->blood, -r->playerId); });
    const bool stood = boss->hp > 0;
    boss->hp = std::max<int64_t>(0, boss->hp - damage);
    for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league.id))
      if (!Others::Is(member->playerId) && member->playerId != asks)
        if (Account* watches = world.Find(member->playerId); watches && watches->playing)
          watches->pushes.PushLeagueBossHp(who.player->name + ";" + std::to_string(damage));
    if (stood && !boss->hp) Beaten(who);
  }

  World& world;
  const League& league;
  const int64_t asks;  // his answer tells him by itself
  Rec<LeagueBoss>& boss;
  List<Rank>& ranks;

 private:
  // It is as tough as its league is strong: most of the members have to come.
  void Begin(const Hours& hours) {
    constexpr int kToughness = 30;
    boss = New<LeagueBoss>();
    // `seen` starts at the opening's first moment, so that the next HelpersFight covers the time
    // since then.
    boss->leagueId = league.id, boss->gateId = kGate, boss->updateTime = seen = hours.from;
    boss->hp = boss->hpMax = Leagues::Shown(world, Leagues::Find(world, league.id))->fighting * kToughness;
    ranks.clear();
  }

  // Each of the server's own players comes once, at a moment of his own.
  void HelpersFight(const Hours& hours) {
    // Moves `seen` forward before any hit. The stretches from one call to the next join without
    // overlap, so a helper whose moment lies in one of them strikes at most once in an opening.
    const int64_t until = std::min(World::Now(), hours.to), since = std::exchange(seen, until);
    if (until <= since) return;
    // Derived from the opening's hour, so that a helper's moment can be found again at each call
    // during the same opening and changes with another one.
    const int purpose = static_cast<int>(hours.from / Days::kHour % 100'000);
    for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league.id)) {
      const int64_t id = member->playerId;
      if (!Others::Is(id)) continue;
      const int64_t comes = hours.from + Others::Pick(id, purpose, 0, static_cast<int>(hours.to - hours.from));
      if (comes <= since || comes > until) continue;
      const Account& who = *world.Find(id);
      // The strength is picked under a different purpose than the moment. A helper with 1,000
      // fighting deals about 20,000 to 35,000.
      Hit(who, int64_t{Others::Fighting(who)} * Others::Pick(id, purpose + 1, 20, 35));
    }
  }

  void Beaten(const Account& last) {
    boss->defeatToday = 1;
    const auto gate = XmlSysConfig::LeagueGatedConfig().Find([](auto& row) { return row->gateId == kGate; });
    Leagues::Tell(world, league.id, last.player->name + "给了家族首领最后一击");
    // Hit adds the row before it calls this, so whoever struck the last blow is among the ranks
    // too. The amount of damage makes no difference to the mail.
    for (const Rec<Rank>& row : ranks) {
      if (Others::Is(row->playerId) || !world.Has(row->playerId)) continue;
      Account& who = *world.Find(row->playerId);
      Mails::Send(who, {.title = "家族首领奖励",
                        .text = "大家一起击败了家族首领，这是你的一份。",
                        .awards = gate ? gate->award : ""});
      world.Changed(who);
    }
  }

  int64_t& seen;  // until then the server's own players have fought
};

const League& NeedLeague(Account& me) {
  const Rec<League> league = Leagues::Need(me);
  if (league->level < Dungeon().openLv) throw Refused{kLeagueTooLow, ""};
  return *league;
}
int Left(Account& me) { return kFights - me.kept.Get<int32_t>(kFought); }

std::tuple<List<Rank>, Rec<LeagueBoss>, int> Query(Account& me) {
  const Den den(me.world, NeedLeague(me), me.id);
  return {den.ranks, den.boss, Left(me)};
}

// --- A fight. Once the boss is beaten its shadow stands there, as it was at first.

Rec<BattlePosInfo> Start(Account& me) {
  const Den den(me.world, NeedLeague(me), me.id);
  if (!Last().Open()) throw Refused{kClosed, ""};
  if (Left(me) < 1) throw Refused{kNoFightsLeft, ""};
  const Rec<NpcRole> row = XmlSysConfig::ShowNpcRole(kGate, 0)[0];
  // Works on a copy, since the level set below must not change the row of the table.
  auto monster = New<NpcRole>(*row);
  monster->level = me.player->level;
  const Rec<TeamPosInfo> boss = Battle::LineUp(List<NpcRole>{monster});
  boss->attackers[0]->hp = den.boss->hp ? den.boss->hp : den.boss->hpMax;
  boss->attackers[0]->hpMax = den.boss->hpMax;
  // Counted at the start, so a fight that is never finished uses up one of the three as well.
  ++me.kept.Get<int32_t>(kFought);
  return RunningBattle::Begin(me, {.kind = kKind,
                                   .what = {boss->attackers[0]->hp},
                                   .own = Battle::LineUp(me),
                                   .waves = {boss},
                                   .longest = kRounds});
}

// Nobody beats it alone: whoever still stands after some rounds has done well.
Rec<BattleField> Next(Account& me, int64_t progressId, int petId) {
  RunningBattle battle(me, kKind, progressId);
  return battle.Next(1, petId, [&](BattleField& last) {
    // What(0) holds the boss's hit points from the start of this fight. If it began at 5000 and
    // ends at 1800, the damage is 3200, whatever others did to the shared boss meanwhile.
    const int64_t damage = battle.What(0) - battle.Enemies().attackers[0]->hp;
    last.record->leftWin = last.result->leftWin = Battle::Fallen(battle.Own()) < battle.Own().attackers.size();
    const bool fell = battle.Enemies().attackers[0]->hp <= 0;
    // A fallen boss earns stars by the state of the player's own side; otherwise surviving gives 1
    // and losing everyone 0.
    last.result->star = static_cast<uint8_t>(fell ? Battle::Stars(battle.Own()) : last.record->leftWin);
    last.result->list = me.GiveText(Dungeon().reward);
    me.Did(Deed::FoughtLeagueBoss);
    // The league is looked up anew, since the player may have left it during the fight; he keeps
    // the reward, but no boss takes the damage. The hours are not checked here, so a fight begun
    // in time still counts after closing.
    if (const Rec<League> league = Leagues::Of(me)) Den(me.world, *league, me.id).Hit(me, damage);
  });
}

const NewDay day([](Account& me, int) { me.kept.Drop(kFought); });

// The helpers' hits are told while somebody watches.
const EverySecond watch([](Account& me) {
  const Rec<League> league = Leagues::Of(me);
  // Building the Den does all the work. Without an `asks`, the watching player gets the pushes
  // too.
  if (league && league->level >= Dungeon().openLv && Last().Open()) Den(me.world, *league);
});

const Feature boss([](Functions& f) {
  f.On(&ReqLeagueCopy::QueryLeagueBoss, &Query);
  f.On(&ReqLeagueCopy::QueryLeagueBossNew, &Query);
  f.On(&ReqLeagueCopy::StartFight, [](Account& me, int64_t) { return Start(me); });
  f.On(&ReqLeagueCopy::NextFight, &Next);
});
}  // namespace
}  // namespace server
