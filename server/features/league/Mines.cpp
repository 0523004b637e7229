/*
 * Runs the weekly contest for the mines by the clock, the players' requests and a hook that runs
 * each second. The state of a contested mine lies in world.kept; a War refers to it, and building
 * one first ends an attack whose time is over. An attack has two phases: BeginAttack sets up the
 * guardian, Hurt wears it down, and then Fought counts the fights with the defenders until the
 * mine changes hands or the time is up. A player's fight is counted when it starts and changes the
 * mine when it ends, so its end checks again whether the attack still goes on.
 */
#include "engine/Random.h"
#include "engine/Texts.h"
#include "requests/ReqLeagueMine.h"
#include "requests/ReqLeagueMonsterBattle.h"
#include "server/features/league/Guardian.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The war for the mines. On Sunday from 20:50 to 21:00 the week is settled, then the mines produce until Monday 21:00, and
// from then on any league may rob them. Who robs one beats its guardian first, whose wounds all attackers share, and then
// its defenders. Members fight along after a player's fight, and now and then another league comes for his own mines.
namespace server {
namespace {
using Mine = LeagueMine;
enum Code {
  NoMine = 201963,
  NotOpen = 201964,
  Settling = 201965,
  Taken = 201966,
  OwnMine = 201967,
  Protected = 201969,
  NoDefender = 201970,
  DefenderTired = 201971,
  GuardianStands = 201973,
  GuardianFallen = 201956,
  NoFightsLeft = 201975
};
constexpr int kOwn = 1;            // the type of each league's own mine
constexpr int kFightsADay = 3;     // of a member, in each phase
constexpr int kWins = 5;           // over defenders, as a login tells
constexpr int kTimesStronger = 4;  // a guardian's hit points against so many attackers
constexpr int kRounds = 12;
constexpr int64_t kPhaseLasts = Days::kDay;
constexpr int64_t kFellows[] = {3000, 7000};         // when members fight along, in milliseconds
constexpr int64_t kRaidersEach = 2 * Days::kMinute;  // one of another league's members comes

// Depends on the clock alone and is the same for all mines; War replaces it with the robbing
// status for one under attack. On Monday 20:59 the mines still produce, at 21:00 they can be
// robbed.
int Status() {
  const int64_t today = Days::Today(), now = World::Now();
  const int day = Days::WeekDay();
  const bool sunday = day == 7, evening = now >= Days::At(today, 21);
  if ((sunday && evening) || (day == 1 && !evening)) return Mine::LEAGUE_MINE_STAUS_IN_PRODUCTION;
  // Sunday from 21:00 has been dealt with above, so this leaves just the ten minutes before.
  return sunday && now >= Days::At(today, 20, 50) ? int{Mine::LEAGUE_MINE_STAUS_FINISH}
                                                  : int{Mine::LEAGUE_MINE_STAUS_WAITING_SNATCING};
}
// A phase lasts a day, but not beyond the week's end.
int64_t EndOfPhase() {
  // An attack begun on Saturday at 22:00 would last until Sunday 22:00 and is cut to Sunday 20:50.
  // Adding 7 minus the weekday leads to this week's Sunday: four days on from Wednesday, none on
  // Sunday itself.
  return std::min(World::Now() + kPhaseLasts, Days::At(Days::Today() + 7 - Days::WeekDay(), 20, 50));
}
bool Open() { return Status() == Mine::LEAGUE_MINE_STAUS_WAITING_SNATCING; }

template <class Tell>
void TellAll(World& world, Tell tell) {
  for (auto& [id, who] : world.Accounts())
    if (who->connected && who->player) tell(*who);
}

// The guardian of a league, or, below 1, of the mines that nobody holds.
std::tuple<Rec<LeagueMonster>, List<LeagueMonsterEquip>> GuardianOf(World& world, int64_t league) {
  if (league > 0) {
    const Guardian guardian(world, league);
    return {guardian.Monster(), guardian.Equips()};
  }
  // Wild fills the list through its reference, so it has to run before the answer is put together.
  List<LeagueMonsterEquip> equips;
  const Rec<LeagueMonster> monster = Guardian::Wild(equips);
  return {monster, equips};
}

// --- One mine

class War {
 public:
  // Keeps no state of its own: its members refer to what the world keeps, so several Wars for one
  // mine see the same thing, and copying one copies no mine. Building it may change the mine and
  // tell the clients, which is why the hook below builds one just for that.
  War(World& world, int id)
      : world(world),
        mine(*Kept<Rec<Mine>>(world, id, "mine", [&] { return Begin(world, id); })),
        boss(Kept<Rec<LeagueMineBossRecord>>(world, id, "boss")),
        records(Kept<List<LeagueMineBattleRecord>>(world, id, "records")),
        army(Kept<List<LeagueDefendInfor>>(world, id, "army")),
        ends(Kept<int64_t>(world, id, "ends")),
        wonOn(Kept<int64_t>(world, id, "wonOn")) {
    // Two things end here: the protection of a fresh winner, once the day has changed, and a
    // running attack when robbing time or its phase is over or the attacking league no longer
    // exists.
    const bool over =
        (mine.attackType == Mine::LEAGUE_MINE_DEFAULT_ARMY_FAIL && wonOn != Days::Today()) ||
        (mine.attackLeagueId && (!Open() || World::Now() > ends || !Leagues::Find(world, mine.attackLeagueId)));
    if (over) EndAttack();
    const auto holder = Leagues::Find(world, mine.leagueId);
    // A league that has ended leaves its mine to nobody.
    if (!holder) mine.leagueId = 0;
    mine.leagueName = holder ? holder->name : "无人占领";
    mine.playerCount = holder ? Leagues::Present(world, holder->id).size() : 0;
    // Ids above 0 are players, who may be gone by now. The others belong to the default army and
    // stay.
    army.RemoveIf([&](auto& d) { return d->playerId > 0 && !world.Has(d->playerId); });
    mine.status = Open() && mine.attackLeagueId ? int{Mine::LEAGUE_MINE_STAUS_SNATCING} : Status();
    mine.remainMinutes = Left() / 60;
    // Told last, when all fields are right again, and only if something ended.
    if (over) Tell();
  }

  World& world;
  Mine& mine;
  // Null until an attack begins and again after EndAttack. A change of holder leaves it until the
  // winner's protection ends.
  Rec<LeagueMineBossRecord>& boss;
  List<LeagueMineBattleRecord>& records;
  // Drawn up when the attack begins, and it also counts how often each one has been fought.
  List<LeagueDefendInfor>& army;
  int64_t& ends;   // of the running phase
  int64_t& wonOn;  // the day; whoever has just won it keeps it until midnight

  // In seconds, though the clock runs in milliseconds: 5,400,000 left give 5400, which the
  // constructor turns into 90 minutes. Never negative, and 0 without an attack.
  int64_t Left() const { return mine.attackLeagueId ? std::max<int64_t>(ends - World::Now(), 0) / 1000 : 0; }
  // A copy, so later changes to the mine do not reach what has been handed out.
  Rec<Mine> Shown() const { return New<Mine>(mine); }
  void Tell() const {
    TellAll(world, [&](Account& who) { who.pushes.PushLeagueMine(Shown()); });
  }

  Rec<LeagueMonster> Guard() const { return std::get<0>(GuardianOf(world, mine.leagueId)); }

  // The caller has made sure that robbing is allowed and nobody else attacks. The guardian starts
  // unhurt, and the counts and records of an earlier attack go.
  void BeginAttack(int64_t league) {
    mine.attackLeagueId = league, mine.attackType = Mine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE;
    mine.defendFailTimes = mine.defendWinTimes = 0;
    mine.status = Mine::LEAGUE_MINE_STAUS_SNATCING;
    boss = New<LeagueMineBossRecord>();
    boss->mineId = mine.mineId, boss->attackLeagueId = league;
    // A guardian with 50,000 hit points stands here with 200,000, since all attackers wear down
    // the same one.
    boss->hp = boss->maxHp = Guard()->attr->maxhp * kTimesStronger;
    records.clear();
    // Fixed for the whole attack: who joins the holding league later does not defend.
    army = Defenders();
    ends = EndOfPhase();
    Tell();
  }

  // The present members of the holding league, or the default army from the table if nobody holds
  // the mine. Each begins with no fights counted.
  List<LeagueDefendInfor> Defenders() const {
    List<LeagueDefendInfor> all;
    auto add = [&](int64_t id, const std::string& name, int head, int level) {
      auto d = New<LeagueDefendInfor>();
      d->playerId = id, d->leagueId = mine.leagueId, d->name = name, d->headIcon = head, d->level = level;
      all.push_back(d);
      // Handed back so that the default army can add its gateId, from which its line-up is made.
      return d;
    };
    if (mine.leagueId < 1)
      for (auto& row : XmlSysConfig::LeagueDefaultArmys())
        add(row->playerId, row->name, row->headIcon, row->level)->gateId = row->gateId;
    else
      for (auto& member : Leagues::Present(world, mine.leagueId)) {
        const Account* who = world.Find(member->playerId);
        add(who->id, who->player->name, who->player->head, who->player->level);
      }
    return all;
  }

  // --- What a fight changes
  void Hurt(const Account& by, int64_t damage) {
    // Held at 0, so the blow that exceeds what is left ends the phase just as an exact one does.
    boss->hp = std::max<int64_t>(boss->hp - damage, 0);
    Record(by, damage, fmt::format("{}对神兽造成了{}点伤害", by.player->name, damage));
    if (boss->hp) return;
    mine.attackType = Mine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL;
    // The second phase gets its own day from here, again not beyond the week's end.
    ends = EndOfPhase();
    Tell();
  }
  // Counts one fight for the defender and for the mine. won is seen from the attackers: their
  // victory raises defendFailTimes, their defeat defendWinTimes.
  void Fought(const Account& by, LeagueDefendInfor& defender, bool won) {
    ++defender.defendTimes, defender.defendWinTimes += !won;
    ++(won ? mine.defendFailTimes : mine.defendWinTimes);
    // Looked at after the count above, so the fight just finished is included.
    const bool noneLeft =
        army.Find([](auto& d) { return d->defendTimes < Mine::LEAGUE_MINE_DEFENED_TIMES; }) == nullptr;
    // Five victories take the mine. A small league may not have that many fights to offer, so it
    // is also lost when all its defenders are used up without a single success. A defeat of the
    // attackers rules out this second way.
    if (won && (mine.defendFailTimes >= kWins || (noneLeft && !mine.defendWinTimes))) Change(by);
    Record(by, 0, fmt::format("{}{}{}", by.player->name, won ? "战胜了" : "败给了", defender.name));
    Tell();
  }

  // EndAttack leaves the status alone, so it is set back to the clock's before the clients hear of
  // it.
  void GiveUp() {
    EndAttack();
    mine.status = Status();
    Tell();
  }

 private:
  // Finds the value by mine and name. Only types with a mineId can be empty and get made: the mine
  // is filled by Begin, while the boss has no maker of its own and so stays null.
  template <class T, class Make = T (*)()>
  static T& Kept(World& world, int id, const char* what, Make make = [] { return T(); }) {
    T& thing = world.kept.Get<T>(fmt::format("mines.{}.{}", id, what));
    if constexpr (requires { thing->mineId; })
      if (!thing) thing = make();
    return thing;
  }
  // The first one waits for anybody, the others belong to leagues of the server's own players.
  static Rec<Mine> Begin(World& world, int id) {
    auto mine = New<Mine>();
    mine->mineId = id;
    const List<League>& leagues = Leagues::All(world);
    // Ids ending in 3 go to the first league, in 5 to the third. Endings 0 to 2 give a negative
    // place and stay free, as do places beyond the list. This happens once, when the mine is first
    // looked at.
    if (const int place = id % 10 - 3; place >= 0 && place < leagues.size()) mine->leagueId = leagues[place]->id;
    return mine;
  }
  // The holder stays. Resetting attackType also lifts the protection after a victory; army and
  // records remain until the next attack.
  void EndAttack() {
    mine.attackLeagueId = 0, mine.attackType = Mine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE;
    mine.defendFailTimes = mine.defendWinTimes = 0;
    boss = nullptr;
  }
  void Change(const Account& by) {
    const auto league = Leagues::Of(by);
    const auto row = XmlSysConfig::LeagueMineConfs().Find([&](auto& r) { return r->id == mine.mineId; });
    // The old holder hears of it first, because its id is overwritten below.
    if (mine.leagueId > 0) Leagues::Tell(world, mine.leagueId, fmt::format("{}被{}夺走了", row->name, league->name));
    Leagues::Tell(world, league->id, fmt::format("{}带领大家占领了{}", by.player->name, row->name));
    mine.leagueId = league->id, mine.leagueName = league->name;
    // This type does double duty: the army is beaten, and nobody may attack until the constructor
    // sees that wonOn is no longer today.
    mine.attackLeagueId = 0, mine.attackType = Mine::LEAGUE_MINE_DEFAULT_ARMY_FAIL;
    mine.status = Status();
    wonOn = Days::Today();
  }
  // Keeps the line for those who look at the mine later and pushes it to everybody connected, as
  // "mine;damage;text". Fights against defenders carry a damage of 0.
  void Record(const Account& by, int64_t damage, const std::string& text) {
    auto record = New<LeagueMineBattleRecord>();
    record->mineId = mine.mineId, record->playerId = by.id, record->extral = text;
    records.push_back(record);
    world.Changed(by);
    TellAll(world, [&](Account& who) {
      who.pushes.PushLeagueMineBattleResult(fmt::format("{};{};{}", mine.mineId, damage, text));
    });
  }
};

// Mines of this type are never fought over. No War is built for them, and each player sees his own
// league as the holder.
bool IsOwn(const LeagueMineConf& row) { return row.type == kOwn; }
Rec<LeagueMineConf> Row(int id) {
  auto row = XmlSysConfig::LeagueMineConfs().Find([=](auto& r) { return r->id == id; });
  if (!row) throw Refused{NoMine, ""};
  return row;
}
// The way in for ids sent by clients: an unknown mine and a league's own are both refused.
War Contested(Account& me, int id) {
  if (IsOwn(*Row(id))) throw Refused{NoMine, ""};
  return {me.world, id};
}
Rec<Mine> Shown(Account& me, int id) {
  if (!IsOwn(*Row(id))) return War(me.world, id).Shown();
  auto mine = New<Mine>();
  mine->mineId = id, mine->status = Status();
  if (auto league = Leagues::Of(me)) mine->leagueId = league->id, mine->leagueName = league->name;
  return mine;
}
List<Mine> AllMines(Account& me) {
  List<Mine> all;
  for (auto& row : XmlSysConfig::LeagueMineConfs()) all.push_back(Shown(me, row->id));
  return all;
}

// --- Fights

// How often somebody has fought today: the guardian, and defenders.
enum Phase { AgainstGuardian, AgainstArmy };
// The list holds the day and then one count for each phase: {today, 2, 1} means two fights against
// the guardian and one against defenders. Another day starts it at 0 again. The result is a
// reference, so callers count by raising it.
int64_t& Fights(Account& who, Phase phase) {
  List<int64_t>& counts = who.kept.Get<List<int64_t>>("mines.fights");
  if (counts.empty() || counts[0] != Days::Today()) counts = {Days::Today(), 0, 0};
  return counts[1 + phase];
}
void NeedFight(Account& me, Phase phase) {
  if (Fights(me, phase) >= kFightsADay) throw Refused{NoFightsLeft, ""};
}
Rec<LeagueMineUiInfo> Counts(Account& me, const War& war, Phase phase) {
  auto counts = New<LeagueMineUiInfo>();
  counts->minutes = war.Left(), counts->maxTimes = kFightsADay;
  counts->attackTimes = std::max<int64_t>(kFightsADay - Fights(me, phase), 0);
  return counts;
}

// The guardian as a line-up of one. It needs a running attack, since the hit points come from the
// boss record.
Rec<TeamPosInfo> GuardLineUp(const War& war) {
  const Rec<LeagueMonster> guard = war.Guard();
  const auto look = XmlSysConfig::FindLeagueMonsterById(guard->monsterId);
  auto monster = New<NpcRole>();
  monster->roleId = monster->pos = monster->npcType = 1, monster->wave = 1;
  monster->modelId = look->modelId, monster->roleClass = look->roleClass, monster->element = look->element;
  monster->name = guard->name, monster->skillId = guard->skillId;
  monster->level = 20 + guard->level, monster->rebirth = guard->rebirth;
  Rec<TeamPosInfo> team = Battle::LineUp({monster});
  // Replaces the full hit points by what earlier attackers have left, and this is how the wounds
  // carry over from fight to fight.
  team->attackers[0]->hp = war.boss->hp, team->attackers[0]->hpMax = war.boss->maxHp;
  return team;
}
// It fights with all that its screen shows: what members have fed it counts.
Battle::Side GuardSide(const War& war, const Rec<TeamPosInfo>& lineUp) {
  // The attributes are replaced by the guardian's own during the fight. The lambda holds the
  // record by value, so it lives as long as the side does. A skill that is not in the list counts
  // as level 1.
  const Rec<LeagueMonster> guard = war.Guard();
  const auto skill = guard->monsterSkillInfos.Find([&](auto& info) { return info->skillId == guard->skillId; });
  return {.lineUp = lineUp,
          .favour = [guard](int, PlayerRoleAttr& attr, int&) { attr = *guard->attr; },
          .skillLevel = skill ? skill->level : 1};
}
// Adds up what the right side lost; the attackers stand on the left. Losses are negative and
// healing is left out: -120, +30 and -80 make 200.
int64_t DamageIn(const BattleField& field) {
  int64_t damage = 0;
  for (auto& line : field.record->list)
    for (auto& effect : line->list)
      if (!effect->defencerLeft)
        for (int hp : effect->hp) damage -= std::min(hp, 0);
  return damage;
}

Rec<BattlePosInfo> FightGuardian(Account& me, int mineId, int64_t) {
  const War war = Contested(me, mineId);
  if (!Open()) throw Refused{NotOpen, ""};
  if (war.mine.attackLeagueId != Leagues::Need(me)->id) throw Refused{NotOpen, ""};
  if (war.mine.attackType != Mine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE) throw Refused{GuardianFallen, ""};
  NeedFight(me, AgainstGuardian);
  // Counted at the start, so a fight that is broken off is used up as well.
  ++Fights(me, AgainstGuardian);
  return RunningBattle::Begin(me, {.kind = "mine.guardian",
                                   .what = {mineId},
                                   .own = Battle::LineUp(me),
                                   .waves = {GuardLineUp(war)},
                                   .longest = kRounds});
}
// Each finished fight brings two more after 3 and 7 seconds, fought by the server's own players
// through FightAlong.
void CallFellows(Account& me, int mineId) {
  for (int64_t when : kFellows) Later::Will(me, "mines.fellows", mineId, when);
}
void EndWithGuardian(Account& me, int mineId, const BattleField& last) {
  me.Did(Deed::FoughtMine);
  // Built anew, because the mine may have changed while the fight went on.
  War war = Contested(me, mineId);
  if (!war.boss || war.mine.attackLeagueId != me.player->leagueId) return;  // the attack is over
  // Another attacker may have felled the guardian in the meantime. Then the damage no longer
  // counts, but the fellows still come, now against the defenders.
  if (war.mine.attackType == Mine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE) war.Hurt(me, DamageIn(last));
  CallFellows(me, mineId);
}

// The mine for which the player's league fights, with that defender.
struct Duel {
  War war;
  Rec<LeagueDefendInfor> defender;
};
// Without a mineId all contested mines are searched, since one of the requests names only the
// defender. The result is the first mine that the player's league attacks, where this defender
// stands and the guardian has fallen.
Duel FindDuel(Account& me, int64_t defender, int mineId = 0) {
  const int64_t league = Leagues::Need(me)->id;
  bool stands = false;
  for (auto& row : XmlSysConfig::LeagueMineConfs()) {
    if (IsOwn(*row) || (mineId && row->id != mineId)) continue;
    const War war(me.world, row->id);
    const Rec<LeagueDefendInfor> found = war.army.Find([=](auto& d) { return d->playerId == defender; });
    if (war.mine.attackLeagueId != league || !found) continue;
    if (war.mine.attackType != Mine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE) return {war, found};
    stands = true;
  }
  // Tells a defender who is still covered by his guardian from one who is not there at all.
  throw Refused{stands ? GuardianStands : NoDefender, ""};
}
// A player defends with his line-up as it is now, not as it was when the attack began.
Rec<TeamPosInfo> DefenderLineUp(const War& war, const LeagueDefendInfor& d) {
  if (d.playerId > 0) return Battle::LineUp(*war.world.Find(d.playerId), false);
  return Battle::LineUp(XmlSysConfig::ShowNpcRole(d.gateId, 0));
}
Rec<BattlePosInfo> FightDefender(Account& me, int64_t id, int mineId) {
  const Duel duel = FindDuel(me, id, mineId);
  if (duel.defender->defendTimes >= Mine::LEAGUE_MINE_DEFENED_TIMES) throw Refused{DefenderTired, ""};
  NeedFight(me, AgainstArmy);
  ++Fights(me, AgainstArmy);
  // Stores the mine that was found, not the mineId passed in, which may be 0. EndWithDefender gets
  // both values back.
  return RunningBattle::Begin(me, {.kind = "mine.army",
                                   .what = {duel.war.mine.mineId, id},
                                   .own = Battle::LineUp(me),
                                   .waves = {DefenderLineUp(duel.war, *duel.defender)},
                                   .enemy = id > 0 ? me.world.Find(id) : nullptr});
}
// A defender or attack that is gone by the end of the fight leaves the mine unchanged.
void EndWithDefender(Account& me, int mineId, int64_t id, bool won) {
  me.Did(Deed::FoughtMine);
  War war = Contested(me, mineId);
  auto defender = war.army.Find([=](auto& a) { return a->playerId == id; });
  if (!defender || war.mine.attackLeagueId != me.player->leagueId) return;  // somebody else was quicker
  war.Fought(me, *defender, won);
  CallFellows(me, mineId);
}

// One of the server's own players fights for his league, if one has fights left.
void FightAlong(World& world, int64_t league, int mineId) {
  War war(world, mineId);
  // The order was given seconds ago, and the attack may be over since then.
  if (war.mine.attackLeagueId != league) return;
  const bool guardian = war.mine.attackType == Mine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE;
  std::vector<Account*> able;
  for (auto& member : Leagues::Members(world, league))
    if (Account* who = Others::Is(member->playerId) ? world.Find(member->playerId) : nullptr)
      if (Fights(*who, guardian ? AgainstGuardian : AgainstArmy) < kFightsADay) able.push_back(who);
  if (able.empty()) return;
  Account& who = *able[static_cast<size_t>(Random::Int(0, static_cast<int>(able.size())))];
  ++Fights(who, guardian ? AgainstGuardian : AgainstArmy);
  if (guardian)
    return war.Hurt(who,
                    DamageIn(*Battle::Fight({Battle::LineUp(who), &who}, GuardSide(war, GuardLineUp(war)), kRounds)));
  // The first one in the list who can still be fought, so defenders are worn down in order.
  auto defender = war.army.Find([](auto& d) { return d->defendTimes < Mine::LEAGUE_MINE_DEFENED_TIMES; });
  if (!defender) return;
  const Account* enemy = defender->playerId > 0 ? world.Find(defender->playerId) : nullptr;
  war.Fought(who, *defender,
             Battle::Fight({Battle::LineUp(who), &who}, {DefenderLineUp(war, *defender), enemy})->record->leftWin);
}

const Feature mines([](Functions& f) {
  f.On(&ReqLeagueMine::QueryLeagueMines, AllMines);
  f.On(&ReqLeagueMine::QuerLeagueMine, Shown);
  // Opens the attack for the whole league. A member who asks again while it runs gets the present
  // state, and nothing starts over.
  f.On(&ReqLeagueMine::RobMine, [](Account& me, int id) {
    War war = Contested(me, id);
    const int64_t league = Leagues::Need(me)->id;
    if (!Open()) throw Refused{Status() == Mine::LEAGUE_MINE_STAUS_FINISH ? Settling : NotOpen, ""};
    if (war.mine.leagueId == league) throw Refused{OwnMine, ""};
    if (war.mine.attackType == Mine::LEAGUE_MINE_DEFAULT_ARMY_FAIL) throw Refused{Protected, ""};
    if (war.mine.attackLeagueId && war.mine.attackLeagueId != league) throw Refused{Taken, ""};
    if (!war.mine.attackLeagueId) war.BeginAttack(league);
    return war.Shown();
  });
  f.On(&ReqLeagueMine::QueryLeagueMonster, [](Account& me, int64_t league) { return GuardianOf(me.world, league); });
  f.On(&ReqLeagueMine::QueryLeagueMonsterBattleInfo, [](Account& me, int id) {
    const War war = Contested(me, id);
    const Rec<LeagueMonster> guard = war.Guard();
    // A copy of the pointer: the record made below for an untouched guardian is only shown, and
    // the mine keeps none.
    auto boss = war.boss;
    if (!boss) {  // nobody has hurt it
      boss = New<LeagueMineBossRecord>();
      boss->mineId = id, boss->hp = boss->maxHp = guard->attr->maxhp * kTimesStronger;
    }
    return std::tuple(guard->monsterId, war.records, boss, Counts(me, war, AgainstGuardian));
  });
  f.On(&ReqLeagueMine::QueryLeagueMineArmy, [](Account& me, int64_t, int id) {
    const War war = Contested(me, id);
    return std::tuple(war.army, war.records, Counts(me, war, AgainstArmy), war.Shown());
  });
  // Who would defend now, without the counts of a running attack; QueryLeagueMineArmy shows those.
  f.On(&ReqLeagueMine::QueryLeagueMineInfoArmy, [](Account& me, int id) { return Contested(me, id).Defenders(); });
  f.On(&ReqLeagueMine::QueryLeagueMineDefaultArmy, [](Account& me, int id) {
    List<LeagueArmy> army;
    for (auto& d : Contested(me, id).Defenders()) {
      army.push_back(New<LeagueArmy>());
      army.back()->playerId = d->playerId, army.back()->defendMineId = id;
    }
    return army;
  });

  f.On(&ReqLeagueMonsterBattle::StartFight, FightGuardian);
  f.On(&ReqLeagueMonsterBattle::StartFightDefaultArmy,
       [](Account& me, int64_t id) { return FightDefender(me, id, 0); });
  f.On(&ReqLeagueMonsterBattle::StartFightPlayerArmy,
       [](Account& me, int mineId, int64_t id) { return FightDefender(me, id, mineId); });
  f.On(&ReqLeagueMonsterBattle::PvpNextFight, [](Account& me, int64_t progress, int pet) {
    RunningBattle battle(me, "mine.guardian", progress);
    const int mine = static_cast<int>(battle.What(0));
    // No line-up is given, as the fight has had it since its start. This adds the guardian's
    // attributes and skill level for the next step.
    battle.EnemiesAre(GuardSide(Contested(me, mine), nullptr));
    return battle.Next(1, pet, [&](BattleField& last) { EndWithGuardian(me, mine, last); });
  });
  // Serves both requests, because default army and players' army are fought under the same kind,
  // "mine.army".
  auto army = [](Account& me, int64_t progress, int pet) {
    RunningBattle battle(me, "mine.army", progress);
    return battle.Next(1, pet, [&](BattleField& last) {
      EndWithDefender(me, static_cast<int>(battle.What(0)), battle.What(1), last.record->leftWin);
    });
  };
  f.On(&ReqLeagueMonsterBattle::NextFightDefaultArmy, army);
  f.On(&ReqLeagueMonsterBattle::NextFightPlayertArmy, army);
});

// --- What happens by itself

// "kind,item,count;…" of a day
std::string YieldOf(const LeagueMineConf& row, int64_t days) {
  // Takes the part before the first semicolon, or the whole text if there is none. "3,5,20" for
  // two days becomes "3,5,40"; fewer than three numbers yield nothing.
  const std::vector<int> day = Texts::Ints(row.extra.substr(0, row.extra.find(';')));
  return day.size() < 3 ? "" : fmt::format("{},{},{}", day[0], day[1], day[2] * days);
}

// At 21:00 whoever holds a mine gets what it yields; who comes after some days, all of it at once.
void PayYields(World& world, int64_t days) {
  for (auto& [id, who] : world.Accounts()) {
    if (Others::Is(id) || !who->player || !Leagues::Of(*who)) continue;
    for (auto& row : XmlSysConfig::LeagueMineConfs()) {
      // A league's own mine pays all its members, a contested one only those of the league that
      // holds it at this moment, for all the days at once.
      if (!IsOwn(*row) && War(world, row->id).mine.leagueId != who->player->leagueId) continue;
      Mails::Send(*who, {.title = "矿场收获",
                         .text = days > 1 ? fmt::format("{}这{}天的产物，请收好。", row->name, days)
                                          : fmt::format("{}今天的产物，请收好。", row->name),
                         .awards = YieldOf(*row, days)});
    }
    world.Changed(*who);
  }
}

// Once a day another league may come for a mine that a player's league holds. Its members fight one after the other, first
// against the guardian, then against the defenders.
void Raid(World& world, int64_t holder) {
  for (auto& row : XmlSysConfig::LeagueMineConfs()) {
    if (IsOwn(*row)) continue;
    War war(world, row->id);
    // Only mines of this league that can be fought over now, not those it has just won.
    if (war.mine.leagueId != holder || war.mine.attackType == Mine::LEAGUE_MINE_DEFAULT_ARMY_FAIL || !Open()) continue;
    int64_t& asked = world.kept.Get<int64_t>(fmt::format("mines.{}.raid", row->id));  // the day
    // The order of the conditions matters: the exchange marks the day before the draw, so a mine
    // gets one draw a day even if nobody comes.
    if (!war.mine.attackLeagueId && std::exchange(asked, Days::Today()) != Days::Today() && Random::Int(0, 2)) {
      const List<League>& leagues = Leagues::All(world);
      const Rec<League>& robbers = leagues[Random::Int(0, leagues.size())];
      // The draw may also hit the holder itself or a league led by a player; then no one comes
      // today.
      if (robbers->id != holder && Others::Is(robbers->gmId)) war.BeginAttack(robbers->id);
    }
    const Rec<League> robbers = Leagues::Find(world, war.mine.attackLeagueId);
    if (!robbers || !Others::Is(robbers->gmId)) continue;
    // After five defeats the raiders go home before their time is up.
    if (war.mine.defendWinTimes < kWins) FightAlong(world, robbers->id, row->id);
    else war.GiveUp();
  }
}

// Runs for each player, but what it does is shared: the kept values below make sure that payment
// and news happen once and not for every player.
const EverySecond war([](Account& me) {
  if (!Leagues::Of(me)) return;
  World& world = me.world;
  for (auto& row : XmlSysConfig::LeagueMineConfs())
    if (!IsOwn(*row)) War(world, row->id);  // an attack whose time is over ends
  // Who gives 0 when nothing more is due, so all fights that have come due are made up for at
  // once.
  while (const int64_t mine = Later::Who(me, "mines.fellows"))
    FightAlong(world, me.player->leagueId, static_cast<int>(mine));

  // Clients move all mines on by themselves at 20:50 and 21:00: shortly afterwards they hear how it really is.
  constexpr int64_t kShortly = 3000;
  const int64_t now = World::Now() - kShortly, today = Days::Today();
  // Grows by one at 20:50 and at 21:00, but not at midnight: day 100 has 200, then 201, then 202,
  // and day 101 begins with 2 * 101, again 202.
  const int64_t moment = 2 * today + (now >= Days::At(today, 20, 50)) + (now >= Days::At(today, 21));
  int64_t& told = world.kept.Get<int64_t>("mines.told");
  int64_t& paid = world.kept.Get<int64_t>("mines.paid");
  const int64_t lastHarvest = now >= Days::At(today, 21) ? today : today - 1;
  // In a new world nothing is owed for the days before it began.
  if (!told) told = moment, paid = lastHarvest;
  // With paid at day 100 and the last harvest on day 103, three days are paid together. paid never
  // goes down, so a clock set back does not pay a day twice.
  if (const int64_t days = lastHarvest - std::exchange(paid, std::max(paid, lastHarvest)); days > 0)
    PayYields(world, days);
  // Made separately for each receiver, since a league's own mine looks different to everyone.
  if (std::exchange(told, moment) != moment)
    TellAll(world, [](Account& who) {
      for (auto& mine : AllMines(who)) who.pushes.PushLeagueMine(mine);
    });

  int64_t& raiders = Leagues::Kept<int64_t>(world, me.player->leagueId, "raiders");  // when they were there last
  // The time is kept for the league, so several members being there do not make the raiders fight
  // more often.
  if (World::Now() - raiders < kRaidersEach) return;
  raiders = World::Now();
  Raid(world, me.player->leagueId);
});
}  // namespace
}  // namespace server
