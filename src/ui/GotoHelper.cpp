/*
 * Takes the player from a tap to a feature's screen. Plain features go through NextModule, which
 * checks the owner and the screen and then starts a routine on the owner: it masks the rest of the
 * frame and opens the screen after it. Others first ask for a level, a pet or a doll house, and a
 * few open at once without the mask. The map of gates and the doll house have routines of their
 * own, as they must choose between screens or change the scene; the league waits for a request's
 * answer.
 */
#include "ui/GotoHelper.h"

#include "assets/CacheStrategy.h"
#include "entities/DollHouse.h"
#include "entities/GateDefine.h"
#include "entities/League.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "requests/ReqLeague.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/LandLoadingController.h"
#include "ui/LoadingManager.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/UILoading.h"

namespace {
// The mask covers the rest of the frame, so that nothing else is tapped. It goes in any case: also when the owner is
// hidden before the frame's end. A screen that then opens raises its own in the same moment.
Routine MaskedFrame() {
  UILoading::Show(UILoading::LOADINGRES);
  Finally close([] { UILoading::Close(UILoading::LOADINGRES); });
  co_await EndOfFrame();
}
// The screen is taken by value, so that the routine holds it itself while it waits for the frame's
// end.
Routine OpenLater(Rec<BaseController> bc, bool window) {
  co_await MaskedFrame();
  OpenScreen(bc, window);
}
}  // namespace

// CanOpen comes first because it also rules out a null screen, on which CheckModuleEnable could
// not be called.
void GotoHelper::NextModule(Rec<BaseController> bc) const {
  if (CanOpen(bc) && bc->CheckModuleEnable()) mb->StartRoutine(OpenLater(bc, false));
}
// Unlike NextModule it does not ask CheckModuleEnable.
void GotoHelper::NextModuleForWin(Rec<BaseController> bc) const {
  if (CanOpen(bc)) mb->StartRoutine(OpenLater(bc, true));
}

// --- Features that open without further ado

void GotoHelper::OnClickRole() const { NextModule(ScreenNamed("RoleController")); }
void GotoHelper::OnClickTenLucky() const { NextModule(ScreenNamed("TenLuckyDrawController")); }
void GotoHelper::OnClickLineUp() const { NextModule(ScreenNamed("PreFightController")); }
void GotoHelper::ClickPVPSearch() const { NextModule(ScreenNamed("ChallengeController")); }
void GotoHelper::ClickRankList() const { NextModule(ScreenNamed("RankListController")); }
void GotoHelper::OnClickPack() const { NextModule(ScreenNamed("PropsController")); }
void GotoHelper::OnClickShop(int type) const { NextModule(ScreenNamed("ShopMallController").With("type", type)); }
void GotoHelper::OnClickCharge() const { NextModule(ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0)); }
void GotoHelper::OnClickFirstCharge() const { NextModule(ScreenNamed("FirstChargeController")); }
void GotoHelper::OnClickTask() const { NextModule(ScreenNamed("TaskAchievementController")); }
void GotoHelper::OnClickMail() const { NextModule(ScreenNamed("EmailController")); }
void GotoHelper::OnClickFriends() const { NextModule(ScreenNamed("FriendsController")); }
void GotoHelper::OnClickActivity() const { NextModule(ScreenNamed("ActivityController")); }
void GotoHelper::OnClickActivityCenter() const { NextModule(ScreenNamed("ActivityCenterController")); }
void GotoHelper::OnClickAnswerQuestion() const { NextModule(ScreenNamed("AnswerQuestionController")); }
void GotoHelper::OnClickAdView() const { NextModule(ScreenNamed("ADController")); }

namespace {
// The variable exists for its initialiser, which fills the hook when the program starts; code that
// knows only Hooks can then open the charge screen as a window.
[[maybe_unused]] const bool registered =
    Hooks::OpenCharge.Set([] { ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0).AsWindow().Open(); });
}  // namespace

// --- Features that open with a level, or a pet

void GotoHelper::OnClickCompound(Rec<BaseController> cc) const {
  // The level is asked for before a screen is made, so a refused tap makes none. A prepared screen
  // is used as it is.
  if (!GlobalManager::CheckOpenLevel("compound")) return;
  NextModule(cc ? cc : ScreenNamed("CompoundController").MakeAfterTap());
}
void GotoHelper::OnClickHouseItem(Rec<BaseController> ufc) const {
  if (!GlobalManager::CheckOpenLevel("furniture")) return;
  NextModule(ufc ? ufc : ScreenNamed("UpgradeFurnitureController").MakeAfterTap());
}
void GotoHelper::OnClickRadar() const {
  // Opens at once and not through NextModule, so neither the mask nor the owner's state plays a
  // part.
  if (GlobalManager::CheckOpenLevel("radar")) ScreenNamed("PetRadarController").Open();
}
bool GotoHelper::OnClickPet() const {
  if (UserInstance::petData().empty()) return Toast("未达到开启条件"), false;
  ScreenNamed("PetPreFightController").Open();
  return true;
}

// --- The map of gates

namespace {
// Decides by the furthest gate reached. Without one, only the list of seasons opens. If the next
// gate is in the same chapter, its map opens directly; if the furthest is in chapter 3 and the
// next in chapter 4, the seasons open first and the map follows one frame later on top of them.
Routine OpenStages() {
  co_await MaskedFrame();
  const ScreenNamed seasons("TranscriptSeasonController");
  // A missing career counts like one without any gate: both give 0.
  const int furthest = UserInstance::PlayerCareer() ? UserInstance::PlayerCareer()->maxGateId : 0;
  if (!furthest) {
    seasons.Open();
    co_return;
  }
  const Rec<GateDefine> gate = ChapterHelper::NextGate(), last = ChapterHelper::GetSingleGateDefine(furthest);
  // When either gate can't be found, nothing opens.
  if (!gate || !last) co_return;
  if (gate->chapterId != last->chapterId) {  // the list of seasons lies under the gates of a new one
    seasons.Open();
    co_await NextFrame();
  }
  ScreenNamed("GateSlectController")
      .With("isElite", false)
      .With("curSeason", gate->chapterId)
      .With("ChapterId", gate->sectionId)
      .Open();
}
}  // namespace

void GotoHelper::OnTranscriptClick() const {
  if (mb) mb->StartRoutine(OpenStages());
}

// --- The doll house

Routine GotoHelper::MainDollHouse() {
  // The wait comes first, so the list of houses is read as it stands after the frame's end,
  // directly before it is used.
  co_await MaskedFrame();
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra || extra->dollHouseList.empty()) {
    Toast("未达到开启条件");
    co_return;
  }
  Rec<BaseController> house = ScreenNamed("MainDollHouseController").MakeAfterTap();
  // The screen is made before the change of scene begins, so that a failure here leaves the player
  // where they are.
  if (!house) co_return;
  // The screen is captured by value, because the callback may run when this routine is already
  // over.
  auto prepare = [house](LandLoadingController& loading) {
    LoadingManager::XMove(0.1f), LoadingManager::XMove(0.15f);
    CacheStrategy::Get().ReleaseMemForIntoDollhouse();
    LoadingManager::XMove(0.25f);
    loading.nextModule = house;
    loading.autoFinish = false;  // the house does that when it stands
  };
  // The scene is named after the first house in the list: an addressId of 2 gives "DollHouse2".
  // The list was found not to be empty above.
  UIManager::CrossScenceLoading(prepare, "DollHouse" + std::to_string(extra->dollHouseList[0]->addressId), 0.4f);
}

void GotoHelper::OnClickDollHouse() const {
  if (mb && GlobalManager::CheckOpenLevel("dollhouse")) mb->StartRoutine(MainDollHouse());
}

// --- The league

void GotoHelper::OnClickLeague() const {
  const auto& rules = UserInstance::instance->leagueDyamicInfo;
  // Without rules the limit is 0, so the level keeps nobody out.
  const int from = rules ? rules->joinLeagueLv : 0;
  if (UserInstance::UserData()->level < from)
    return Dialog().Show("您的等级不足" + std::to_string(from) + "级，请加油升级");
  // No league, or one with the id -1, means that the player is in none and leads to the main
  // screen. Otherwise the league is handed to Hooks before the territory screen opens, so that it
  // is set by then.
  auto enter = [](const Rec<League>& league) {
    if (!league || league->id == -1) return (void)ScreenNamed("LeagueMainController").Open();
    Hooks::SetLeague(league);
    ScreenNamed("LeagueTerritoryController").Open();
  };
  ReqLeague().QueryPlayerIsLeagueMember(On(mb.get(), enter), UserInstance::UserData()->playerId);
}
