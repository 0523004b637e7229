/*
 * Keeps the count of each league task and pays its award once the target is reached. Deeds heard
 * from other features, and monster fights won here, both end in Count, which writes to the
 * member's own list or to one list shared by the league. Times, Status and Shown read those lists
 * back, adding the simulated help to shared tasks. A member's own entry also holds the mark that
 * an award was taken, even for a shared task. Two handlers empty both kinds of list on a new day.
 */
#include "engine/Texts.h"
#include "requests/ReqLeagueTask.h"
#include "requests/ReqLeagueTerritory.h"
#include "server/features/challenges/Victory.h"
#include "server/game/Battle.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The league's tasks: of each member, of all together, and to guard something at certain hours. They begin anew each day.
// Some are fights against monsters that stand on the league's home.
namespace server {
namespace {
using Define = LeagueTaskDefine;
using Progress = LeagueTaskProgress;
enum Code { NoTask = 201930, NotDone, Taken, NoTries };
constexpr const char *kOwn = "league.tasks", *kShared = "tasks", *kFight = "league.task";

// What counts for a task, by its key word.
struct Counting {
  // Compared with the jumpModule of a task, so one row serves all open tasks that have this key
  // word.
  const char* jump;
  Deed deed;
  // Set where one deed serves several tasks: a spar with a mate moves pvp_same and leaves pvpOther
  // alone.
  int what = -1;  // any
};
constexpr Counting kCounting[] = {{"normal_cp", Deed::WonGate},
                                  {"elite_cp", Deed::WonElite},
                                  {"dollhouse", Deed::VisitedHouse},
                                  {"pvp_same", Deed::FoughtLeagueTask, Leagues::Mates},
                                  {"pvpOther", Deed::FoughtLeagueTask, Leagues::OtherLeagues},
                                  {"leagueBoss", Deed::FoughtLeagueBoss},
                                  {"leagueMine", Deed::FoughtMine},
                                  {"LeagueMons", Deed::FedGuardian},
                                  {"0", Deed::Donated}};

// These two key words have no row in kCounting; their wins are counted directly when the fight is
// over.
bool IsFight(const Define& task) { return task.jumpModule == "patrol" || task.jumpModule == "territory"; }
bool IsOpen(const Define& task, const League& league) {
  // A shared task with a subType is open at exactly its level, others from their level upwards.
  // With openLevel 3, a league of level 4 has lost the first sort but keeps the second.
  if (task.type == Define::QUEST_TYPE_ALL && task.subType) return task.openLevel == league.level;
  return task.openLevel <= league.level;
}
// A task to guard something begins with its hours: "12:00-14:00&…".
bool IsTime(const Define& task) {
  if (task.type != Define::QUEST_TYPE_PROTECT) return true;
  const std::vector<int> hours = Texts::Ints(task.description.substr(0, task.description.find('&')), ":-");
  // A description that doesn't begin with four numbers sets no hours, and the task is open all
  // day.
  if (hours.size() != 4) return true;
  const int64_t now = World::Now(), today = Days::Today();
  // The last minute belongs to the span: "12:00-14:00" gives 12, 0, 14, 0 and stays open until
  // just before 14:01.
  return Days::At(today, hours[0], hours[1]) <= now && now < Days::At(today, hours[2], hours[3]) + Days::kMinute;
}

// --- How far a task is

Progress& Entry(List<Progress>& all, const Define& task) {
  // Even a mere look creates the entry, with nothing counted yet, so callers never deal with a
  // missing one. The result refers to the stored entry, and writing to it changes what is kept.
  Rec<Progress> entry = all.Find([&](auto& p) { return p->taskId == task.id; });
  if (!entry) {
    entry = New<Progress>();
    entry->taskId = task.id, entry->type = task.type;
    all.push_back(entry);
  }
  return *entry;
}
Progress& Own(Account& me, const Define& task) { return Entry(me.kept.Get<List<Progress>>(kOwn), task); }

// The server's own players help until the evening. Eight of them leave so little of a task that one who plays finishes it.
int Helped(World& world, const League& league, const Define& task) {
  constexpr int kEnough = 8, kEvening = 20;
  constexpr double kMost = .9;
  const auto helpers =
      std::ranges::count_if(Leagues::Members(world, league.id), [](auto& m) { return Others::Is(m->playerId); });
  // The help grows evenly through the day and is worked out anew at each call, never stored. With
  // a target of 100 and four helpers at 10:00, it is 100 * .9 * .5 * .5 = 22.5, cut to 22; with
  // eight helpers from 20:00 on it stays at 90.
  const double day = static_cast<double>(World::Now() - Days::At(Days::Today())) / (kEvening * Days::kHour);
  return static_cast<int>(task.target * kMost * std::min(1., day) *
                          std::min<double>(1, static_cast<double>(helpers) / kEnough));
}

int Times(Account& me, const League& league, const Define& task) {
  if (task.type != Define::QUEST_TYPE_ALL) return Own(me, task).times;
  auto& shared = Leagues::Kept<List<Progress>>(me.world, league.id, kShared);
  // What members did and the help are added here and capped, so the sum never shows more than the
  // target.
  return std::min(task.target, Entry(shared, task).times + Helped(me.world, league, task));
}
int Status(Account& me, const League& league, const Define& task) {
  // This comes first because the count still meets the target after the award was taken, and would
  // make it receivable again.
  if (Own(me, task).staus == Progress::ALREADY_RECEIVED) return Progress::ALREADY_RECEIVED;
  return Times(me, league, task) >= task.target ? Progress::CAN_RECEIVE : Progress::CAN_NOT_RECEIVE;
}
// Builds a fresh entry for the client: the stored one of a shared task lacks the help, and its
// mark lies in another list.
Rec<Progress> Shown(Account& me, const League& league, const Define& task) {
  auto shown = New<Progress>();
  shown->taskId = task.id, shown->type = task.type;
  shown->times = Times(me, league, task), shown->staus = Status(me, league, task);
  return shown;
}
List<Define> OpenTasks(const League& league) {
  List<Define> open;
  for (const Rec<Define>& task : XmlSysConfig::LeagueTaskDefineConfig())
    if (!task->disable && IsOpen(*task, league)) open.push_back(task);
  return open;
}
List<Progress> AllShown(Account& me, const League& league) {
  List<Progress> all;
  for (const Rec<Define>& task : OpenTasks(league)) all.push_back(Shown(me, league, *task));
  return all;
}

void Count(Account& me, const League& league, const Define& task, int64_t times) {
  auto& entry = task.type == Define::QUEST_TYPE_ALL
                    ? Entry(Leagues::Kept<List<Progress>>(me.world, league.id, kShared), task)
                    : Own(me, task);
  // Read before the count changes, so that the league is told only by the deed that crosses the
  // target. With a target of 100 and help of 22, that is the one that lifts the stored count from
  // 77 to 78.
  const bool wasDone = Times(me, league, task) >= task.target;
  // The sum is made in 64 bits and capped before it is narrowed, so a large number of times can't
  // overflow the entry.
  entry.times = static_cast<int32_t>(std::min<int64_t>(task.target, entry.times + times));
  if (task.type == Define::QUEST_TYPE_ALL && !wasDone && Times(me, league, task) >= task.target)
    Leagues::Tell(me.world, league.id, fmt::format("大家一起完成了“{}”", task.name));
}
const Hears deeds([](Account& me, Deed deed, int64_t times, int what) {
  const auto row =
      std::ranges::find_if(kCounting, [&](auto& c) { return c.deed == deed && (c.what < 0 || c.what == what); });
  // A deed without a row skips the search for a league, and one null check then covers both cases.
  const Rec<League> league = row == std::end(kCounting) ? nullptr : Leagues::Of(me);
  if (!league) return;
  for (const Rec<Define>& task : OpenTasks(*league))
    if (task->jumpModule == row->jump) Count(me, *league, *task, times);
});

// Dropping the list clears the marks for taken awards along with the counts, those of shared tasks
// included.
const NewDay anew([](Account& me, int) { me.kept.Drop(kOwn); });
const NewDay anewForAll([](World& world, int) {
  for (const Rec<League>& league : Leagues::All(world))
    Leagues::Kept<List<Progress>>(world, league->id, kShared).clear();
});
const RedPoints dots([](Account& me, RedPointInfo& shows) {
  const Rec<League> league = Leagues::Of(me);
  shows.hasLeagueTask = league && OpenTasks(*league).Find(
                                      [&](auto& task) { return Status(me, *league, *task) == Progress::CAN_RECEIVE; });
});

// --- Awards

List<Award> Receive(Account& me, int taskId) {
  const Rec<League> league = Leagues::Need(me);
  // Looking only among open tasks means that an award is lost to the member once the league's
  // level closes its task.
  const Rec<Define> task = OpenTasks(*league).Find([&](auto& t) { return t->id == taskId; });
  if (!task) throw Refused{NoTask, ""};
  const int status = Status(me, *league, *task);
  if (status == Progress::ALREADY_RECEIVED) throw Refused{Taken, ""};
  if (status != Progress::CAN_RECEIVE) throw Refused{NotDone, ""};
  // The mark goes on the member's own entry, so each member can take the award of a shared task
  // once, whoever did the work.
  Own(me, *task).staus = Progress::ALREADY_RECEIVED;
  return me.GiveText(task->award);
}
std::tuple<List<Award>, List<Progress>> ReceiveAll(Account& me, bool personal) {
  const Rec<League> league = Leagues::Need(me);
  List<Award> awards;
  // With personal false this takes every type other than the personal one, guarding included. The
  // status is tested first because Receive throws on a task that isn't ready, which would break
  // off the whole round.
  for (const Rec<Define>& task : OpenTasks(*league))
    if ((task->type == Define::QUEST_TYPE_PERSON) == personal && Status(me, *league, *task) == Progress::CAN_RECEIVE)
      for (const Rec<Award>& award : Receive(me, task->id)) {
        // Equal items from several tasks are shown as one: 5 and 3 of the same type and itemId
        // become a single entry of 8.
        const Rec<Award> same =
            awards.Find([&](auto& a) { return a->type == award->type && a->itemId == award->itemId; });
        if (same) same->num += award->num;
        else awards.push_back(award);
      }
  return {awards, AllShown(me, *league)};
}

// --- Fights. Patrols meet other monsters than guards.

int Gate(const Define& task) {
  // The task's id picks the gate in turn. Patrols from id 1 up get 20006 to 20009, so id 6 gives
  // 20006 + 5 % 4 = 20007. Guards from id 10 up get 20001 to 20005, so id 12 gives 20003.
  constexpr int kPatrols = 20006, kGuards = 20001, kFirstGuard = 10, kOfEach = 4;
  return task.jumpModule == "patrol" ? kPatrols + (task.id - 1) % kOfEach
                                     : kGuards + (task.id - kFirstGuard) % (kOfEach + 1);
}
bool MayFight(Account& me, const League& league, const Define& task) {
  // Only wins raise the own count, so a lost fight uses up no try.
  return IsFight(task) && IsTime(task) && Own(me, task).times < task.target && IsOpen(task, league);
}
// As strong as whoever meets them.
List<NpcRole> MonstersFor(const Account& me, int gate) {
  constexpr int kWeaker = 2, kLevelsOfGrade = 25;
  List<NpcRole> monsters;
  for (const Rec<NpcRole>& row : XmlSysConfig::ShowNpcRole(gate, 0)) {
    // The row is copied because its level and rebirth are changed for this player; the
    // configuration must stay as it is for others.
    auto monster = New<NpcRole>(*row);
    // A player of level 60 meets monsters of level 58, whose rebirth is 58 / 25 = 2 before the
    // cap. The lower bound keeps players of the first levels from meeting level 0 or less.
    monster->level = std::max(1, me.player->level - kWeaker);
    monster->rebirth = static_cast<uint8_t>(std::min(monster->level / kLevelsOfGrade, int{PlayerRole::MAX_REBIRTH}));
    monsters.push_back(monster);
  }
  return monsters;
}

Rec<BattlePosInfo> Start(Account& me, int taskId) {
  const Rec<League> league = Leagues::Need(me);
  const Rec<Define> task = OpenTasks(*league).Find([&](auto& t) { return t->id == taskId; });
  if (!task || !IsFight(*task) || !IsTime(*task)) throw Refused{NoTask, ""};
  // Openness, kind and hours have passed by now, so what fails here is the number of wins already
  // counted.
  if (!MayFight(me, *league, *task)) throw Refused{NoTries, ""};
  return RunningBattle::Begin(me, {.kind = kFight,
                                   .what = {taskId},
                                   .own = Battle::LineUp(me),
                                   .waves = {Battle::LineUp(MonstersFor(me, Gate(*task)))}});
}
Rec<BattleField> Next(Account& me, int64_t progressId, int petId) {
  RunningBattle battle(me, kFight, progressId);
  return battle.Next(1, petId, [&](BattleField& last) {
    const Rec<League> league = Leagues::Of(me);
    // The whole table is searched, without asking for the hours again, so a guard fight begun in
    // time still counts when it ends late.
    const Rec<Define> task =
        XmlSysConfig::LeagueTaskDefineConfig().Find([&](auto& t) { return t->id == battle.What(0); });
    // After a defeat, or when the player has left the league meanwhile, there are no stars, no
    // award and no count.
    if (!last.record->leftWin || !league || !task) return;
    const Rec<LeagueGatedConfig> gate =
        XmlSysConfig::LeagueGatedConfig().Find([&](auto& row) { return row->gateId == Gate(*task); });
    last.result->star = static_cast<uint8_t>(Battle::Stars(battle.Own()));
    Victory::ShowTeam(me, battle.Own(), *last.result);
    if (gate) Battle::Pay(*last.result, me.GiveText(gate->award));
    // The count is made here because the deed below carries Monsters, which matches no row in
    // kCounting; the win is not counted twice.
    Count(me, *league, *task, 1);
    me.Did(Deed::FoughtLeagueTask, 1, Leagues::Monsters);
  });
}

// Three places are on the home's stage. They go to the first entries, so the fights that wait come first, and before the
// patrols what is guarded for some hours only.
std::tuple<List<Progress>, Rec<League>> Territory(Account& me) {
  const Rec<League> league = Leagues::Need(me);
  List<Progress> guards, patrols, rest;
  for (const Rec<Define>& task : OpenTasks(*league)) {
    const Rec<Progress> shown = Shown(me, *league, *task);
    const bool waits = MayFight(me, *league, *task);
    // The gate is given only for fights that can be started now; the other entries go out without
    // one.
    if (waits) shown->extralId = Gate(*task);
    (!waits ? rest : task->type == Define::QUEST_TYPE_PROTECT ? guards : patrols).push_back(shown);
  }
  // The first list doubles as the result, so the order of these two calls is the order on the
  // stage.
  guards.Add(patrols), guards.Add(rest);
  return {guards, Leagues::Shown(me.world, league)};
}

// Some of the day's tasks are done, and some have begun.
void Prepare(Account& me, Prepared as) {
  if (as != Prepared::League) return;
  const Rec<League> league = Leagues::Of(me);
  // Each pair is a task's id and its count: {21, 10} sets task 21 to ten. They are written
  // straight to the own entry, past the cap in Count, and ids that aren't open are passed over.
  constexpr std::pair<int, int> kDone[] = {{21, 10}, {23, 3}, {24, 2}, {28, 2}, {1, 1}};
  for (const Rec<Define>& task : OpenTasks(*league))
    for (auto [id, times] : kDone)
      if (task->id == id) Own(me, *task).times = times;
}

const Feature tasks(
    [](Functions& f) {
      f.On(&ReqLeagueTask::QueryTasks, [](Account& me) {
        const Rec<League> league = Leagues::Need(me);
        return std::tuple(AllShown(me, *league), Leagues::Shown(me.world, league), league->level);
      });
      f.On(&ReqLeagueTerritory::QueryTerritoryBaseInfo, &Territory);
      f.On(&ReqLeagueTask::ReceivePersonTaskAward, &Receive);
      // Both award requests share one handler, which goes by the task's id alone and doesn't
      // compare its type with the request.
      f.On(&ReqLeagueTask::ReceiveLeagueTaskAward, &Receive);
      f.On(&ReqLeagueTask::ReceiveAllPersonTaskAward, [](Account& me) { return ReceiveAll(me, true); });
      f.On(&ReqLeagueTask::ReceiveAllLeagueTaskAward, [](Account& me) { return ReceiveAll(me, false); });
      f.On(&ReqLeagueTask::StartFight, &Start);
      f.On(&ReqLeagueTask::NextFight, &Next);
      // Fights from the home use the same functions and the same battle key as those from the task
      // list, so hours, tries and awards follow one set of rules.
      f.On(&ReqLeagueTask::TerritoryStartFight, &Start);
      f.On(&ReqLeagueTask::TerritoryNextFight, &Next);
    },
    &Prepare, 72);
}  // namespace
}  // namespace server
