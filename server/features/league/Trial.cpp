/*
 * Runs a weekly contest between leagues on top of ThreeBattles. Index offers the day's three
 * enemies, Begin checks and books a fight and freezes its terms, two more parts follow, and NextC
 * adds the points of a won match to the player's LeaguePlayer row. Board and PayOut sum those rows
 * through PointsOf, which works out the points of the server's own players from the calendar.
 * LookAtClock pays and clears the week; it runs every second and before the requests that show or
 * change the standing, so that these never work on last week's points.
 */
#include "engine/Texts.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqRank.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/SuperTeams.h"
#include "server/game/Tables.h"
#include "server/game/ThreeBattles.h"

// The leagues' weekly trial: each member meets three enemies a day with his three teams, and his points are his league's. On
// Sunday evening it ends, and whoever took part gets what his league has earned.
namespace server {
namespace {
using Today = DailyLeagueTrialInfo;
constexpr const char *kKind = "trial", *kEnemies = "trial.enemies";
// kClosed also answers a player below kFromLevel and a kit of unknown kind, not only a trial that
// has ended.
constexpr int kClosed = 201943, kNobody = 30015, kFoughtAlready = 201933;
constexpr int kFromLevel = 50, kFightsForAward = 9, kEndHour = 20, kEndMinute = 10;

// The enemies of a day, the weakest first: how strong against the player, and what a victory brings.
struct Grade {
  // A ratio: the enemy's defending strength divided by the player's attacking strength, so 1 is an
  // even match.
  double strength;
  int points;
};
// The index of a row is also the enemy's place in the list that Enemies keeps; Begin and Index go
// from one to the other by it.
constexpr Grade kGrades[] = {{.85, 20}, {1, 30}, {1.15, 50}};

// What can be bought for a day, by its kind: attack, defence, hit points, speed.
struct Kit {
  int percent, diamonds;
};
// The order of the rows is that of the numbers in addGain and of the values in Boost, so a row
// can't be moved alone.
constexpr Kit kKits[] = {{10, 20}, {10, 20}, {10, 20}, {5, 20}};

// True on Sunday from 20:10 until midnight. On Monday it is false again, and by then LookAtClock
// works with a new week.
bool IsOver() { return Days::WeekDay() == 7 && World::Now() >= Days::At(Days::Today(), kEndHour, kEndMinute); }

// --- Points

// The server's own players win something on most days, each at his hour.
int HelpersPoints(int64_t id, int64_t week, int64_t until) {
  // Day week * 7 - 3 is the Monday and week * 7 + 3 the Sunday: week 2900 runs from day 20297 to
  // day 20303.
  const int64_t monday = week * 7 - 3;
  int points = 0;
  for (int64_t day = monday; day < monday + 7; ++day) {
    // Ten numbers are set apart for a day: day 20297 gives 2970 for the hour and 2971 for the
    // result.
    const int purpose = static_cast<int>(day % 10'000) * 10;
    // The first day whose hour has not come by `until` ends the sum, for the hours of later days
    // are later still.
    if (Days::At(day) + Others::Pick(id, purpose, 0, static_cast<int>(Days::kDay)) > until) break;
    constexpr int kWon[] = {0, 20, 30, 50, 50, 80};
    points += kWon[Others::Pick(id, purpose + 1, 0, static_cast<int>(std::size(kWon)))];
  }
  return points;
}

// `until` matters only for the server's own players, whose points are computed afresh and written
// over what was stored. The points of real players are taken as they stand, so this has to run
// before LookAtClock clears them.
int PointsOf(World& world, const League& league, int64_t week, int64_t until) {
  int points = 0;
  for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league.id)) {
    if (Others::Is(member->playerId)) member->trialIntegral = HelpersPoints(member->playerId, week, until);
    points += member->trialIntegral;
  }
  return points;
}

List<AwardConfig> Tiers() {  // the highest first
  List<AwardConfig> tiers;
  for (const Rec<AwardConfig>& row : Rows<AwardConfig>())
    if (row->type == AwardConfig::TYPE_家族试炼积分) tiers.push_back(row);
  // Descending, so that the first tier a league's points reach is also the best one: with tiers at
  // 300 and 100, 150 points pass over the 300 and find the 100.
  std::ranges::sort(tiers, std::greater(), [](auto& row) { return row->subType; });
  return tiers;
}

// --- The week

int FightsIn(Account& me, int64_t week) {
  // The count is valid only together with its week. One left from an earlier week reads as 0, so
  // nothing has to reset it on Monday.
  return me.kept.Get<int64_t>("trial.week") == week ? me.kept.Get<int32_t>("trial.fights") : 0;
}
void CountFight(Account& me) {
  // The old count is read before the week is written. The other way round, last week's fights
  // would pass for this week's.
  const int fights = FightsIn(me, Days::Week()) + 1;
  me.kept.Get<int64_t>("trial.week") = Days::Week(), me.kept.Get<int32_t>("trial.fights") = fights;
}

// Expects the members' points and fight counts of that week to be still in place. It may run late,
// on Monday or after, and then still takes the helpers' points as of Sunday 20:10.
void PayOut(World& world, int64_t week) {
  const int64_t end = Days::At(week * 7 + 3, kEndHour, kEndMinute);
  for (const Rec<League>& league : Leagues::All(world)) {
    const int points = PointsOf(world, *league, week, end);
    const Rec<AwardConfig> tier = Tiers().Find([points](auto& row) { return points >= row->subType; });
    // A league below the lowest tier gets no mail at all.
    if (!tier) continue;
    for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league->id)) {
      Account* who = Others::Is(member->playerId) ? nullptr : world.Find(member->playerId);
      // The league's points decide the award, but a member needs nine fights of his own in that
      // week, won or lost. The server's own players get no mail.
      if (!who || FightsIn(*who, week) < kFightsForAward) continue;
      Mails::Send(*who, {.title = "家族试炼奖励",
                         .text = fmt::format("本周家族试炼，你的家族一共获得{}积分。", points),
                         .awards = tier->lootInfo});
      world.Changed(*who);
    }
  }
}

// Does what has become due since anybody looked: awards on Sunday evening, all anew on Monday.
void LookAtClock(World& world) {
  int64_t &running = world.kept.Get<int64_t>("trial.week"), &paid = world.kept.Get<int64_t>("trial.paid");
  const int64_t week = Days::Week();
  // Paying comes before clearing, for it needs the old points. A server that was down on Sunday
  // evening finds running 2900 and week 2901 and pays 2900 now. `paid` is set before PayOut
  // begins, so a week is not paid twice; a running week of 0 means that there was none yet.
  if (running && paid < running && (running < week || IsOver())) PayOut(world, paid = running);
  // Within the same week it stops here, so after Sunday's awards the points stay on the board
  // until Monday.
  if (std::exchange(running, week) == week) return;
  for (const Rec<League>& league : Leagues::All(world))
    for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league->id)) member->trialIntegral = 0;
}

// --- The day

Today& Of(Account& me) { return *me.extra->dailyInfo->dailyLeagueTrialInfo; }
// Dropping the list makes Enemies choose anew when it is next asked. The kits end with the day,
// while weekCount goes on through the week.
void BeginDay(Account& me) {
  me.kept.Drop(kEnemies);
  Of(me).countMax = static_cast<uint8_t>(std::size(kGrades)), Of(me).weekCount = FightsIn(me, Days::Week());
  Of(me).addGain = "0,0,0,0";
}

// For each grade somebody of another league who is about as strong.
const List<int64_t>& Enemies(Account& me) {
  constexpr int kFitting = 4;
  auto& enemies = me.kept.Get<List<int64_t>>(kEnemies);
  if (!enemies.empty()) return enemies;
  // At least 1, because it is a divisor below.
  const double mine = std::max(1, SuperTeams::Fighting(me, SuperTeams::Attack));
  const Rec<League> league = Leagues::Need(me);
  for (const Grade& grade : kGrades) {
    std::vector<std::pair<double, int64_t>> fitting;
    for (int64_t id : Others::All()) {
      Account& who = *me.world.Find(id);
      const Rec<League> his = Leagues::Of(who);
      // An enemy is neither of the player's own league nor already chosen for a weaker grade, so
      // the ids in the list are distinct and IndexOf gives a single grade.
      if ((his && his->id == league->id) || enemies.Contains(id)) continue;
      // How far he is from the wanted ratio: 9000 against 10000 is 0.9, which misses the grade of
      // 0.85 by 0.05. Equal distances are ordered by id.
      fitting.emplace_back(std::abs(SuperTeams::Fighting(who, SuperTeams::Defence) / mine - grade.strength), id);
    }
    std::ranges::sort(fitting);
    // Takes one of the four nearest instead of the nearest, as an index from 0 to 3; at least four
    // candidates have to remain for each grade.
    enemies.push_back(
        fitting[static_cast<size_t>(Others::Pick(me.id, static_cast<int>(Days::Today()), 0, kFitting))].second);
  }
  return enemies;
}

// Which of the kits the server's own players have that day: "1,0,0,1".
std::string HelpersKits(int64_t id) {
  std::string kits;
  for (int i = 0; i < static_cast<int>(std::size(kKits)); ++i)
    kits +=
        (i ? "," : "") + std::to_string(Others::Pick(id, static_cast<int>(Days::Today() % 10'000) * 10 + i, 0, 3) == 0);
  // A kit is there when the pick among 0, 1 and 2 gives 0. The text has the form of addGain, so
  // BoostOf reads both sides alike.
  return kits;
}
// "1,0,0,1" becomes 10, 0, 0 and 5 percent. A kind that the text lacks gives 0.
RunningBattle::Boost BoostOf(const std::string& kits) {
  const std::vector<int> has = Texts::Ints(kits);
  auto percent = [&](size_t kind) { return kind < has.size() && has[kind] ? kKits[kind].percent : 0; };
  return {percent(0), percent(1), percent(2), percent(3)};
}

Rec<ArenaTopInfo> Seen(Account& who, int score, const std::string& kits) {
  auto seen = New<ArenaTopInfo>();
  const Player& p = *who.player;
  // Several fields carry something other than their name says: suit the sex, rank the face level,
  // rankMax the level and exral the kits.
  seen->playerId = who.id, seen->name = p.name, seen->vipLevel = p.vipLevel, seen->head = p.head, seen->score = score;
  seen->level = seen->rankMax = p.level, seen->suit = p.sex, seen->rank = p.faceLevel;
  seen->totalDefendFighting = SuperTeams::Fighting(who, SuperTeams::Defence), seen->exral = kits;
  return seen;
}

std::tuple<List<ArenaTopInfo>, Rec<ArenaTopInfo>, Rec<Today>> Index(Account& me) {
  const Rec<League> league = Leagues::Need(me);
  LookAtClock(me.world);
  List<ArenaTopInfo> enemies;
  // The size is read before the new entry goes in, so the first enemy shows 20 points, the second
  // 30 and the third 50.
  for (int64_t id : Enemies(me))
    enemies.push_back(Seen(*me.world.Find(id), kGrades[enemies.size()].points, HelpersKits(id)));
  return {enemies, Seen(me, Leagues::Member(me)->trialIntegral, Of(me).addGain), New<Today>(Of(me))};
}

std::tuple<List<LeagueTrialArenaRank>, Rec<LeagueTrialArenaRank>> Board(Account& me) {
  LookAtClock(me.world);
  const Rec<League> mine = Leagues::Of(me);
  List<LeagueTrialArenaRank> rows;
  for (const Rec<League>& league : Leagues::All(me.world)) {
    auto row = New<LeagueTrialArenaRank>();
    row->leagueId = league->id, row->leagueName = row->name = league->name;
    row->totalIntegral = PointsOf(me.world, *league, Days::Week(), World::Now());
    if (row->totalIntegral) rows.push_back(row);
  }
  // With equal points the smaller league id comes first, since the id is negated in a descending
  // sort: -3 stands before -7.
  std::ranges::sort(rows, std::greater(), [](auto& row) { return std::pair(row->totalIntegral, -row->leagueId); });
  for (int i = 0; i < rows.size(); ++i) rows[i]->rank = i + 1;
  const auto own = rows.Find([&](auto& row) { return mine && row->leagueId == mine->id; });
  return {rows, own ? own : New<LeagueTrialArenaRank>()};  // rank 0: nobody of it has won anything yet
}

Rec<Today> BuyKit(Account& me, int kind) {
  if (IsOver()) throw Refused{kClosed, ""};
  std::vector<int> has = Texts::Ints(Of(me).addGain);
  // Fills up missing kinds with 0, so that the index below is within the list.
  has.resize(std::size(kKits));
  if (kind < Today::KITS_TYPE_ATTACK || kind > Today::KITS_TYPE_SPEED) throw Refused{kClosed, ""};
  int& kit = has[static_cast<size_t>(kind) - 1];
  // A kit he already has costs nothing again. The diamonds are taken before the kit is entered, so
  // a Take that throws leaves addGain as it was. Kind 2 turns "0,0,0,0" into "0,1,0,0".
  if (!kit) me.Take(Award::TYPE_DIAMOND, 0, kKits[kind - 1].diamonds);
  kit = 1;
  Of(me).addGain = fmt::format("{}", fmt::join(has, ","));
  me.DailyChanged();
  return New<Today>(Of(me));
}

// --- A match

// A fight counts as lost until it is won: "-12,".
std::string Fought(int64_t enemy, bool won) { return (won ? "," : ",-") + std::to_string(enemy) + ","; }

// A match that runs over midnight keeps to what held when it began: what a victory brings, and both sides' kits.
struct Terms {
  explicit Terms(Account& me)
      : points(me.kept.Get<int32_t>("trial.points")),
        kits(me.kept.Get<std::string>("trial.kits")),
        enemysKits(me.kept.Get<std::string>("trial.enemysKits")) {}
  // References into what is kept for the account: writing through them in Begin is what stores the
  // terms for the later parts.
  int32_t& points;
  std::string &kits, &enemysKits;
};

// All three parts take the kits from Terms, so one bought between two parts does not count in the
// running match.
Rec<BattlePosInfo> StartPart(Account& me, int part, int64_t enemy) {
  const Terms terms(me);
  return ThreeBattles(me, kKind).Start(part, enemy, BoostOf(terms.kits), BoostOf(terms.enemysKits));
}
Rec<BattlePosInfo> Begin(Account& me, int64_t enemy) {
  Leagues::Need(me);
  // Must come before CountFight: that overwrites the count of an unpaid week, and PayOut would
  // find no fights in it.
  LookAtClock(me.world);
  if (IsOver() || me.player->level < kFromLevel) throw Refused{kClosed, ""};
  const int grade = Enemies(me).IndexOf(enemy);
  if (grade < 0) throw Refused{kNobody, ""};
  std::string& fought = Of(me).enemyIds;
  // An enemy can be met once a day, whatever the result. Both forms are sought, for ",12," does
  // not occur in ",-12,"; the commas on both sides keep 12 from being found in 112 or 123.
  if (fought.find(Fought(enemy, true)) != fought.npos || fought.find(Fought(enemy, false)) != fought.npos)
    throw Refused{kFoughtAlready, ""};
  Terms terms(me);
  // Has to precede StartPart, which reads the kits from here.
  terms.points = kGrades[grade].points, terms.kits = Of(me).addGain, terms.enemysKits = HelpersKits(enemy);
  Rec<BattlePosInfo> lineUps = StartPart(me, 0, enemy);
  // Booked only after the start has succeeded, so a start that throws costs no fight. From here on
  // a match that is broken off stays a lost one.
  fought += Fought(enemy, false);
  CountFight(me);
  ++Of(me).count, Of(me).weekCount = FightsIn(me, Days::Week());
  me.DailyChanged();
  me.Did(Deed::FoughtTrial);
  return lineUps;
}

using Part = std::tuple<Rec<BattleField>, Rec<SuperPvpBattleInfo>>;
Part NextC(Account& me, int64_t progressId) {
  return ThreeBattles(me, kKind).Next(2, progressId, [&](BattleField&, SuperPvpBattleInfo& match) {
    // The points are those fixed in Begin, not those of today's grades, since the enemies may have
    // changed at midnight.
    const int points = ThreeBattles::HasWon(match) ? Terms(me).points : 0;
    match.mult_extral = std::to_string(points);
    const Rec<LeaguePlayer> member = Leagues::Member(me);
    // Who has left his league during the match wins nothing for anyone, and the fight stays
    // entered as lost.
    if (!points || !member) return;
    member->trialIntegral += points;
    const std::string lost = Fought(match.enemyPlayerId, false);
    std::string& fought = Of(me).enemyIds;
    // Turns ",-12," into ",12," where it stands. If the entry is no longer there, the text stays
    // as it is, but the points have been counted all the same.
    if (const size_t at = fought.find(lost); at != fought.npos)
      fought.replace(at, lost.size(), Fought(match.enemyPlayerId, true));
    me.DailyChanged();
  });
}

const NewDay day([](Account& me, int) { BeginDay(me); });
const EverySecond clock([](Account& me) { LookAtClock(me.world); });

const Feature trial(
    [](Functions& f) {
      f.On(&ReqRank::LeagueTrialArenaRank, &Board);
      f.On(&ReqLeagueTrial::IndexView, &Index);
      f.On(&ReqLeagueTrial::QueryAwardConfigs, [](Account&) { return Tiers(); });
      f.On(&ReqLeagueTrial::QueryLeagueTrialIncreaseBuff, [](Account&) {
        constexpr double kAsClientsRead = 10;  // they show ten times the number as percent
        std::string buffs, prices;
        for (const Kit& kit : kKits)
          buffs += fmt::format("{},", kit.percent / kAsClientsRead), prices += fmt::format("{},", kit.diamonds);
        return std::tuple(buffs, prices);
      });
      f.On(&ReqLeagueTrial::ActivateHuangShiKits, &BuyKit);
      f.On(&ReqLeagueTrial::StartFightA, &Begin);
      f.On(&ReqLeagueTrial::StartFightB, [](Account& me, int64_t enemy) { return StartPart(me, 1, enemy); });
      f.On(&ReqLeagueTrial::StartFightC, [](Account& me, int64_t enemy) { return StartPart(me, 2, enemy); });
      f.On(&ReqLeagueTrial::NextFightA, [](Account& me, int64_t id) { return ThreeBattles(me, kKind).Next(0, id); });
      f.On(&ReqLeagueTrial::NextFightB, [](Account& me, int64_t id) { return ThreeBattles(me, kKind).Next(1, id); });
      f.On(&ReqLeagueTrial::NextFightC, &NextC);
    },
    [](Account& me, Prepared) { BeginDay(me); }, 75);
}  // namespace
}  // namespace server
