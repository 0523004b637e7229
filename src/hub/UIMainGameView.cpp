/*
 * Runs the hub's life from opening to teardown and keeps the player's summary current. InitData
 * starts LoadTeamRes at the first opening; that routine waits for the stage, sets opened_ and only
 * then starts music, guide, activity buttons and popups. Later openings just refresh the dolls.
 * UpdateInfo is the shared path for renewal, called by a timed routine and by the event for
 * changed user data. The button handlers at the end mostly hand over to other screens.
 */
#include "hub/UIMainGameView.h"

#include "assets/TemplateLoaders.h"
#include "entities/GateDefine.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/TalkMessage.h"
#include "hub/HubHooks.h"
#include "net/RemoteContext.h"
#include "requests/PushDefault.h"
#include "requests/ReqLogin.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/GateCommData.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/PrefHelper.h"
#include "ui/GotoHelper.h"
#include "ui/LoadingManager.h"
#include "ui/MsgToastController.h"
#include "ui/NameLabel.h"
#include "ui/ScreenNamed.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

namespace {
constexpr double kRefresh = 2.5;  // seconds between two looks at the player's state
constexpr float kSlide = 0.35f;   // of the groups at the sides
constexpr double kTaskTips = 10;  // how long the hint at the tasks stays
constexpr const char* kOfEnergy = " / 200";
constexpr int kChatLines = 100;  // that are remembered

PerRun<Ref<UIMainGameView>> last;
PerRun<bool> standsAtOnce;  // what the next TweenIconIn does: the groups do not slide

// Counts down to the next point of energy, two for each look at the state; below 0 the server is asked again.
PerLogin<int64_t> lastTime;
constexpr int64_t kAskAgain = 150;
}  // namespace

Ref<UIMainGameView> UIMainGameView::Instance() { return *last; }
void UIMainGameView::SetNextTweenIn(bool slides) { *standsAtOnce = !slides; }

// --- Life

void UIMainGameView::InitView() {
  HubHooks::GetDailyInviteInfo();
  UserInstance::instance->isLoginInited = true;
  *last = this;
  GlobalManager::instance->eventController->UserDataChangeEvent.Add(On(this, &UIMainGameView::UpdateInfo));
}

void UIMainGameView::InitData() {
  UIManager::ShowRollNotice();
  UIManager::ShowUserSpeak();
  laterActive.Pass();
  CanClickRoleToRoleShow = !openings_;
  // Three cases: an open hub refreshes its dolls, one still loading is left to finish, and
  // otherwise loading starts. Without the check for a running routine a quick second opening would
  // load the stage twice.
  if (opened_) ReloadTeamResources();  // the line-up may be another one, or a doll that was missing is there now
  else if (!opening_ || !opening_->Running()) opening_ = StartRoutine(LoadTeamRes());
}

Routine UIMainGameView::LoadTeamRes() {
  co_await LoadTeamResources();
  // Set before ShowPopuByOrder below, which does nothing until then. It is set even when no stage
  // could be loaded, so the hub works without one.
  opened_ = true;
  UpdateInfo();
  SoundPlayer::PlayBGM("Main_background");
  StartNewBieGuide();
  StartRoutine(LoadingManager::FinishLoading(this));
  ShowOrHideFirstChargeBtn();
  ShowOrHideTenYear();
  StartRoutine(DelayShowRedPoint());
  UserInstance::DoFirstLoginLoad();
  showOrHideBtns();
  viewActivityTipsInfo();
  ShowPopuByOrder();
}

// The chosen background; where there is none like it, the first one.
Routine UIMainGameView::LoadTeamResources() {
  const Rec<Player> player = UserInstance::UserData()->player;
  ReloadHeadBackground(player->headFrame);
  if (MangerTeam && teamObj) {
    // A stage that shows the current line-up is reused and only asked to fill its gaps; any other
    // is destroyed and built anew.
    if (teamObj->CheckNotOverdue()) {
      teamObj->InitTeamData();
      co_return;
    }
    MangerTeam->Destroy();
  }
  Rec<SceneObject> stage;
  // Background 3 tries MainUI3 and then MainUI1, the second only if the first gave nothing. A
  // background of 0 counts as 1.
  for (int background : {player->bg ? player->bg : 1, 1}) {
    const std::string key = "MainBg/MainUI" + std::to_string(background) + ".prefab";
    if (!stage)
      co_await GameTool::LoadAddressableUINotCachingAsync(key, [&](const Rec<SceneObject>& loaded) { stage = loaded; });
  }
  if (!stage) co_return;
  // Cloned without a parent, so it does not go away with this view's objects; OnDestroy removes
  // it.
  MangerTeam = stage->Clone(nullptr);
  teamObj = MangerTeam->Get<UIMainGameTeam>();
  ReloadTeamResources();
}

void UIMainGameView::ReloadStage() {
  // It must go first, or LoadTeamResources would keep a stage whose line-up is still current and
  // ignore the new background.
  if (MangerTeam) MangerTeam->Destroy();
  StartRoutine(LoadTeamResources());
}

void UIMainGameView::ReloadTeamResources() {
  if (MangerTeam) teamObj = MangerTeam->Get<UIMainGameTeam>();
  if (teamObj) teamObj->InitTeamData();
}

void UIMainGameView::OnEnable() {
  PushDefault().PushTalkMessage(On(this, &UIMainGameView::ChatCallBack), true);
  // What follows reads the player's data, which needs a login. The chat subscription above is made
  // regardless, and OnDisable ends it regardless.
  if (!UserInstance::isLogin()) return;
  ShowOrHideFirstChargeBtn();
  CheckLevelUpOpenFunction();
  // Comes after the check for newly opened functions because it reads openings_, and an offer must
  // not cover their icons.
  CheckLevelCharge();
  petBtn->Object().SetActive(!UserInstance::petData().empty());
  StartRoutine(UpdateMainGameInfo());
}

void UIMainGameView::OnDisable() {
  PushDefault().PushTalkMessage(On(this, &UIMainGameView::ChatCallBack), false);
  HubHooks::ShowClubButton(false);
  EndOpenings();
}

void UIMainGameView::OnDestroy() {
  if (MangerTeam) MangerTeam->Destroy();
}

void UIMainGameView::ChatCallBack(const Rec<TalkMessage>& tm) {
  List<TalkMessage>& lines = Global->charMessageList;
  lines.push_back(tm);
  // One line comes in at a time, so dropping one is enough: the 101st pushes out the oldest.
  if (lines.size() > kChatLines) lines.erase(lines.begin());
}

// An offer waits for a return at which nothing else is explained: it would lie over what the guide points at.
void UIMainGameView::CheckLevelCharge() {
  if (openings_ || !UserInstance::Guider().IsNotInGuide()) return;
  if (UserInstance::UserData()->vipLevel < 1 && Global->ShowCharge()) PrefHelper::ShowPrefChargeLevel();
}

// --- The player's summary

Routine UIMainGameView::UpdateMainGameInfo() {
  for (;;) {
    UpdateInfo();
    co_await Seconds(kRefresh);
  }
}

void UIMainGameView::UpdateInfo() {
  const Rec<UserData> player = UserInstance::UserData();
  // The change event can arrive without a user; then the labels keep their last text.
  if (!player) return;
  ShowSummary(*player);
  ShowChapter();
  DisplayHelper::ShowRedPoint(&button_copy->Object(), GlobalManager::instance->gateInstance->GetCopyRedDot());
  // The change event also reaches a hidden view. Its labels are renewed then, but the dots and the
  // energy countdown wait until it is active.
  if (ActiveAndEnabled()) {
    UpdateRedPointInfo();
    PollEnergy();
  }
  GameTool::SetTeamLevel(player->level);
}

void UIMainGameView::ShowSummary(const UserData& player) {
  playerLV->SetText("Lv." + std::to_string(player.level));
  ShowName(*playerName, player.name, 190);
  labelDiamond->SetText(player.diamond);
  labelGold->SetText(GameTool::DisplayValueResource(player.gold));
  labelEnergy->SetText(GameTool::DisplayValueResource(player.energy) + kOfEnergy);
  vipLevel->SetName(std::to_string(player.vipLevel));
  fighting->SetText(GameTool::DisplayValueResource(UserInstance::GetTotalFighting()));
  // Textures are requested only when the ids differ from the last ones, not at each look. Both
  // start at -1 so that the first real pair loads.
  if (player.head != lastHead || player.headPlus != lastHeadPlus) {
    lastHead = player.head, lastHeadPlus = player.headPlus;
    headIco->mainTextureLaterNoCache(GameTool::GetShowUserHeadIcon(player.head, player.headPlus));
  }
  if (std::string title = GameTool::GetFaceTitle(player.sex, player.faceLevel); title != lastTitle) {
    lastTitle = title;
    sprite_title->mainTextureLaterNoCache(title);
  }
}

// The one that the button opens.
void UIMainGameView::ShowChapter() {
  static constexpr const char* kNumbers[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};
  const Rec<GateDefine> gate = ChapterHelper::NextGate();
  if (!gate) return;
  // The numerals repeat after ten: chapter 10 takes the last one, chapter 11 the first again. Ids
  // must start at 1, since 0 would index before the array.
  chapterLabel->SetText(fmt::format("第{}季 第 {} 章", kNumbers[(gate->chapterId - 1) % 10], gate->sectionId));
}

void UIMainGameView::ReloadHeadBackground(int bg) {
  headBackground->mainTextureLaterIfExists(GameTool::GetPlayerHeadBgBig(bg));
}

// Turns the server's millisecond times into seconds left. A last recovery at 1000000, an interval
// of 300 and a server time of 1100000 give 1000 + 300 - 1100 = 200. A point already due gives a
// negative number, and the next look asks again.
static void EnegryCallBack(bool) {
  const Player& p = *UserInstance::UserData()->player;
  *lastTime = p.lastEnergyRecoverTime / 1000 + p.engeryRecover - p.serverTime / 1000;
}
void UIMainGameView::PollEnergy() {
  // From 0 one look leads to -2, and the next adds 150 and sends the request. The 148 bridges the
  // time until the reply overwrites it; without a reply, 75 looks pass before the countdown is
  // below 0 again.
  if (*lastTime >= 0) {
    *lastTime -= 2;
    return;
  }
  *lastTime += kAskAgain;
  ReqLogin(SimpleContext::GetDefault()).EnegryRecover(On(UserInstance::Login(), &EnegryCallBack));
}

// --- The groups at the sides

void UIMainGameView::TweenIconIn() {
  // The club button belongs to the hub alone, so it is shown only when no other screen is on top.
  if (controller && UIManager::getCurrUIController() == controller) HubHooks::ShowClubButton(true);
  for (TweenPosition* group : {TweenFromLeft.get(), TweenFromRight.get()}) {
    group->duration = kSlide;
    if (*standsAtOnce) {
      group->JumpToEnd();
    } else {
      // The group may still be at its end from an earlier slide, so it is put back before it
      // plays.
      group->ResetToBeginning();
      group->PlayForward();
    }
  }
}

void UIMainGameView::ShowTaskTips() {
  if (HubHooks::GuideShows()) return;
  taskTipsSprite->Object().SetActive(true);
  // An earlier fade leaves the sprite at 0, where it would be active but invisible.
  taskTipsSprite->SetAlpha(1);
  StartRoutine(DelayDisappear());
}
Routine UIMainGameView::DelayDisappear() {
  co_await Seconds(kTaskTips);
  auto fade = taskTipsSprite->Object().GetOrAdd<TweenAlpha>();
  fade->from = 1, fade->to = 0;
  // The tween is reused from call to call, so the handler is set again here. It switches the faded
  // sprite off rather than leave it active.
  fade->onFinished.Set(On(this, [this] { taskTipsSprite->Object().SetActive(false); }));
  fade->ResetToBeginning();
  fade->PlayForward();
}

// --- What its own buttons do

void UIMainGameView::OnClickChat() {
  if (!HubHooks::OpenChat()) Toast("敬请期待");
}
void UIMainGameView::OnClickArmyInformation() {
  // Taps are ignored while the guard that InitData passes is closed, shortly after the hub opens.
  if (!laterActive.Closed()) ScreenNamed("ArmyInformationController").Open();
}
void UIMainGameView::OnTranscriptClick() { GotoHelper(this).OnTranscriptClick(); }
void UIMainGameView::ClickPVPSearch() { GotoHelper(this).ClickPVPSearch(); }
void UIMainGameView::OnClick_NewbieTask() {
  ScreenNamed("TaskAchievementController").With("isNewbieGuide", true).Open();
}
void UIMainGameView::ClickSignIn() {
  ScreenNamed("SignInController").Open();
  // The dot goes at the tap itself, without waiting for the sign-in to be made.
  DisplayHelper::ShowRedPoint(&SignIn->Object(), false);
}
void UIMainGameView::onClickLimitPackageBtn() { ScreenNamed("LimitTimePackageController").Open(); }
void UIMainGameView::ClickShare() { ScreenNamed("ShareController").Open(); }
void UIMainGameView::OnClickPermit() { ScreenNamed("PermitController").Open(); }
void UIMainGameView::OnClickDollHouse() { GotoHelper(this).OnClickDollHouse(); }
