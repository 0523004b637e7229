/*
 * Shows the tasks of the day and the achievements as two tabs of one screen, with rows to claim, a
 * bar of points and chests along it. InitData asks the server, GetTaskDetail builds a TabData for
 * each tab from the reply, and UpdatePanel draws the current one. Pushes from the server refresh
 * those objects and draw again, and so do the replies to claims. Claims of daily tasks and chests
 * may pass through an advertisement before the request goes out. The red points are kept in
 * UserInstance, which UpdateActivePanel writes and UpdateRedPoint reads.
 */
#include "battle_screens/Sharing.h"
#include "config/DailyTasks.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ProgressBar.h"
#include "entities/ActivityControl.h"
#include "entities/ItemBase.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ADPlayHelper.h"
#include "features/gifts/ReplenishmentController.h"
#include "features/tasks/TaskAchievementController.h"
#include "features/tasks/TaskData.h"
#include "features/tasks/TaskJumps.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqQuest.h"
#include "state/DayWatch.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "ui/AwardStrip.h"
#include "ui/MessageItemController.h"
#include "ui/NewbieGuideView.h"
#include "ui/View.h"

namespace {
constexpr int kActivity = -8;  // the picture of activity points

std::string Of(int some, int all) { return std::to_string(some) + "/" + std::to_string(all); }

class TaskAchievementItem : public Component {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbDes);
  FIELD(Label, laProgress);
  FIELD(Button, goBtn);
  FIELD(PropItem, propItem);
  FIELDS(Label, lbAward);
  FIELDS(PropItem, propAward);

  void InitTaskItem(const BaseTaskAchieveData& data);
  void SetButton(const BaseTaskAchieveData& data, Callback<int> getAwardEvent, Callback<std::string> gotoEvent);

 private:
  void ShowAward(size_t place, const std::string& picture, int64_t num);
};

COMPONENT(TaskAchievementItem);

// An item's picture goes by its item id, that of another kind by its negated type, the same scheme
// as kActivity. No award gives an empty name, which ShowAward doesn't use as the amount is 0 then.
std::string GetAwardTextureId(const Rec<Award>& award) {
  if (!award) return "";
  return std::to_string(award->type == Award::TYPE_ITEM ? award->itemId : -award->type);
}

// Without an amount neither the picture nor the number shows.
void TaskAchievementItem::ShowAward(size_t place, const std::string& picture, int64_t num) {
  lbAward[place]->Object().SetActive(num != 0);
  propAward[place]->Object().SetActive(num != 0);
  if (!num) return;
  lbAward[place]->SetText("[a36e1e]X" + GameTool::DisplayValueResource(num));
  propAward[place]->InitTexture(picture);
}

void TaskAchievementItem::InitTaskItem(const BaseTaskAchieveData& data) {
  constexpr int kFirstFrame = 2, kFrames = 4;  // a colour for each
  auto frame = New<ItemBase>();
  // The frame's colour depends on the id alone, so a task keeps it wherever it is sorted: id 7
  // gives 2 + 7 % 4 = 5. The ItemBase is there just to carry the quality to SetFrameBG.
  frame->quality = kFirstFrame + data.id % kFrames;
  propItem->SetFrameBG(frame);
  propItem->InitTexture(data.Icon);
  lbTitle->SetText(data.Name);
  lbDes->SetText(data.Describe);
  const char* colour = data.CurProgess < data.TotalProgess ? "[956a44]" : "[3da897]";
  laProgress->SetText(colour + Of(data.CurProgess, data.TotalProgess));
  ShowAward(0, GetAwardTextureId(data.FirstAward), data.FirstAward ? data.FirstAward->num : 0);
  // The second place shows the second award or else the activity points. An achievement without a
  // second award has 0 points, so ShowAward hides the place.
  if (data.SconedAward) ShowAward(1, GetAwardTextureId(data.SconedAward), data.SconedAward->num);
  else ShowAward(1, std::to_string(kActivity), data.awardPoint);
}

// One button both claims and leads to the task. Claiming comes first: a row that can be claimed
// doesn't jump, even if it has a JumpModule.
void TaskAchievementItem::SetButton(const BaseTaskAchieveData& data, Callback<int> getAwardEvent,
                                    Callback<std::string> gotoEvent) {
  const bool claim = data.state == Award::CAN_GET;
  // Neither claimable nor with a place to go to, the row has no button.
  goBtn->Object().SetActive(claim || data.JumpModule != "0");
  goBtn->SetSprite(claim ? "purple-button-small" : "blue-button-small");
  goBtn->SetStyle(claim ? "button_honey_small" : "button_mint_small");
  goBtn->SetText(claim ? "领取" : data.JumpModule == "INVITE" ? "分享" : "前往");
  // Copies the id and the key word, because data belongs to the temporary vector from Shown() and
  // is gone by the time of a click.
  goBtn->onClick.Set([=, id = data.id, jump = data.JumpModule](TapArea&) {
    if (claim) getAwardEvent(id);
    else gotoEvent(jump);
  });
}

// A chest of the bar.
class TaskAchievemrntActiveItem : public Component {
 public:
  FIELD(Label, lbTitle);
  FIELD(Button, BtnGet);
  FIELD(SceneObject, goGetted);
  FIELD(AwardStrip, awardList);
  FIELD(SceneObject, taskStar);
  FIELD(Sprite, paper);
  FIELD(Sprite, chest);
  FIELD(Panel, contents);
  // Selects the chest's picture: 1 gives "quest_chest_1", and "quest_chest_1_open" once it was
  // opened.
  VALUE(int, colour, 1);

  void InitActiveItem(const ActiveData& active, bool ofTheDay, int curPoint, Callback<int> open);
};
COMPONENT(TaskAchievemrntActiveItem);

void TaskAchievemrntActiveItem::InitActiveItem(const ActiveData& active, bool ofTheDay, int curPoint,
                                               Callback<int> open) {
  constexpr float kBesideStar = -8, kAlone = -29, kFaded = .55f;
  // Reaching the exact number is enough: a chest at 60 points opens with 60, not with 59. An
  // opened one can't be claimed again.
  const bool can = !active.isGet && curPoint >= active.point;
  const std::string title = std::to_string(active.point) + (ofTheDay ? "点活跃" : "个成就");
  lbTitle->SetText(can ? "[68433a]" + title : title);
  // Only the x changes, to make room for the star that the chests of the day have beside their
  // title.
  lbTitle->Object().SetLocalPosition({ofTheDay ? kBesideStar : kAlone, lbTitle->Object().LocalPosition().y, 0});
  taskStar->SetActive(ofTheDay);
  awardList->Show(active.awardList);
  contents->SetAlpha(active.isGet ? kFaded : 1);
  chest->SetName("quest_chest_" + std::to_string(colour.value) + (active.isGet ? "_open" : ""));
  paper->SetName(can ? "row_on" : "row");
  goGetted->SetActive(active.isGet);
  BtnGet->Object().SetActive(can);
  BtnGet->onClick.Set([open, id = active.id](TapArea&) { open(id); });
}
}  // namespace

class TaskAchievementView : public EasyBaseView<TaskAchievementController> {
 public:
  enum TabType { Task, Achievement };
  FIELD(SceneObject, taskGrid);
  FIELD(SceneObject, prefabTaskItem);
  FIELD(SceneObject, nothingLeft);
  FIELD(SceneObject, goTaskFinish);
  FIELD(SceneObject, goBottomBar);
  FIELD(Button, btnGetAllAward);
  FIELD(Sprite, pointIcon);
  FIELD(Sprite, countIcon);
  FIELD(Label, lbTaskCount);
  FIELD(ProgressBar, progressBar);
  FIELD(Label, lbProgress);
  FIELD(Label, lbTitle);
  FIELD(Toggle, btnTask);
  FIELD(Toggle, btnAchie);
  FIELDS(TaskAchievemrntActiveItem, activeItemList);
  FIELD(Button, replenishmentBtn);
  HANDLER(ToggleTask, const UiEvent& e);
  HANDLER(ToggleAchievement, const UiEvent& e);
  HANDLER(OnClickGetAll);
  HANDLER(OnClickReplenishment);

  void InitView() override;
  void InitData() override;

 private:
  void GetTaskDetail(const List<QuestDetail>& list, const List<AchievementAward>& dailyQuestActiveAward,
                     const List<int>& hiddenDailyQuestId);
  void Choose(TabType type);
  void UpdatePanel();
  void UpdateActivePanel(const TabData& data);
  void LookAgain();
  void UpdateRedPoint();
  void setPlayerSecondAward();

  void OnClickGoto(const std::string& jumpModule);
  void OnClickGetTaskAward(int id);
  void OnClickGetAchieAward(int id);
  void OnclickGetActiveAward(int id);
  void Offer(const List<Award>& awards, int adType, Callback<int64_t> claim);
  // The return type is deduced, so the body has to stand above the first method that calls it.
  auto Paid();

  // Null until the first reply of QueryQuestDetail has arrived. GetTaskDetail sets both objects
  // together, so if one is there, so is the other.
  Rec<TabData> Current() const { return curType == Task ? Rec<TabData>(myTaskData) : Rec<TabData>(myAchieData); }
  Rec<TaskData> myTaskData;
  Rec<AchievementData> myAchieData;
  TabType curType = Task;
  DayWatch today;
};
SCREEN(TaskAchievementController, TaskAchievementView, PrefabAttr("TaskAchievement/Prefab_TaskAchievement", REMOTE),
       PARAM(isNewbieGuide));

void TaskAchievementView::InitView() {
  EventController& hub = *GlobalManager::instance->eventController;
  // A push that comes before the first reply is dropped, as there is no data yet to refresh.
  hub.PushUpdateTaskPanelEvent.Add(On(this, [this](const List<QuestProgress>& tasks) {
    if (myTaskData) myTaskData->Refresh(tasks), UpdatePanel();
  }));
  hub.PushUpdateAchievementPanelEvent.Add(On(this, [this](const List<QuestProgress>& achievements) {
    if (myAchieData) myAchieData->Refresh(achievements), UpdatePanel();
  }));
  setPlayerSecondAward();
  // Looks at once and then every second, so that the change of day and red points set elsewhere
  // show while the screen is open.
  Invoke(&TaskAchievementView::LookAgain, 0, 1);
  if (NewbieGuideView::Shows())
    NewbieGuideView::Join("taskView", this, {{"GoToGates", [](TaskAchievementView* v) { v->OnClickGoto("PVE"); }}});
}

// Whoever comes back from a task may have passed an hour.
void TaskAchievementView::InitData() { ReqQuest().QueryQuestDetail(On(this, &TaskAchievementView::GetTaskDetail)); }

void TaskAchievementView::GetTaskDetail(const List<QuestDetail>& list,
                                        const List<AchievementAward>& dailyQuestActiveAward,
                                        const List<int>& hiddenDailyQuestId) {
  // Replaces both objects instead of changing them. A callback that still holds the old one
  // through its Rec writes to that one.
  myTaskData = New<TaskData>(list, dailyQuestActiveAward, hiddenDailyQuestId);
  myAchieData = New<AchievementData>(list);
  UpdatePanel();
}

// --- What shows

void TaskAchievementView::ToggleTask(const UiEvent& e) {
  if (e.on) Choose(Task);
}
void TaskAchievementView::ToggleAchievement(const UiEvent& e) {
  if (e.on) Choose(Achievement);
}
// Switching needs no request: the data of both tabs is already here.
void TaskAchievementView::Choose(TabType type) {
  curType = type;
  UpdatePanel();
}

// Draws the whole current tab from its data. Call it after each change to that data, as nothing
// here redraws by itself.
void TaskAchievementView::UpdatePanel() {
  lbTitle->SetText(curType == Task ? "每日任务" : "成就");
  const Rec<TabData> data = Current();
  if (!data) return;
  // Has to be repeated on each update, since a refresh sorts the list anew. If the task is second
  // already, the swap changes nothing.
  if (NewbieGuideView::Shows()) myTaskData->PutSecond(1);
  Callback<int> claim = On(this, &TaskAchievementView::OnClickGetTaskAward);
  if (curType == Achievement) claim = On(this, &TaskAchievementView::OnClickGetAchieAward);
  auto fill = [&](TaskAchievementItem& row, const BaseTaskAchieveData& task) {
    row.InitTaskItem(task);
    row.SetButton(task, claim, On(this, &TaskAchievementView::OnClickGoto));
    // A timed task can be claimed without any progress on record, so the numbers would tell
    // nothing.
    if (curType == Task && DailyTasks::IsTimed(task.id)) row.laProgress->Object().SetActive(false);
  };
  FillGrid<TaskAchievementItem>(taskGrid, prefabTaskItem, data->Shown(), fill, nothingLeft);

  pointIcon->SetName(curType == Task ? "活跃" : "奖杯");
  countIcon->SetName(curType == Task ? "任务" : "奖杯");
  lbTaskCount->SetText(Of(data->curFineshCout, data->totalCount));
  // With nothing to count, 0 of 0 is finished as well. Tasks that wait to be claimed are counted
  // as done, so the finished sign and the button for claiming all can show together.
  const bool finished = data->curFineshCout >= data->totalCount, any = data->AnyRowToClaim();
  goTaskFinish->SetActive(finished);
  goBottomBar->SetActive(!finished);
  btnGetAllAward->Object().SetActive(any);
  DisplayHelper::ShowRedPoint(&btnGetAllAward->Object(), any);
  UpdateActivePanel(*data);
}

void TaskAchievementView::UpdateActivePanel(const TabData& data) {
  for (size_t i = 0; i < activeItemList.size(); ++i) {
    // The screen has a fixed set of chest widgets; those beyond the number of chests are hidden.
    activeItemList[i]->Object().SetActive(i < data.chests.size());
    if (i < data.chests.size())
      activeItemList[i]->InitActiveItem(data.chests[i], curType == Task, data.pointCount,
                                        On(this, &TaskAchievementView::OnclickGetActiveAward));
  }
  lbProgress->SetText(Of(data.pointCount, data.totalPoint));
  // Without this check a tab whose total is 0 would divide by zero.
  progressBar->SetValue(data.totalPoint ? static_cast<float>(data.pointCount) / static_cast<float>(data.totalPoint)
                                        : 0);
  // Sets the flags of both tabs, not just of the one on show, because a push may change the hidden
  // tab.
  RedPoint& points = UserInstance::instance->RedPoint;
  points.hasTaskAwardReceive = myTaskData->AnyToClaim();
  points.hasAchieAwardReceive = myAchieData->AnyToClaim();
  UpdateRedPoint();
}

void TaskAchievementView::LookAgain() {
  // A new day brings new tasks and progress, so everything is asked again.
  if (today.HasBegun()) InitData();
  UpdateRedPoint();
}
void TaskAchievementView::UpdateRedPoint() {
  const RedPoint& points = UserInstance::instance->RedPoint;
  DisplayHelper::ShowRedPoint(&btnTask->Object(), points.hasTaskAwardReceive == 1);
  DisplayHelper::ShowRedPoint(&btnAchie->Object(), points.hasAchieAwardReceive == 1);
  DisplayHelper::ShowRedPoint(&replenishmentBtn->Object(), points.hasSecondAwardRedPoint == 1);
}

// --- Rewards that were missed yesterday

void TaskAchievementView::setPlayerSecondAward() {
  // Asked once, when the screen is set up; an activity that opens later shows with the next
  // InitView.
  replenishmentBtn->Object().SetActive(RedPoint::ActivityOpen(ActivityControl::TYPE_任务补领));
}
void TaskAchievementView::OnClickReplenishment() {
  constexpr int kFrom = 10;
  if (UserInstance::UserData()->level < kFrom) return Toast("等级不足，需要" + std::to_string(kFrom) + "级开启");
  Open<ReplenishmentController>();
}

// --- To where a task is done

void TaskAchievementView::OnClickGoto(const std::string& jumpModule) {
  // Sharing is handled here and not in GoToTask, since this screen has to load again afterwards.
  if (jumpModule != "INVITE") return GoToTask(jumpModule);
  Sharing::Start({}, On(this, [this] {
                   ReqDailyInviteInfo().DailyAssignmentShare(On(this, [this](bool counted) {
                     // The server decides whether the share counts; if it doesn't, the rows stay
                     // as they are.
                     if (counted) InitData();
                   }));
                 }));
}

// --- Claims. A claimed row changes with the server's push.

auto TaskAchievementView::Paid() {
  // Takes hold of the tab that is current when the request is sent. If the player switches before
  // the reply, the points still go to the tab where the claim was made, while UpdatePanel draws
  // the one on show.
  return On(this, [this, data = Current()](const List<Award>& awards, int points) {
    ShowAwards(awards);
    data->SetPoints(points);
    UpdatePanel();
  });
}

// With advertisements the player may double what he gets; if he doesn't want to, he gets it once.
void TaskAchievementView::Offer(const List<Award>& awards, int adType, Callback<int64_t> claim) {
  // The number given to claim becomes the recordId of the request. It is 0 both when there are no
  // advertisements and when the player declines; otherwise CallPlayAD supplies it.
  if (!ADPlayHelper::IsOpen()) return claim(0);
  GlobalManager::instance->messageItemController->ShowDoubleAward(
      awards, [claim] { claim(0); }, [claim, adType] { ADPlayHelper::CallPlayAD(adType, claim); });
}

void TaskAchievementView::OnClickGetTaskAward(int id) {
  // The list may have been rebuilt since the row was drawn, so the task is looked up again by its
  // id.
  const auto task = std::ranges::find(myTaskData->list, id, &BaseTaskAchieveData::id);
  if (task == myTaskData->list.end()) return;
  List<Award> awards;
  if (task->FirstAward) awards.push_back(task->FirstAward);
  // Paid() is called inside the callback, so it takes the current tab when the choice is made and
  // not at the click.
  Offer(awards, AdConfig::TYPE_TASK_DOUBLE_AD,
        On(this, [this, id](int64_t recordId) { ReqQuest().ReceiveDailyQuestAward(Paid(), id, recordId); }));
}
// Achievements are claimed directly, with no offer to double.
void TaskAchievementView::OnClickGetAchieAward(int id) { ReqQuest().ReceiveQuestAward(Paid(), id); }

void TaskAchievementView::OnClickGetAll() {
  if (curType == Achievement) return ReqQuest().ReceiveAllQuestAward(Paid());
  List<Award> awards;  // each kind once
  // Adds up what the claimable rows on show would give, for the offer only: two tasks with 100 and
  // 50 of the same kind become one entry of 150. The request itself names no tasks.
  for (const BaseTaskAchieveData& task : myTaskData->Shown()) {
    if (task.state != Award::CAN_GET || !task.FirstAward) continue;
    const auto same = awards.Find(
        [&](auto& one) { return one->type == task.FirstAward->type && one->itemId == task.FirstAward->itemId; });
    // The first award of a kind is copied, since adding to the task's own object would change the
    // amount that its row shows.
    if (same) same->num += task.FirstAward->num;
    else awards.push_back(New<Award>(*task.FirstAward));
  }
  Offer(awards, AdConfig::TYPE_TASK_ALL_DOUBLE_AD,
        On(this, [this](int64_t recordId) { ReqQuest().ReceiveAllDailyQuestAward(Paid(), recordId); }));
}

// Serves the chests of both tabs; the request needs only the chest's id.
void TaskAchievementView::OnclickGetActiveAward(int id) {
  const auto open = On(this, [this, id] {
    ReqQuest().ReceiveAchievementAward(On(this,
                                          [this, data = Current()](const List<Award>& awards, int opened) {
                                            ShowAwards(awards);
                                            // Marks the chest in the tab it was opened from. Only
                                            // the bar is drawn again, because opening a chest
                                            // changes no row.
                                            data->SetActiveProgress(opened);
                                            UpdateActivePanel(*Current());
                                          }),
                                       id);
  });
  // Without advertisements the chest opens at once, otherwise when CallPlayAD calls back. There is
  // nothing to double here, so no record is passed on.
  if (!ADPlayHelper::IsOpen()) return Callback<>(open)();
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_TASK_ACTIVE_AD, open);
}
