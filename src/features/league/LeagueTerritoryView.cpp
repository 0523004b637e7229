/*
 * Runs the league's home screen. InitView wires the buttons, then starts loading the stage and
 * asks the server for the tasks and the league side by side; both ends call PlaceMonsters, so the
 * order in which they finish does not matter. The guardian is asked for only after the league is
 * known, and both are kept in shared managers that ShowName reads. The red points are worked out
 * anew when the screen is built and at each later show.
 */
#include "features/league/LeagueTerritoryView.h"

#include "assets/TemplateLoaders.h"
#include "entities/OpenLevelDefine.h"
#include "features/league/fights/LeagueCounterPartController.h"
#include "features/league/guardian/LeagueMallController.h"
#include "features/league/guardian/LeagueMonsterInfoMgr.h"
#include "features/league/guardian/LeagueMonsterShowController.h"
#include "features/league/hall/LeagueWindows.h"
#include "features/league/hall/MyLeagueMgrController.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueMonstersMgr.h"
#include "features/league/LeagueTaskController.h"
#include "features/league/mines/LeagueMineMainController.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueMonster.h"
#include "requests/ReqLeagueTerritory.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/TimeConfig.h"
#include "ui/Replies.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

SCREEN(LeagueTerritoryController, LeagueTerritoryView,
       PrefabAttr("LeagueTerritory/Prefab_LeagueTerritoryView", REMOTE));

namespace {
constexpr const char* kStage = "UIPrefab/LeagueTerritory/LeagueMonsterUI";
// Item ids; having one of any of these in the pack is enough to light the guardian's red point.
constexpr int kGuardiansFood[] = {76, 77, 78, 79, 80};

PerRun<Ref<LeagueTerritoryView>> home;

// Minutes of the server's day, both ends included.
bool IsBetween(int from, int to) {
  // Seconds are dropped, so the last minute counts in full: 13:30:59 gives 810, and At(13, 30) is
  // 810 too. A span across midnight would have from above to and match nothing.
  const DateTime now = TimeConfig::GetServerTime();
  const int minute = now.Hour() * 60 + now.Minute();
  return from <= minute && minute <= to;
}
constexpr int At(int hour, int minute) { return hour * 60 + minute; }
}  // namespace

Ref<LeagueTerritoryView> LeagueTerritoryView::Instance() { return *home; }

// The view may not exist yet at this point; InitView then lights the red points itself. On later
// shows this call is what brings them up to date.
void LeagueTerritoryController::DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) {
  EasyBaseController::DoShow(subMoudle, obj);
  if (view) view->refreshRedPoint();
}

void LeagueTerritoryView::InitView() {
  *home = this;
  Bind();
  // Stores the guardian before ShowName runs, because ShowName reads it from the manager and not
  // from an argument.
  auto met = [this](const Rec<LeagueMonster>& guardian, const List<LeagueMonsterEquip>& equips) {
    LeagueMonsterInfoMgr::instance->leagueMonster = guardian, LeagueMonsterInfoMgr::instance->monsterEquips = equips;
    ShowName();
  };
  // The order counts: PlaceMonsters reads progressList_, and ShowName, run by the guardian's
  // answer, compares the guardian's league with the one stored here.
  auto take = [this, met](const List<LeagueTaskProgress>& tasks, const Rec<League>& league) {
    progressList_ = tasks;
    LeagueInfoMgr::Instacne->League = league, LeagueInfoMgr::Instacne->LeagueMonsterId = league->leagueMonsterId;
    PlaceMonsters();
    ReqLeagueMonster().QueryLeagueMonster(On(this, met));
  };
  StartRoutine(ShowStage());
  // Who has no league is told so, and has nothing to do here.
  ReqLeagueTerritory(WhenRefused(On(this, &LeagueTerritoryView::ClickBack))).QueryTerritoryBaseInfo(On(this, take));
  refreshRedPoint();
  // Leaves for the main screen only if this screen is on top; under another one the push changes
  // nothing here.
  GlobalManager::instance->eventController->PushPlayerInfoEvent.Add(On(this, [this] {
    if (!UserInstance::UserData()->leagueId && UIManager::getCurrUIController() == controller) ClickHome();
  }));  // the league has ended

  // The light swings through 80 degrees every two hours, from -40 up to just under 40, then starts
  // over. At 13:00 it is minute 780, 780 mod 120 is 60, 60 / 1.5 is 40, and 40 - 40 gives an angle
  // of 0. It is set once, when the screen is built, from the device's clock.
  const auto minutes = static_cast<float>(DateTime::Device().TimeOfDay().ms) / 60000;
  holyLight->Object().SetLocalAngles({0, 0, std::fmod(minutes, 120.f) / 1.5f - 40});
  if (!UserInstance::IsLeagueNoticeCached()) ReqLeague().ShowLeagueNotice(On(this, &LeagueTerritoryView::ShowNotice));
}
// Shows the name from what the manager already holds, without waiting for the server.
void LeagueTerritoryView::InitData() {
  StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI);
  ShowName();
}

// The one that its chief gave it, perhaps just now.
void LeagueTerritoryView::ShowName() {
  // The manager outlives this screen, so a guardian of another league may still be in it; the
  // label is then left as it is.
  const auto& guardian = LeagueMonsterInfoMgr::instance->leagueMonster;
  if (guardian && guardian->leagueId == LeagueInfoMgr::Instacne->LeagueId()) monsterNameLabel->SetText(guardian->name);
}

// Serves the back button and also a refusal of the territory request. The mall hangs on
// GlobalManager and not on this view, so it has to be closed by hand.
void LeagueTerritoryView::ClickBack() {
  GlobalManager::instance->leagueMallController->Close();
  EasyBaseView::ClickBack();
}

// Cached even when it was already read, since InitView asks the server only while nothing is
// cached.
void LeagueTerritoryView::ShowNotice(const std::string& notice, bool isRead) {
  UserInstance::DoCacheLeagueNotice(notice);
  if (!isRead) OnClickNotice();
}
void LeagueTerritoryView::OnClickNotice() { Open<LeagueNoticeController>(); }

// The stage comes with the screen, as one would look into the dark while the server takes its time. Who stands on it follows.
Routine LeagueTerritoryView::ShowStage() {
  if (auto old = LeagueMonstersMgr::Instance()) old->Object().Destroy();
  Rec<SceneObject> prototype;
  // The callback fills prototype before the routine goes on. If it is still empty the load gave
  // nothing, stage_ stays empty and PlaceMonsters keeps doing nothing.
  co_await GameTool::LoadRemoteAddressable(kStage, [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  if (!prototype) co_return;
  stage_ = prototype->Clone(nullptr)->Get<LeagueMonstersMgr>();
  // Handed over before PlaceMonsters, so that the stage has its name labels when the monsters are
  // made.
  stage_->bossNameList = bossNameList;
  PlaceMonsters();
}
// Called by the stage and by the server's answer. If the stage is first, it runs once with an
// empty task list and again when the tasks arrive.
void LeagueTerritoryView::PlaceMonsters() {
  if (!stage_) return;
  stage_->createMonster(progressList_);
  stage_->createLeagueMonster();
}

// --- The ways from here

void LeagueTerritoryView::Bind() {
  leagueHall->onClick.Set([] { Open<MyLeagueMgrController>(); });
  leagueTask->onClick.Set(On(this, [this] {
    isClickTask_ = true;
    Open<LeagueTaskController>();
  }));
  leagueCounterPart->onClick.Set([] {
    if (LeagueInfoMgr::IsOpen(OpenLevelDefine::LEAGUE_COPY_ID)) Open<LeagueCounterPartController>();
  });
  leagueMall->onClick.Set([] { GlobalManager::instance->leagueMallController->Show(); });
  leagueGodBeast->onClick.Set([] { Open<LeagueMonsterShowController>(); });
  leagueMine->onClick.Set([] {
    if (LeagueInfoMgr::IsOpen(OpenLevelDefine::LEAGUE_MINE_ID)) Open<LeagueMineMainController>();
  });
}

void LeagueTerritoryView::refreshRedPoint() {
  const RedPoint& points = UserInstance::instance->RedPoint;
  const bool hasFood = std::ranges::any_of(kGuardiansFood, [](int id) { return UserInstance::GetCountInPack(id) > 0; });
  // The task dot stays lit until the tasks have been opened once from this view, whatever the
  // server says. The dungeon and mine dots follow the clock: 19:45 is minute 1185, within 1170 to
  // 1199, so the dungeons are marked.
  const std::pair<Button*, bool> dots[] = {
      {leagueTask.get(), points.hasLeagueTask == 1 || !isClickTask_},
      {leagueHall.get(), points.hasLeagueMemberCheck == 1},
      {leagueGodBeast.get(), hasFood},
      {leagueCounterPart.get(), IsBetween(At(13, 0), At(13, 30)) || IsBetween(At(19, 30), At(19, 59))},
      {leagueMine.get(), IsBetween(At(20, 0), At(20, 50))}};
  for (auto [button, shown] : dots) DisplayHelper::ShowRedPoint(&button->Object(), shown);
}
