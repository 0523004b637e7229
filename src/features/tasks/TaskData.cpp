/*
 * Turns the server's progress and the configured tables into the rows, chests and counts of the
 * two tabs. Each constructor calls Take, which stores the progress and the chests and then has
 * SetListData build the rows. Refresh merges a push into the stored progress and builds them
 * again. The rows are therefore derived data: a change made to them directly, such as the one by
 * PutSecond, lasts until the next SetListData.
 */
#include "features/tasks/TaskData.h"

#include <algorithm>

#include "config/DailyTasks.h"
#include "entities/AchievementAward.h"
#include "entities/QuestDefine.h"
#include "entities/QuestDetail.h"
#include "entities/QuestProgress.h"
#include "features/activities/SortBy.h"
#include "state/Global.h"
#include "state/UserInstance.h"

// --- Both tabs

void TabData::Take(const List<QuestDetail>& details, int type, const List<AchievementAward>& chestRows) {
  // Stays empty if no detail has this type; the chests then all count as closed and the points
  // remain 0.
  List<int> opened;
  for (const Rec<QuestDetail>& detail : details)
    if (detail->type == type)
      pointCount = detail->point, progress_ = detail->questProgress, opened = detail->achievements;
  // Chests are appended, never cleared, so Take may run only once for an object.
  for (const Rec<AchievementAward>& row : chestRows)
    if (row->type == type)
      chests.push_back({row->id, row->point, row->description, row->award, opened.Contains(row->id)});
  SetListData();
}

// Null for a task on which the server has reported nothing; callers then use their own defaults.
Rec<QuestProgress> TabData::ProgressOf(int id) const {
  return progress_.Find([&](auto& row) { return row->id == id; });
}

void TabData::Refresh(const List<QuestProgress>& pushed) {
  for (const Rec<QuestProgress>& row : pushed) {
    // A pushed row replaces the old one with its id; progress that the push doesn't mention is
    // kept.
    progress_.RemoveIf([&](auto& old) { return old->id == row->id; });
    progress_.push_back(row);
  }
  SetListData();
}

void TabData::SetActiveProgress(int chestId) {
  for (ActiveData& chest : chests)
    if (chest.id == chestId) chest.isGet = true;
}

// Rows already claimed disappear from the screen but stay in the list, where the counts still need
// them.
bool TabData::Shows(const BaseTaskAchieveData& row) { return row.IsDisplay && row.state != Award::ALEADY_GET; }

std::vector<BaseTaskAchieveData> TabData::Shown() const {
  std::vector<BaseTaskAchieveData> rows;
  std::ranges::copy_if(list, std::back_inserter(rows), &Shows);
  return rows;
}
bool TabData::AnyRowToClaim() const {
  return std::ranges::any_of(list, [](auto& row) { return row.state == Award::CAN_GET && Shows(row); });
}
bool TabData::AnyToClaim() const {
  // Chests count too: with 40 points, an unopened chest at 40 is enough.
  return AnyRowToClaim() ||
         std::ranges::any_of(chests, [this](auto& chest) { return !chest.isGet && pointCount >= chest.point; });
}

// --- The tasks of the day

// Tasks about charging go where that is hidden, sharing has a single channel.
static bool IsOffered(int id) {
  constexpr int kCharging[] = {8, 29, 55}, kSharing = 1001;
  if (std::ranges::count(kCharging, id)) return Global->ShowCharge();
  return id != kSharing || Global->publishChannel == "0001";
}

TaskData::TaskData(const List<QuestDetail>& details, const List<AchievementAward>& chestRows, const List<int>& hidden)
    : hiddenDailyQuestId_(hidden) {
  // The hidden ids must be set before this call, as Take already builds the rows with them.
  Take(details, QuestDetail::DAILY_QUEST, chestRows);
  // The total is summed once, here, and includes tasks outside their hours. Without chests it
  // stays 0.
  if (!chestRows.empty())
    for (const BaseTaskAchieveData& task : list) totalPoint += task.awardPoint;
}

void TaskData::SetListData() {
  list.clear();
  const int level = UserInstance::UserData()->level, hour = DailyTasks::HourAt(UserInstance::GetServerTime());
  for (const Rec<DailyQuestDefine>& row : XmlSysConfig::TaskDefineList()) {
    // These tasks are left out entirely and add nothing to the total of points, unlike those that
    // just have IsDisplay false.
    if (row->level > level || row->disable || hiddenDailyQuestId_.Contains(row->id)) continue;
    const Rec<QuestProgress> progress = ProgressOf(row->id);
    BaseTaskAchieveData task{row->id, row->name, row->description, row->icon};
    task.CurProgess = progress ? progress->progress : 0, task.TotalProgess = row->target;
    task.JumpModule = row->jumpModule;
    // The server's status wins. Without one, a timed task can be claimed and any other can't.
    task.state = progress ? progress->status : DailyTasks::IsTimed(row->id) ? Award::CAN_GET : Award::CANNOT_GET;
    task.IsDisplay = DailyTasks::IsOpenAt(row->id, hour) && IsOffered(row->id);
    task.FirstAward = DailyTasks::RewardOf(*row, level), task.awardPoint = row->awardPoint1;
    list.push_back(task);
  }
  // The minus signs put the higher state first, then the greater part done: 3/4 comes before 1/4.
  // The id settles ties, so equal rows don't change places between refreshes.
  std::ranges::sort(list, {}, [](auto& task) { return std::tuple(-task.state, -task.Part(), task.id); });
  const auto counts = [](auto& task) { return task.IsDisplay && !DailyTasks::IsTimed(task.id); };
  // Done means reached, whether or not the reward has been claimed.
  const auto isDone = [&](auto& task) { return counts(task) && task.state != Award::CANNOT_GET; };
  totalCount = static_cast<int>(std::ranges::count_if(list, counts));
  curFineshCout = static_cast<int>(std::ranges::count_if(list, isDone));
}

void TaskData::PutSecond(int id) {
  const auto task = std::ranges::find(list, id, &BaseTaskAchieveData::id);
  if (list.size() > 1 && task != list.end()) std::swap(list[1], *task);
}

// --- Achievements

AchievementData::AchievementData(const List<QuestDetail>& details) {
  // Every stage has a row of its own in this table, so an achievement with three stages adds 3 to
  // the totals.
  totalPoint = totalCount = XmlSysConfig::AchieDefineList().size();
  Take(details, QuestDetail::QUEST, XmlSysConfig::ActiveDefineList());
  // Take sets only pointCount; this copies it to the count of finished ones.
  SetPoints(pointCount);
}

void AchievementData::SetListData() {
  list.clear();
  for (const Rec<QuestDefine>& first : XmlSysConfig::AchieDefineList()) {
    // The row of phase 1 stands for the whole achievement, which gives one row for each, not one
    // for each stage.
    if (first->phase != 1) continue;
    const Rec<QuestProgress> progress = ProgressOf(first->questId);
    const int phase = progress ? progress->phase : 1;
    const Rec<QuestDefine> found = XmlSysConfig::AchieDefineList().Find(
        [&](auto& row) { return row->questId == first->questId && row->phase == phase; });
    // If the phase has no row, for example 4 where three are defined, the first stage fills in the
    // texts and IsDisplay keeps the row hidden.
    const QuestDefine& stage = found ? *found : *first;
    BaseTaskAchieveData row{stage.questId, stage.name, stage.description, stage.icon};
    row.CurProgess = progress ? progress->progress : 0, row.TotalProgess = stage.target;
    row.JumpModule = stage.jumpModule;
    row.IsDisplay = found && !stage.disable;
    row.state = progress ? progress->status : Award::CANNOT_GET;
    if (!stage.award.empty()) row.FirstAward = stage.award[0];
    if (stage.award.size() > 1) row.SconedAward = stage.award[1];
    list.push_back(row);
  }
  SortBy(list, [](auto& row) { return -row.Part(); });
}
