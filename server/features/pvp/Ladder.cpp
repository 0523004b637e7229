/*
 * Keeps two arena ladders as stored lists of ids and settles the fights over them from one
 * player's side. Everybody() is the stored order, which Rank() extends and Change() swaps; Order()
 * is a filtered copy from which ranks are counted. MayFight() checks and CountFight() counts,
 * while Ended() moves the winner, pays and writes the reports, for a real opponent in his own
 * account too. BeginDay() sets the day's fights, mails the award for the rank and lets some of the
 * server's own players attack.
 */
#include "server/features/pvp/Ladder.h"

#include "engine/Random.h"
#include "engine/Texts.h"
#include "server/game/Battle.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/Replays.h"
#include "server/game/RunningBattle.h"
#include "server/game/SuperTeams.h"
#include "server/game/Tables.h"

namespace server {
namespace {
constexpr int kWait = 300;  // seconds after a fight
constexpr int kFightsADay = 5, kPriceOfFight = 50;
constexpr int kCandidates = 10, kReports = 20, kMostAttacks = 3;
constexpr int kForVictory = 30, kForDefeat = 10, kDiamondsForPlace = 2, kMostForBest = 200;
enum Code { NoFights = 30005, Wait = 30013, Nobody = 30015, NothingUsed = 30019, NoMoreToBuy = 30020 };

// Null when no row has this id. Exists() relies on that for negative ids.
Rec<SuperPvpNpcTeamConf> Npc(int64_t id) {
  return XmlSysConfig::SuperPvpNpcTeamConfs().Find([&](auto& row) { return row->playerId == id; });
}

// The first threshold that his rank reaches; none: too far behind.
Rec<FuncMall> AwardOf(const std::string& key, int rank) {
  Rec<FuncMall> best;
  int least = 0;
  for (auto& [name, row] : XmlSysConfig::FuncMall()) {
    if (!name.starts_with(key)) continue;
    const int threshold = std::atoi(name.c_str() + key.size());
    // The smallest threshold that is not below the rank wins, whatever order the rows come in:
    // with rows for 10 and 50, rank 12 gets the one for 50. A name without a number after the key
    // counts as 0 and never matches, as ranks start at 1.
    if (threshold >= rank && (!best || threshold < least)) best = row, least = threshold;
  }
  return best;
}
}  // namespace

// The name is also part of the keys "ladder.arena", "arena.best" and "arena.reports", so with
// another name the stored order, best ranks and reports would no longer be found.
const Ladder Ladder::kArena{"arena",
                            &DailyInfo::dailyArenaInfo,
                            FuncMall::ARENA_RANK_AWARD,
                            Award::TYPE_SCORE,
                            PvpRecord::TYPE_ARENA_ATTACK,
                            PvpRecord::TYPE_ARENA_DEFEND,
                            Deed::FoughtArena,
                            Deed::WonArena,
                            false};
const Ladder Ladder::kSuper{"superArena",
                            &DailyInfo::dailySuperArenaInfo,
                            FuncMall::SUPER_ARENA_RANK_AWARD,
                            Award::TYPE_SUPER_SCORE,
                            PvpRecord::TYPE_SUPER_ARENA_ATTACK,
                            PvpRecord::TYPE_SUPER_ARENA_DEFEND,
                            Deed::FoughtSuperArena,
                            Deed::WonSuperArena,
                            true};

// --- The order

// At first the server's own players stand there by their levels, and in the super arena the teams that nobody plays.
List<int64_t>& Arena::Everybody() const {
  // An empty list means that the ladder was not built yet. Callers get a reference to the stored
  // list, so what they change stays.
  List<int64_t>& all = me_.world.kept.Get<List<int64_t>>(std::string("ladder.") + ladder_.name);
  if (!all.empty()) return all;
  std::vector<std::pair<int, int64_t>> levels;
  for (int64_t id : Others::All()) levels.emplace_back(Others::Level(id), id);
  if (ladder_.super)
    for (const Rec<SuperPvpNpcTeamConf>& row : XmlSysConfig::SuperPvpNpcTeamConfs())
      levels.emplace_back(row->level, row->playerId);
  // Sorts by level downwards, and within a level by the greater id, so teams with negative ids
  // stand behind players of the same level.
  std::ranges::sort(levels, std::greater());
  for (const auto& [level, id] : levels) all.push_back(id);
  return all;
}
List<int64_t> Arena::Order() const {
  // A copy, so the filter leaves the stored places alone. An index in here is not an index in
  // Everybody() once somebody is gone.
  List<int64_t> order = Everybody();
  order.RemoveIf([this](int64_t id) { return !Exists(id); });
  return order;
}
bool Arena::Exists(int64_t id) const { return id < 0 ? !!Npc(id) : me_.world.Has(id); }

int Arena::Rank(int64_t id) const {
  // Asking for a rank is enough to enter somebody at the end, although the method is const. For an
  // id that no longer exists the result is 0, which Change() tests for.
  if (!Everybody().Contains(id)) Everybody().push_back(id);
  return Order().IndexOf(id) + 1;
}
void Arena::StandAt(int rank) const {
  List<int64_t>& all = Everybody();
  // He is taken out first, so that he does not stand there twice and the size below is that
  // without him. Rank 1 puts him at the front, and a rank beyond the end puts him last.
  all.Remove(me_.id);
  all.insert(all.begin() + std::min(rank - 1, all.size()), me_.id);
}

// 0 means that no best rank was recorded yet.
int32_t& Arena::Best() const { return me_.kept.Get<int32_t>(std::string(ladder_.name) + ".best"); }

// Builds what clients see of one participant. A negative id must have its row, so check Exists()
// first where that is not certain; a player who cannot be found is refused with Nobody. For the
// player himself it also records his best rank.
Rec<ArenaTopInfo> Arena::Seen(int64_t id) const {
  auto seen = New<ArenaTopInfo>();
  seen->playerId = id, seen->rank = seen->rankMax = Rank(id);
  if (id < 0) {
    const Rec<SuperPvpNpcTeamConf> npc = Npc(id);
    seen->name = npc->name, seen->level = npc->level, seen->vipLevel = npc->vipLevel;
    seen->head = Texts::Ints(npc->heroDefendA).at(0);
    seen->totalDefendFighting = seen->totalAttackFighting = npc->fightingA + npc->fightingB + npc->fightingC;
    return seen;
  }
  Account* who = me_.world.Find(id);
  if (!who || !who->player) throw Refused{Nobody, ""};
  const Player& p = *who->player;
  seen->name = p.name, seen->level = p.level, seen->vipLevel = p.vipLevel, seen->head = p.head;
  // The suit comes from the character whose head he shows, and stays unset if he does not have
  // that one.
  if (auto role = who->extra->fighters.Find([&](auto& r) { return r->roleId == p.head; })) seen->suit = role->suit;
  seen->totalFighting = Others::Fighting(*who);
  if (ladder_.super) {
    seen->totalAttackFighting = SuperTeams::Fighting(*who, SuperTeams::Attack);
    seen->totalDefendFighting = SuperTeams::Fighting(*who, SuperTeams::Defence);
  } else {
    seen->roles = Others::Profile(*who)->list;
    seen->roles.RemoveIf([](auto& role) { return !role; });
  }
  // A smaller rank is better: with a best of 40 and rank 35, both become 35. Looking at himself
  // thus sets Best(), on which TakesPart() depends.
  if (id == me_.id) seen->rankMax = Best() = Best() ? std::min(Best(), seen->rank) : seen->rank;
  return seen;
}

List<ArenaTopInfo> Arena::Opponents() const {
  // The rank is asked for before the order is copied, so that a newcomer is already in it.
  const int mine = Rank(me_.id);
  const List<int64_t> order = Order();
  const int from = std::max(1, mine - kCandidates), to = std::min(order.size(), from + 2 * kCandidates);
  std::vector<int64_t> near;
  // At rank 50 of 200 this collects 40 to 52 without 50, twelve in number, from which ten are
  // drawn. At rank 1 it is 2 to 11, because the window then reaches down to make up for the ranks
  // missing above.
  for (int rank = from; rank <= std::min(to, std::max(mine + 2, from + kCandidates)); ++rank)
    if (rank != mine) near.push_back(order[rank - 1]);
  List<ArenaTopInfo> ten;
  while (!near.empty() && ten.size() < kCandidates) {
    // The upper bound of Random::Int is exclusive, so this is a valid position. Erasing the drawn
    // one below keeps anybody from being shown twice.
    const auto at = near.begin() + Random::Int(0, static_cast<int>(near.size()));
    ten.push_back(Seen(*at));
    near.erase(at);
  }
  return ten;
}
List<ArenaTopInfo> Arena::Top3() const {
  List<ArenaTopInfo> top;
  for (const int64_t id : Order())
    if (top.size() < 3) top.push_back(Seen(id));
  return top;
}

// --- Fights

void Arena::MayFight() const {
  const DailyArenaInfo& today = Today();
  // waitTime is in seconds, World::Now() in milliseconds. The pause is checked first, so whoever
  // has to wait hears of that even if he has no fight left.
  if (World::Now() / 1000 < today.waitTime) throw Refused{Wait, ""};
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me_.player->vipLevel);
  if (today.count >= today.countMax + (vip ? vip->arenaBattleCount : 0)) throw Refused{NoFights, ""};
}
void Arena::CountFight() {
  ++Today().count;
  Today().waitTime = static_cast<int32_t>(World::Now() / 1000) + kWait;
  me_.DailyChanged();
  me_.Did(ladder_.fought);
}

// Who beats a better one changes places with him, unless he is gone.
void Arena::Change(int64_t winner, int64_t loser) const {
  // Rank() also enters both into the stored list, so the IndexOf() calls below find them. If rank
  // 12 beats rank 8, these two swap and those between them stay; if the better one wins, nothing
  // moves.
  const int from = Rank(winner), to = Rank(loser);
  List<int64_t>& all = Everybody();
  if (to && to < from) std::swap(all[all.IndexOf(winner)], all[all.IndexOf(loser)]);
}
// Reads the present rank, so it has to be called after Change().
Rec<ArenaTopChange> Arena::Since(int oldRank) const {
  auto change = New<ArenaTopChange>();
  change->oldRank = oldRank, change->nowRank = Rank(me_.id);
  return change;
}

Rec<ArenaTopChange> Arena::Ended(int64_t enemy, bool won, BattleResult& result, int64_t replay,
                                 const std::string& second) {
  // All three are read before Change() moves anybody. Without a recorded best rank, the one before
  // this fight is what he has to improve on.
  const int rank = Rank(me_.id), best = Best() ? Best() : rank, enemysRank = Rank(enemy);
  if (won) Change(me_.id, enemy);
  const Rec<ArenaTopChange> change = Since(rank);
  if (change->nowRank < best) {
    // Two diamonds for each place above the old best: from 40 to 35 brings 10, and from 300 to 50
    // is cut from 500 to 200. Regaining a rank he already had brings nothing.
    change->awardNum = std::min(kMostForBest, kDiamondsForPlace * (best - change->nowRank));
    me_.Give(Award::TYPE_DIAMOND, 0, change->awardNum);
    Best() = change->nowRank;
  }
  Battle::Pay(result, {me_.Give(ladder_.coin, 0, won ? kForVictory : kForDefeat)});
  if (won) me_.Did(ladder_.won);

  Report(ladder_.attacked, enemy, won, change, replay, second);
  // Only a real player gets a report of the defence. It is written through his own Arena on the
  // same ladder, with the result turned round to his side.
  if (enemy > 0 && !Others::Is(enemy) && Exists(enemy))
    Arena(*me_.world.Find(enemy), ladder_).WasAttacked(me_, enemysRank, !won, replay, second);
  return change;
}

bool Arena::ClearWait() {
  if (World::Now() / 1000 >= Today().waitTime) return false;
  Today().waitTime = 0;
  me_.DailyChanged();
  return true;
}
std::tuple<bool, Rec<DailyInfo>> Arena::BuyFights(int count) {
  DailyArenaInfo& today = Today();
  // At VIP level 3 he can buy up to four fights a day, at level 0 one.
  if (count < 1 || today.vipCount + count > me_.player->vipLevel + 1) throw Refused{NoMoreToBuy, ""};
  // A purchase lowers the number of fights used and leaves the maximum alone, so he cannot buy
  // more than he has used. After five fights, buying two costs 100 diamonds and leaves three used.
  if (today.count < count) throw Refused{NothingUsed, ""};
  me_.Take(Award::TYPE_DIAMOND, 0, int64_t{kPriceOfFight} * count);
  today.count = static_cast<uint8_t>(today.count - count),
  today.vipCount = static_cast<uint8_t>(today.vipCount + count);
  me_.DailyChanged();
  return {true, me_.extra->dailyInfo};
}

// --- Reports, and what others do meanwhile

List<PvpArenaRecord>& Arena::Reports() const {
  return me_.kept.Get<List<PvpArenaRecord>>(std::string(ladder_.name) + ".reports");
}
// The result is from the view of the owner of this Arena, whether he attacked or defended.
void Arena::Report(int type, int64_t other, bool won, const Rec<ArenaTopChange>& change, int64_t replay,
                   const std::string& second) {
  if (!Exists(other)) return;
  const bool attacked = type == ladder_.attacked;
  const Rec<ArenaTopInfo> seen = Seen(other);
  auto report = New<PvpArenaRecord>();
  // Both ladders and the robberies count with this same number, so a player's report ids do not
  // repeat among them.
  report->id = ++me_.kept.Get<int32_t>("reports.last");
  report->attackId = attacked ? me_.id : other, report->defendId = attacked ? other : me_.id;
  report->head = seen->head, report->name = seen->name, report->level = seen->level;
  report->type = type, report->result = won ? PvpRecord::RESULT_WIN : PvpRecord::RESULT_LOSE;
  report->createTime = World::Now(), report->atc = change, report->battleRecordId = replay;
  // His own attack counts as read at once, while a defence starts as unread.
  report->secondExtra = second, report->isDefenderRead = attacked;
  List<PvpArenaRecord>& all = Reports();
  all.insert(all.begin(), report);
  if (all.size() > kReports) all.resize(kReports);
}

// Runs on the defender's Arena, after the ladder has changed. The attacker's battles are copied
// for him in order, each with the id of the copy before it; an empty second name parses to 0 and
// adds none.
void Arena::WasAttacked(Account& by, int oldRank, bool won, int64_t replay, const std::string& second) {
  const int64_t b = Texts::ParseOr<int64_t>(second, 0);
  int64_t before = 0;
  for (int64_t battle : {replay, b, Replays::After(by, b)})
    if (battle) before = Replays::KeepForDefender(me_, *Replays::Of(by, battle), before);
  Report(ladder_.defended, by.id, won, Since(oldRank), replay, second);
  me_.world.Changed(me_);
}

void Arena::BeAttacked(int64_t by) {
  Account& enemy = *me_.world.Find(by);
  const int teams = ladder_.super ? SuperTeams::kTeams : 1;
  int lost = 0;
  int64_t replays[SuperTeams::kTeams] = {};
  for (int i = 0; i < teams; ++i) {
    const List<int32_t>& mine =
        ladder_.super ? SuperTeams::Heroes(me_, SuperTeams::Defence, i) : me_.extra->playerDefendRole->rIds;
    const List<int32_t>& his =
        ladder_.super ? SuperTeams::Heroes(enemy, SuperTeams::Attack, i) : enemy.extra->playerDefaultRole->rIds;
    // The attacker stands on the left, so leftWin means that this player has lost the round.
    const Rec<BattleField> field =
        Battle::Fight({Battle::LineUp(enemy, his, true), &enemy}, {Battle::LineUp(me_, mine, false), &me_});
    field->progressId = RunningBattle::NewId(me_.world);
    replays[i] = Replays::KeepForDefender(me_, *field, i ? replays[i - 1] : 0);
    lost += field->record->leftWin;
  }
  // The majority decides: of three rounds one may be lost (2 < 3) but not two (4 > 3), and a
  // single round must be won.
  const bool won = 2 * lost < teams;
  const int rank = Rank(me_.id);
  if (!won) Change(by, me_.id);
  Report(ladder_.defended, by, won, Since(rank), replays[0], replays[1] ? std::to_string(replays[1]) : "");
}

// Whoever has looked at the super arena's ranking stands there, but nobody fights there before his level.
bool Arena::TakesPart() const {
  const Rec<ChallengeDefine> gate =
      XmlSysConfig::ChallengeDefineList().Find([](auto& row) { return row->module == "SuperPvp"; });
  return Best() > 0 && (!ladder_.super || !gate || me_.player->level >= gate->enterLimit);
}
void Arena::BeginDay(int days) {
  // Stands before the check, so that those who do not take part yet get their fights too.
  Today().countMax = kFightsADay;
  if (!TakesPart()) return;
  const int rank = Rank(me_.id), paid = std::min(days, Days::kMostPaid);
  if (const Rec<FuncMall> award = AwardOf(ladder_.awards, rank))
    Mails::Send(me_,
                {.title = ladder_.super ? "超级竞技场排名奖励" : "竞技场排名奖励",
                 .text = paid > 1 ? fmt::format("恭喜你在竞技场中排在第{}名！这是{}天的奖励，再接再厉哦。", rank, paid)
                                  : fmt::format("恭喜你在昨天的竞技场中获得第{}名！这是你的奖励，再接再厉哦。", rank),
                 .awards = WriteAwards(ReadAwards(award->extra), [paid](int64_t num) { return num * paid; })});
  // The upper bound is exclusive, so one to three attempts.
  for (int i = Random::Int(1, kMostAttacks + 1); i > 0; --i) {
    // Read again for each attempt, because a lost fight may have moved him.
    const List<int64_t> order = Order();
    // The index counts from 0 and the rank from 1, so rank 7 gives the indexes 7 to 11, which are
    // the ranks 8 to 12. An attempt that lands on a real player or past the end is dropped.
    const int behind = Rank(me_.id) + Random::Int(0, 5);
    if (behind < order.size() && Others::Is(order[behind])) BeAttacked(order[behind]);
  }
}
}  // namespace server
