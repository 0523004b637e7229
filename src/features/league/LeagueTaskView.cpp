/*
 * Lists the league's tasks in a tab for each type, claims their awards singly or together, and
 * leads the player to where a task is done. A reply with tasks fills leagueTaskProgress_, from
 * which classfiyTask builds the tabs together with the config rows. Draw and setRedPoint read only
 * those tabs, so they have to run after it. Go follows the task's jumpModule; a spar with a league
 * mate returns through DoShow, which starts the battle with doPvp.
 */
#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/ItemBase.h"
#include "entities/LeagueTaskDefine.h"
#include "entities/LeagueTaskProgress.h"
#include "entities/OpenLevelDefine.h"
#include "features/league/fights/LeagueDiplomacyController.h"
#include "features/league/fights/LeaguePvpController.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueTaskController.h"
#include "features/pve/GateRules.h"
#include "requests/ReqLeagueTask.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/TimeConfig.h"
#include "state/TimeHelper.h"
#include "ui/GotoHelper.h"
#include "ui/Jumps.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

namespace {
using Define = LeagueTaskDefine;
using Progress = LeagueTaskProgress;

class LeagueTaskItem : public Component {
 public:
  FIELD(Label, taskName);
  FIELD(Label, taskDescription);
  FIELD(Label, taskProgress);
  FIELD(PropItem, taskIcon);
  FIELD(Sprite, paper);
  FIELD(Button, getAwardBtn);
  FIELD(SceneObject, receivedSprite);
  FIELD(SceneObject, timeBtn);
  FIELD(Label, timeLabel);
  FIELDS(Label, awardNumbers);
  FIELDS(UITexture, awardTextures);

  void init(const Define& define, const Progress& progress, Callback<> claim, Callback<> go);

 private:
  void ShowAwards(const List<Award>& awards);
  void ShowHours(const Define& define, bool waits);
};
COMPONENT(LeagueTaskItem);

void LeagueTaskItem::init(const Define& define, const Progress& progress, Callback<> claim, Callback<> go) {
  constexpr int kFirstFrame = 2, kFrames = 5;  // a colour for each
  const bool canClaim = progress.staus == Progress::CAN_RECEIVE, claimed = progress.staus == Progress::ALREADY_RECEIVED;
  auto frame = New<ItemBase>();
  // The item exists only to give the icon's frame a quality from 2 to 6: task 7 gets 2 + 7 % 5 =
  // 4.
  frame->quality = static_cast<uint8_t>(kFirstFrame + define.id % kFrames);
  taskIcon->SetFrameBG(frame), taskIcon->InitTexture(define.icon);
  taskName->SetText(define.name), taskDescription->SetText(define.description);
  taskProgress->SetText(fmt::format("{}{}/{}", canClaim ? "[3a9a6a]" : "", progress.times, define.target));
  paper->SetName(canClaim ? "row_on" : "row");
  ShowAwards(AwardText::stringToAwardList(define.award));

  // A jumpModule of "0" means that the task leads nowhere.
  const bool leads = define.jumpModule != "0";
  receivedSprite->SetActive(claimed);
  // One button both claims and leads on. It is hidden once the award is claimed, and while an
  // unfinished task has nowhere to lead.
  getAwardBtn->Object().SetActive(canClaim || (!claimed && leads));
  getAwardBtn->SetSprite(canClaim ? "purple-button-small" : "blue-button-small");
  getAwardBtn->SetStyle(canClaim ? "button_honey_small" : "button_mint_small");
  getAwardBtn->SetText(canClaim ? "领取奖励" : "前往");
  // The action is chosen now, not at the click, so a row must be filled again when its status
  // changes.
  getAwardBtn->onClick.Set([act = canClaim ? claim : go] { act(); });
  // Comes last, as it may hide the button that was just set up and replace the description.
  if (define.type == Define::QUEST_TYPE_PROTECT) ShowHours(define, !canClaim && !claimed);
}

void LeagueTaskItem::ShowAwards(const List<Award>& awards) {
  for (size_t i = 0; i < awardNumbers.size(); ++i) {
    // Places without an award are hidden, since rows are filled again with other tasks. Awards
    // beyond the last place aren't shown.
    const bool there = i < static_cast<size_t>(awards.size());
    awardNumbers[i]->Object().SetActive(there), awardTextures[i]->Object().SetActive(there);
    if (!there) continue;
    const Award& award = *awards[static_cast<int>(i)];
    awardNumbers[i]->SetText(GameTool::DisplayValue(award.num));
    // An award with a type is looked up by the negated type, so type 3 asks for -3; type 0 uses
    // the item's id.
    awardTextures[i]->mainTextureLater(GameTool::GetTextureByItemId(award.type ? -award.type : award.itemId));
  }
}

// "12:00-14:00&…": the hours in which it can be done.
void LeagueTaskItem::ShowHours(const Define& define, bool waits) {
  const auto parts = Texts::Split(define.description, "&");
  // Without the "&" there are no hours to read, and the description stays whole as init set it.
  if (parts.size() < 2) return;
  taskDescription->SetText(parts[0] + parts[1]);
  const auto hours = Texts::Split(parts[0], "-");
  // Only unfinished tasks are bound to the hours; an award that is ready can be claimed outside
  // them.
  if (hours.size() < 2 || !waits) return;
  const DateTime now = TimeConfig::GetServerTime();
  const bool over = now > TimeHelper::convertToDateTime(hours[1]);
  // Both ends belong to the span. With 12:00-14:00 the task is early at 11:00, open at 12:00 and
  // at 14:00, and over at 15:00.
  const bool open = TimeHelper::convertToDateTime(hours[0]) <= now && !over;
  getAwardBtn->Object().SetActive(open), timeBtn->SetActive(!open);
  timeLabel->SetText(over ? "今天已结束" : "未到时间");
}
}  // namespace

class LeagueTaskView : public EasyBaseView<LeagueTaskController> {
 public:
  FIELDS(Toggle, tabBtns);
  FIELDS(SceneObject, tabPanels);
  FIELDS(SceneObject, grids);  // of the tabs, in their order
  FIELD(SceneObject, taskItem);
  FIELD(SceneObject, noTaskPanel);
  FIELD(Button, getAllBtn);
  FIELD(Label, taskNumbers);
  HANDLER(OnClickTab, const UiEvent& e);
  HANDLER(onClickGetAllTaskAward);

  void InitView() override;
  void InitData() override;
  void doPvp();

 private:
  struct Tab {  // of a type of tasks
    // Each listed task, claimed or not: the total in the tab's counter.
    List<Define> defines;
    // Only the unclaimed ones, in the order in which they are drawn.
    List<Progress> progress;
  };
  // Types count from 1, so the last type is also the number of tabs.
  static constexpr int kTabs = Define::QUEST_TYPE_PROTECT;
  void Ask();
  void classfiyTask(int type);
  void Draw();
  void setRedPoint();
  void Claim(const Define& task);
  void Claimed(int taskId, int taskType);
  void Go(const Define& task);

  // Type 1 lies at index 0. A type outside 1 to kTabs throws.
  Tab& Of(int type) { return tabs_.at(static_cast<size_t>(type - 1)); }
  std::array<Tab, kTabs> tabs_;
  List<Progress> leagueTaskProgress_;
  int leagueLevel_ = 0, curType_ = Define::QUEST_TYPE_PERSON;
};
SCREEN(LeagueTaskController, LeagueTaskView, PrefabAttr("LeagueTerritory/Prefab_LeagueTaskView", REMOTE));

void LeagueTaskController::DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) {
  EasyBaseController::DoShow(subMoudle, obj);
  // The flag is cleared as it is read, so one choice starts one battle and later shows of the
  // screen start none.
  if (std::exchange(isPvp, false) && view) view->doPvp();
}

void LeagueTaskView::InitView() {
  Ask();
  GlobalManager::instance->eventController->PushDailyInfoEvent.Add(On(this, &LeagueTaskView::Ask));  // a new day
}
void LeagueTaskView::Ask() {
  auto take = [this](const List<Progress>& tasks, const Rec<League>& league, int level) {
    leagueTaskProgress_ = tasks, leagueLevel_ = level;
    // Replaced before the tabs are drawn, so that LeagueId and IsOpen, which Go relies on, answer
    // from this reply.
    LeagueInfoMgr::Instacne->League = league;
    for (int type = 1; type <= kTabs; ++type) classfiyTask(type);
    setRedPoint();
    Draw();
  };
  ReqLeagueTask().QueryTasks(On(this, take));
}
void LeagueTaskView::InitData() { StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI); }

// --- What a tab lists: all its tasks but the claimed ones, also those of which the server has nothing to tell yet

void LeagueTaskView::classfiyTask(int type) {
  // Built afresh and stored at the end, so asking again replaces the rows instead of adding to
  // them.
  Tab tab;
  for (const Rec<Define>& row : XmlSysConfig::LeagueTaskDefineConfig()) {
    if (row->type != type) continue;
    // At league level 3, a personal task with openLevel 2 is listed, as such tasks add up. One of
    // QUEST_TYPE_ALL with openLevel 2 is listed only if its subType is 0, as the others must match
    // the level exactly. Further types are listed at any level.
    const bool listed = type == Define::QUEST_TYPE_PERSON ? row->openLevel <= leagueLevel_
                        : type == Define::QUEST_TYPE_ALL  ? row->openLevel == leagueLevel_ || !row->subType
                                                          : true;
    if (!listed) continue;
    tab.defines.push_back(row);
    Rec<Progress> progress = leagueTaskProgress_.Find([&](auto& p) { return p->taskId == row->id; });
    // A task unknown to the reply gets a fresh record so that it still has a row; Draw needs the
    // taskId to find its define.
    if (!progress) progress = New<Progress>(), progress->taskId = row->id, progress->type = type;
    if (progress->staus != Progress::ALREADY_RECEIVED) tab.progress.push_back(progress);
  }
  // Negated values put the greater first: by status, then by times, then the lower id. At equal
  // status, 5 times comes before 2.
  std::ranges::sort(tab.progress, {}, [](auto& p) { return std::tuple(-p->staus, -p->times, p->taskId); });
  Of(type) = tab;
}

void LeagueTaskView::OnClickTab(const UiEvent& e) {
  // A toggle also reports being switched off, and that must not select its tab.
  if (!e.on) return;
  // The toggle's text has to be the number of a type, as Of and the panels are indexed by it.
  curType_ = Texts::ToInt(e.text);
  Draw();
}

void LeagueTaskView::Draw() {
  const Tab& tab = Of(curType_);
  for (int type = 1; type <= kTabs; ++type) tabPanels.at(static_cast<size_t>(type - 1))->SetActive(type == curType_);
  auto fill = [&](LeagueTaskItem& row, const Rec<Progress>& progress) {
    // Always found, because classfiyTask adds a define for each progress that it lists.
    const Rec<Define> task = tab.defines.Find([&](auto& d) { return d->id == progress->taskId; });
    row.init(*task, *progress, On(this, [this, task] { Claim(*task); }), On(this, [this, task] { Go(*task); }));
  };
  FillGrid<LeagueTaskItem>(grids.at(static_cast<size_t>(curType_ - 1)), taskItem, tab.progress, fill, noTaskPanel);
  // Claimed tasks out of all: with 8 listed and 5 left it reads "3/8".
  taskNumbers->SetText(fmt::format("{}/{}", tab.defines.size() - tab.progress.size(), tab.defines.size()));
  // Looks at the open tab only, while the red points cover all tabs.
  getAllBtn->Object().SetActive(!!tab.progress.Find([](auto& p) { return p->staus == Progress::CAN_RECEIVE; }));
}

void LeagueTaskView::setRedPoint() {
  int any = 0;
  for (int type = 1; type <= kTabs; ++type) {
    const bool some = !!Of(type).progress.Find([](auto& p) { return p->staus == Progress::CAN_RECEIVE; });
    DisplayHelper::ShowRedPoint(&tabBtns.at(static_cast<size_t>(type - 1))->Object(), some);
    any |= some;
  }
  // Set if at least one tab has an award waiting, whichever tab is open.
  UserInstance::instance->RedPoint.hasLeagueTask = any;
}

// --- Awards

void LeagueTaskView::Claim(const Define& task) {
  // The id and type are copied, because the reply comes after this call has returned and the
  // reference to the task may have ended by then.
  auto claimed = On(this, [this, id = task.id, type = task.type](const List<Award>& awards) {
    ShowAwards(awards);
    Claimed(id, type);
  });
  if (task.type == Define::QUEST_TYPE_PERSON) ReqLeagueTask().ReceivePersonTaskAward(claimed, task.id);
  else ReqLeagueTask().ReceiveLeagueTaskAward(claimed, task.id);
}
void LeagueTaskView::Claimed(int taskId, int taskType) {
  // The define stays, so the counter moves from "3/8" to "4/8" without asking the server again.
  Of(taskType).progress.RemoveIf([&](auto& p) { return p->taskId == taskId; });
  Draw(), setRedPoint();
}
void LeagueTaskView::onClickGetAllTaskAward() {
  auto claimed = On(this, [this](const List<Award>& awards, const List<Progress>& tasks) {
    ShowAwards(awards);
    // This reply brings the progress anew, so all tabs are rebuilt, not just the open one.
    leagueTaskProgress_ = tasks;
    for (int type = 1; type <= kTabs; ++type) classfiyTask(type);
    Draw(), setRedPoint();
  });
  if (curType_ == Define::QUEST_TYPE_PERSON) ReqLeagueTask().ReceiveAllPersonTaskAward(claimed);
  else ReqLeagueTask().ReceiveAllLeagueTaskAward(claimed);
}

// --- To where a task is done

void LeagueTaskView::Go(const Define& task) {
  const int64_t league = LeagueInfoMgr::Instacne->LeagueId();
  auto gates = [](bool elite) { return [elite] { ChapterHelper::GoToGates(elite); }; };
  // Hands over this screen's controller, where pvpFriendId and isPvp are set for DoShow to read.
  // The captured references hold only until Go returns.
  auto spar = [&] {
    Open<LeaguePvpController>(
        [&](auto& partners) { partners.leagueId = league, partners.leagueTaskController = GetController(); });
  };
  auto sparOutside = [league] {
    Open<LeagueDiplomacyController>([league](auto& partners) { partners.leagueId = league; });
  };
  auto home = [this] { ClickBack(); };
  auto behind = [](int gate, const char* screen) {
    return [=] {
      // IsOpen tells the player itself when the league's level is too low, so nothing more is said
      // here.
      if (LeagueInfoMgr::IsOpen(gate)) ScreenNamed(screen).Open();
    };
  };
  const Jumps ways{
      {LeagueCollection::PvpSame, spar},
      {LeagueCollection::PvpOther, sparOutside},
      {LeagueCollection::Patrol, home},
      {LeagueCollection::LeagueTerr, home},
      {LeagueCollection::Territory,
       [&] {
         // Needed because classfiyTask lists some types at any level, so a task can be seen before
         // it is open.
         if (leagueLevel_ < task.openLevel) return Toast("任务开放等级Lv." + std::to_string(task.openLevel));
         ClickBack();
       }},
      {LeagueCollection::NormalCp, gates(false)},
      {LeagueCollection::EliteCp, gates(true)},
      {LeagueCollection::DollHouse, [this] { GotoHelper(this).OnClickDollHouse(); }},
      {LeagueCollection::LeagueMine, behind(OpenLevelDefine::LEAGUE_MINE_ID, "LeagueMineMainController")},
      {LeagueCollection::LeagueBoss, behind(OpenLevelDefine::LEAGUE_COPY_ID, "LeagueCounterPartController")},
      {LeagueCollection::LeagueMons, ScreenNamed("LeagueMonsterShowController")},
  };
  ways.Go(task.jumpModule);
}

void LeagueTaskView::doPvp() {
  ReqLeagueTask().PvpStartFight(On(this, BattleStart::As(RoleExecuteType::PVP_LEAGUE_FRIEND)),
                                GetController()->pvpFriendId);
}
