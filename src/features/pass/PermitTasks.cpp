/*
 * Builds the daily and weekly task lists of the pass. The configuration says which tasks exist,
 * and the server's reply adds progress and status to them. Tasks joins the two and sorts the
 * result, and each entry fills one row. The request goes out when the tab is first opened after
 * the screen's data was initialised.
 */
#include "config/XmlSysConfig.h"
#include "entities/PermitQuestDefine.h"
#include "entities/QuestProgress.h"
#include "features/activities/SortBy.h"
#include "features/pass/PermitView.h"
#include "features/tasks/TaskJumps.h"
#include "requests/ReqPlayerPermit.h"

// The pass's tasks of the day and of the week.
namespace {
// The id alone decides the list: 0 to 999 are weekly, 1001 and up are daily, and 1000 falls into
// neither.
constexpr int kLastOfWeek = 999, kFirstOfDay = 1001;

// One configured task with the player's progress; both numbers stay 0 when the server sent no row
// for it.
struct BaseTaskData {
  Rec<PermitQuestDefine> task;
  int CurProgess = 0, state = 0;
};

class PermitTask : public Component {
 public:
  FIELD(PropItem, icon);
  FIELD(Label, taskName);
  FIELD(Label, taskAward);
  FIELD(Label, Progress);
  FIELD(Button, taskBtn);
  FIELD(SceneObject, Finished);

  void InitTaskItem(const BaseTaskData& data);
};
COMPONENT(PermitTask);

void PermitTask::InitTaskItem(const BaseTaskData& data) {
  const PermitQuestDefine& task = *data.task;
  // Whether a task is done follows from its progress, not from the state, which serves for
  // sorting.
  const bool done = data.CurProgess >= task.target;
  icon->InitTexture(task.icon);
  taskName->SetText(task.description);
  taskAward->SetText("通行证经验+" + std::to_string(task.addExperience));
  Progress->SetText(fmt::format("进度: {}/{}", data.CurProgess, task.target));
  Progress->Object().SetActive(!done);
  Finished->SetActive(done);
  // A jumpModule of "0" leads nowhere, so such a task has no button.
  taskBtn->Object().SetActive(!done && task.jumpModule != "0");
  taskBtn->onClick.Set([jump = task.jumpModule](TapArea&) { GoToTask(jump, TasksOf::Pass); });
}

std::vector<BaseTaskData> Tasks(const List<QuestDetail>& details, int type, int first, int last) {
  // May be null when the reply lacks this type; the tasks are then still listed, with no progress.
  const Rec<QuestDetail> detail = details.Find([&](auto& one) { return one->type == type; });
  std::vector<BaseTaskData> tasks;
  for (const Rec<PermitQuestDefine>& task : XmlSysConfig::PermitQuestDefines()) {
    if (task->id < first || task->id > last) continue;
    const auto row = detail ? detail->questProgress.Find([&](auto& one) { return one->id == task->id; }) : nullptr;
    tasks.push_back({task, row ? row->progress : 0, row ? row->status : 0});
  }
  SortBy(tasks, [](auto& task) { return task.state; });
  return tasks;
}
}  // namespace

void PermitView::InitTaskItems() {
  // The flag drops when the request is sent, so changing tabs doesn't ask again until InitData
  // sets it.
  if (std::exchange(once, false)) ReqPlayerPermit().GetAssignmentInfo(On(this, &PermitView::GetTaskDetail));
}

void PermitView::GetTaskDetail(const List<QuestDetail>& details) {
  const auto fill = [](PermitTask& row, const BaseTaskData& data) { row.InitTaskItem(data); };
  // The leading colons are needed: inside PermitView the plain name means the tab in its enum.
  FillGrid<PermitTask>(taskDayGrid, taskItem, ::Tasks(details, QuestDetail::PERMIT_DAILY_QUEST, kFirstOfDay, INT_MAX),
                       fill);
  FillGrid<PermitTask>(taskWeekGrid, taskItem, ::Tasks(details, QuestDetail::PERMIT_WEEK_QUEST, 0, kLastOfWeek), fill);
}
