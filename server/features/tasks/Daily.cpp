/*
 * Counts the day's deeds into task rows, pays finished tasks and opens chests for the activity
 * they bring. A deed finds its tasks through kCounts; rows are made when first needed, and Count
 * raises them until they can be claimed. ToClaim decides what is claimable for the claims and for
 * the red point alike. Today's sheet is the one under kToday; at a new day it becomes yesterday's,
 * from which Missed works out what was left lying. Achievements have a sheet of the same shape, so
 * chests and red points serve both.
 */
#include "config/DailyTasks.h"
#include "entities/AllRecords.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqQuest.h"
#include "server/features/activities/Ads.h"
#include "server/features/tasks/Quests.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/RedPoints.h"

// The tasks of the day, and the chests that their activity opens.
namespace server {
namespace {
constexpr const char *kToday = "quests.today", *kYesterday = "quests.yesterday";

struct Counts {
  int task;
  Deed deed;
};
// Not one to one: winning an elite gate moves tasks 1 and 13, and task 1 also hears WonGate.
constexpr Counts kCounts[] = {
    {1, Deed::WonGate},     {1, Deed::WonElite},     {2, Deed::FoughtArena},  {3, Deed::LoggedIn},
    {4, Deed::RaisedEquip}, {5, Deed::GaveEnergy},   {6, Deed::Drew},         {7, Deed::RaisedSkill},
    {8, Deed::Charged},     {9, Deed::VisitedHouse}, {10, Deed::SearchedPet}, {11, Deed::FoughtGold},
    {12, Deed::FoughtExp},  {13, Deed::WonElite},    {1001, Deed::Shared},
};

// He sees it. What he has done counts from the day's beginning, also before he has its level.
bool IsFor(const Account& me, const DailyQuestDefine& task) {
  return !task.disable && me.player && me.player->level >= task.level;
}
Rec<QuestProgress> Find(const QuestDetail& today, int id) {
  // Null for a task with nothing noted yet. Code that merely looks uses this; code that writes
  // uses RowOf, which makes the row.
  return today.questProgress.Find([&](auto& row) { return row->id == id; });
}
Rec<QuestProgress> RowOf(QuestDetail& today, const DailyQuestDefine& task) {
  if (auto row = Find(today, task.id)) return row;
  auto row = New<QuestProgress>();
  // The target is copied into the row here, and Count goes by that copy.
  row->id = task.id, row->phase = 1, row->targetProgress = task.target;
  today.questProgress.push_back(row);
  return row;
}

// False: it changed nothing.
bool Count(QuestProgress& row, int64_t times) {
  // A row that is full or claimed takes no more, so later deeds cause no push.
  if (row.status != Award::CANNOT_GET) return false;
  // Added in 64 bits and capped: at 2 of 3, five more give min(7, 3) = 3. Because of the cap, the
  // test for equality below is enough.
  row.progress = static_cast<int32_t>(std::min<int64_t>(row.progress + times, row.targetProgress));
  if (row.progress == row.targetProgress) row.status = Award::CAN_GET;
  return true;
}

const Hears deeds([](Account& me, Deed deed, int64_t times, int) {
  List<QuestProgress> changed;
  for (const Counts& counts : kCounts) {
    if (counts.deed != deed) continue;
    const auto task = XmlSysConfig::TaskDefineList().Find([&](auto& row) { return row->id == counts.task; });
    if (!task || task->disable) continue;
    // Makes the row even if his level is too low for the task, so the count is there once he has
    // reached it.
    const Rec<QuestProgress> row = RowOf(Quests::Daily(me), *task);
    if (Count(*row, times)) changed.push_back(New<QuestProgress>(*row));
  }
  if (!changed.empty()) me.pushes.PushDailyQuestProgress(changed);
});

const NewDay begins([](Account& me, int days) {
  // Yesterday's sheet is today's only if a single day went by; after a longer absence there is
  // none. It has to be carried over before kToday is dropped.
  me.kept.Get<Rec<QuestDetail>>(kYesterday) = days == 1 ? me.kept.Get<Rec<QuestDetail>>(kToday) : nullptr;
  me.kept.Drop(kToday);
});

// --- Claims

int StatusOf(const QuestDetail& today, const DailyQuestDefine& task) {
  const Rec<QuestProgress> row = Find(today, task.id);
  // The row decides once it is full or claimed, so a timed task that was taken does not open again
  // within its hours. Before that, the clock can open it without any deed.
  if (row && row->status != Award::CANNOT_GET) return row->status;
  const bool open = DailyTasks::IsTimed(task.id) && DailyTasks::IsOpenAt(task.id, DailyTasks::HourAt(World::Now()));
  return open ? Award::CAN_GET : Award::CANNOT_GET;
}
List<DailyQuestDefine> ToClaim(Account& me) {
  const QuestDetail& today = Quests::Daily(me);
  List<DailyQuestDefine> tasks;
  for (const Rec<DailyQuestDefine>& task : XmlSysConfig::TaskDefineList())
    if (IsFor(me, *task) && StatusOf(today, *task) == Award::CAN_GET) tasks.push_back(task);
  return tasks;
}

// An advertisement that was watched for it doubles what they pay, but not the activity.
List<Award> Claim(Account& me, const List<DailyQuestDefine>& tasks, int64_t recordId) {
  // A recordId of 0 means no advertisement. This goes first, so if it throws, nothing has been
  // marked or paid.
  if (recordId) Ads::Use(me, recordId);
  QuestDetail& today = Quests::Daily(me);
  List<Award> given;
  List<QuestProgress> changed;
  for (const Rec<DailyQuestDefine>& task : tasks) {
    // A timed task may have no row until now; this makes one to hold the mark that it was claimed.
    const Rec<QuestProgress> row = RowOf(today, *task);
    row->status = Award::ALEADY_GET;
    today.point += task->awardPoint1;
    changed.push_back(New<QuestProgress>(*row));
    // A task without a reward for this level still brings its activity. The level is read afresh
    // for each task, as experience given earlier in the loop may have raised it.
    if (const Rec<Award> award = DailyTasks::RewardOf(*task, me.player->level))
      given.push_back(me.Give(award->type, award->itemId, int64_t{award->num} * (recordId ? 2 : 1)));
  }
  me.pushes.PushDailyQuestProgress(changed);
  return given;
}

auto ClaimOne(Account& me, int id, int64_t recordId) {
  const auto task = ToClaim(me).Find([&](auto& row) { return row->id == id; });
  if (!task) {
    // Not claimable has two reasons, and the client gets a different code for each: already taken,
    // or not finished, closed or unknown.
    const Rec<QuestProgress> row = Find(Quests::Daily(me), id);
    throw Refused{row && row->status == Award::ALEADY_GET ? Quests::Taken : Quests::NotYet, ""};
  }
  const List<Award> given = Claim(me, {task}, recordId);
  return std::tuple(given, Quests::Daily(me).point);
}
auto ClaimAll(Account& me, int64_t recordId) {
  const List<DailyQuestDefine> tasks = ToClaim(me);
  if (tasks.empty()) throw Refused{Quests::NotYet, ""};
  List<std::string> ids;
  for (const Rec<DailyQuestDefine>& task : tasks) ids.push_back(std::to_string(task->id));
  const List<Award> given = Claim(me, tasks, recordId);
  return std::tuple(given, Quests::Daily(me).point, ids);
}

auto OpenChest(Account& me, int id) {
  const auto chest = XmlSysConfig::ActiveDefineList().Find([&](auto& row) { return row->id == id; });
  if (!chest) throw Refused{Quests::NotYet, ""};
  // The chest's type picks the sheet whose points and opened chests count.
  QuestDetail& quests = chest->type == QuestDetail::DAILY_QUEST ? Quests::Daily(me) : Quests::Achievements(me);
  if (quests.achievements.Contains(id)) throw Refused{Quests::Taken, ""};
  // Points are compared and not spent: with 60 of them, a chest at 20 and one at 60 both open.
  if (quests.point < chest->point) throw Refused{Quests::NotYet, ""};
  // Noting the id is what keeps the chest from being opened twice.
  quests.achievements.push_back(id);
  return std::tuple(me.Give(chest->award), id);
}

auto Query(Account& me) {
  List<QuestDetail> details;
  // Copies, so the answer keeps these values whatever happens to the sheets later. The day's tasks
  // come first, then the achievements.
  details.push_back(New<QuestDetail>(Quests::Daily(me)));
  details.push_back(New<QuestDetail>(Quests::Achievements(me)));
  List<AchievementAward> chests;
  for (const Rec<AchievementAward>& chest : XmlSysConfig::ActiveDefineList())
    if (chest->type == QuestDetail::DAILY_QUEST) chests.push_back(chest);
  return std::tuple(details, chests, List<int>());
}

// Some of the day's work for who begins with everything: a part is done, a part was claimed.
void Begin(Account& me, Prepared as) {
  if (as == Prepared::New) return;
  constexpr struct {
    int task, progress;
    bool claimed;
  } kDone[] = {{2, 3, false}, {1, 3, false}, {4, 2, false}, {5, 1, false}, {6, 1, true}, {7, 3, true}, {9, 1, true}};
  QuestDetail& today = Quests::Daily(me);
  for (auto& done : kDone) {
    const auto task = XmlSysConfig::TaskDefineList().Find([&](auto& row) { return row->id == done.task; });
    if (!task) continue;
    const Rec<QuestProgress> row = RowOf(today, *task);
    // Goes through Count, so progress stops at the target and a full row becomes claimable. Where
    // claimed is set, the status is overwritten and the activity added, but no award is given.
    Count(*row, done.progress);
    if (done.claimed) row->status = Award::ALEADY_GET, today.point += task->awardPoint1;
  }
  // Chest 1 counts as opened already.
  today.achievements = {1};
}

const Feature tasks(
    [](Functions& f) {
      f.On(&ReqQuest::QueryQuestDetail, &Query);
      f.On(&ReqQuest::ReceiveDailyQuestAward, &ClaimOne);
      f.On(&ReqQuest::ReceiveAllDailyQuestAward, &ClaimAll);
      f.On(&ReqQuest::ReceiveAchievementAward, &OpenChest);
      f.On(&ReqDailyInviteInfo::DailyAssignmentShare, [](Account& me) {
        // Sharing is merely reported; the row of task 1001 moves through kCounts like any other.
        me.Did(Deed::Shared);
        return true;
      });
    },
    &Begin);

bool AnyChestToClaim(const QuestDetail& quests) {
  // Asks the same as OpenChest: enough points, and an id not yet noted. If one of them changes,
  // the other must follow, or the red point promises a chest that is refused.
  return !!XmlSysConfig::ActiveDefineList().Find([&](auto& chest) {
    return chest->type == quests.type && quests.point >= chest->point && !quests.achievements.Contains(chest->id);
  });
}
const RedPoints points([](Account& me, RedPointInfo& shows) {
  shows.hasQuestDailyAward = !ToClaim(me).empty() || AnyChestToClaim(Quests::Daily(me));
  const QuestDetail& achievements = Quests::Achievements(me);
  shows.hasQuestAward = achievements.questProgress.Find([](auto& row) { return row->status == Award::CAN_GET; }) ||
                        AnyChestToClaim(achievements);
});
}  // namespace

QuestDetail& Quests::Daily(Account& me) {
  auto& kept = me.kept.Get<Rec<QuestDetail>>(kToday);
  if (kept) return *kept;
  kept = New<QuestDetail>();
  // AnyChestToClaim matches chests by this type, so it has to be set as soon as the sheet exists.
  kept->type = QuestDetail::DAILY_QUEST;
  return *kept;
}

List<Award> Quests::Missed(Account& me) {
  const Rec<QuestDetail>& before = me.kept.Get<Rec<QuestDetail>>(kYesterday);
  List<Award> missed;
  for (const Rec<DailyQuestDefine>& task : XmlSysConfig::TaskDefineList()) {
    if (task->jumpModule == "CHARGE" || task->jumpModule == "INVITE") continue;  // nobody misses these
    // Without a sheet for yesterday, every task that pays at his level counts as missed, apart
    // from those skipped above.
    const Rec<QuestProgress> row = before ? Find(*before, task->id) : nullptr;
    // A finished task that was not claimed is missed as well. Nothing is marked here, so asking
    // again gives the same list.
    if (!IsFor(me, *task) || (row && row->status == Award::ALEADY_GET)) continue;
    if (const Rec<Award> award = DailyTasks::RewardOf(*task, me.player->level)) missed.push_back(award);
  }
  return missed;
}
}  // namespace server
