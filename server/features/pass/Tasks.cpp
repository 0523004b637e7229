/*
 * Turns the deeds of a player into progress on the pass's tasks. Each Deed that is heard goes
 * through Done, which finds its tasks in kCounts, and Count raises their rows and pays experience
 * through Pass::Gain as soon as the target is reached. Daily and weekly rows are kept in two
 * lists, which are dropped on a new day, after a Monday, and at the start of a season.
 */
#include "config/XmlSysConfig.h"
#include "entities/PermitQuestDefine.h"
#include "entities/QuestDetail.h"
#include "entities/QuestProgress.h"
#include "requests/ReqPlayerPermit.h"
#include "server/features/pass/Pass.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"

// The tasks of the season pass: done once a day or once a week, each brings its experience at once.
namespace server {
namespace {
constexpr const char *kToday = "pass.today", *kWeek = "pass.week";

struct Counts {
  int task;
  Deed deed;
};
// A task may stand here twice to count two deeds, as 2 does for gates and elites, and a deed may
// feed a daily and a weekly task at once.
constexpr Counts kCounts[] = {{1, Deed::LoggedIn},    {2, Deed::WonGate},        {2, Deed::WonElite},
                              {3, Deed::Drew},        {4, Deed::WonArena},       {5, Deed::FoughtGold},
                              {6, Deed::SearchedPet}, {1001, Deed::LoggedIn},    {1002, Deed::WonGate},
                              {1002, Deed::WonElite}, {1003, Deed::SpentEnergy}, {1004, Deed::RaisedSkill}};

// The ids tell the two kinds apart: 1001 is daily, 6 is weekly.
bool IsDaily(int task) { return task > 1000; }
List<QuestProgress>& Progress(Account& me, bool daily) {
  return me.kept.Get<List<QuestProgress>>(daily ? kToday : kWeek);
}

void Count(Account& me, const PermitQuestDefine& task, int64_t times) {
  List<QuestProgress>& all = Progress(me, IsDaily(task.id));
  Rec<QuestProgress> row = all.Find([&](auto& one) { return one->id == task.id; });
  // A row comes into being with the first deed that counts, so a task not yet begun is missing
  // from the list.
  if (!row) {
    row = New<QuestProgress>();
    row->id = task.id, row->phase = 1, row->targetProgress = task.target;
    all.push_back(row);
  }
  if (row->status == Award::ALEADY_GET) return;
  // Stops at the target: 2 done, 5 more and a target of 3 give 3.
  row->progress = static_cast<int32_t>(std::min<int64_t>(row->progress + times, task.target));
  if (row->progress < task.target) return;
  // There is no separate claiming. The status makes later deeds return above, so the experience
  // comes once until the list is dropped.
  row->status = Award::ALEADY_GET;
  Pass::Gain(me, task.addExperience);
}

void Done(Account& me, Deed deed, int64_t times) {
  for (const Counts& counts : kCounts) {
    // Goes on after a match, because the same deed may have further rows.
    if (counts.deed != deed) continue;
    const auto task = XmlSysConfig::PermitQuestDefines().Find([&](auto& row) { return row->id == counts.task; });
    if (task) Count(me, *task, times);
  }
}
const Hears deeds([](Account& me, Deed deed, int64_t times, int) { Done(me, deed, times); });

const NewDay day([](Account& me, int days) {
  me.kept.Drop(kToday);
  // On a Wednesday, weekday 3, three days passed means that he was last here on Sunday, so the
  // week is new; with two it was Monday, and the week's progress stays.
  if (days >= Days::WeekDay()) me.kept.Drop(kWeek);  // a Monday was among them
});

Rec<QuestDetail> Detail(Account& me, int type) {
  auto detail = New<QuestDetail>();
  detail->type = static_cast<uint8_t>(type);
  detail->questProgress = Progress(me, type == QuestDetail::PERMIT_DAILY_QUEST);
  return detail;
}

const Feature tasks(
    [](Functions& f) {
      f.On(&ReqPlayerPermit::GetAssignmentInfo, [](Account& me) {
        return List<QuestDetail>{Detail(me, QuestDetail::PERMIT_DAILY_QUEST),
                                 Detail(me, QuestDetail::PERMIT_WEEK_QUEST)};
      });
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::New) return;
      // Done pays experience for each task it completes. The copy is put back afterwards, so that
      // only the progress of the tasks remains.
      const PlayerPermit before = Pass::Of(me);  // what he did is in it already
      Done(me, Deed::WonGate, 21), Done(me, Deed::Drew, 10), Done(me, Deed::WonArena, 4),
          Done(me, Deed::SpentEnergy, 66);
      Pass::Of(me) = before;
    },
    10);
}  // namespace

void Pass::BeginTasks(Account& me) { me.kept.Drop(kToday), me.kept.Drop(kWeek); }
}  // namespace server
