/*
 * Puts the player's controls over a running battle and turns taps into changes of clock speed,
 * pauses, skips and exits. Speed and pause share the global clock scale: pausing sets it to 0 and
 * resuming returns to currSpeed_. The large bars look up their units through live, which InitView
 * must set first. While a wave is awaited, waveData_ and recheckCount_ tell a waiting routine
 * whether it is still wanted. Leaving runs outside this screen, so it can finish when the screen
 * is gone.
 */
#include "battle_screens/BattleView.h"

#include "assets/SoundLoaders.h"
#include "battle/AutoClickController.h"
#include "battle/BattleInstance.h"
#include "battle/LeaveBattle.h"
#include "battle/Live.h"
#include "battle/ScenceInit.h"
#include "battle_screens/BattleConfig.h"
#include "battle_view/HpBarState.h"
#include "engine/Clock.h"
#include "engine/Report.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "entities/Attacker.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "entities/BattleTeam.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"
#include "net/session/SessionHooks.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/Hooks.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/ClickEffect.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
SCREEN(BattleController, BattleView, PrefabAttr("Battle/Prefab_Battle"), NoStaticTop);

constexpr float kMaxSpeed = 2, kSpeedStep = 0.5f;
constexpr int kSkipLevel = 5;       // from which battles may be skipped
constexpr float kWaveComes = 6.5f;  // seconds until one that was asked for is missed
constexpr float kAskAgain = 5;

// Runs while the program's statics are set up, so the hooks are there before the first battle
// screen. They reach the screen through BattleHud when called. The calls are chained with &&, so
// each Set must return true for the next one to run.
const bool registered = Hooks::BattleIsOpen.Set(&BattleHud::IsOpen) &&
                        SessionHooks::ContinueInBattle.Set([] { BattleHud::ins().OfferToContinue(); }) &&
                        SessionHooks::StopAutoBattle.Set([] { *AutoClickController::isAutoClick = false; });
}  // namespace

// --- Set-up

void BattleView::InitView() {
  Register(this, this);
  live = GetController()->live;
  InitHeadHps();
  CreatePetDate();
  InitBattleAttr();
  SetButtonEnable(false);
  InitButtons();
  UpdateData(0);
  // Only the picture on the button is set here. The clamp matters because the stored speed can be
  // 10 after the developers' shortcut; it is then shown as 2.
  ShowSpeed(std::clamp(UserInstance::instance->battleSpeed, 1.f, kMaxSpeed));
  if (UserInstance::Guider().IsStep(0, 0)) ButtonShow(false);  // a newcomer's first battle is only to be watched
}

// A replay can always be skipped, and needs no pause.
void BattleView::InitButtons() {
  if (!BattleInstance::IsRePlay()) return;
  skipBtn->Object().Parent()->SetActive(true);
  pasue->Object().Parent()->SetActive(false);
  // OnClick_ChangSpeed works only while this toggle is on, so a replay without a pause button
  // needs it on.
  pasue->SetQuietly(true);
}

// Clock, voice speed and click effect are shared with the rest of the game and would keep the
// battle's settings after this screen is gone.
void BattleView::OnDestroy() {
  Clock::SetScale(1);  // also when it was left while paused
  Hooks::ChangeVoiceSpeed(1);
  ClickEffect::effectEnable() = true;
}

void BattleView::SetButtonEnable(bool on) {
  for (const Ref<SceneObject>& control : allButtonList) Enable(*control, on);
}
void BattleView::Enable(SceneObject& control, bool on) {
  constexpr float kOff = 0.5f;
  // Hidden children are included, so a part that is switched on later already has the right state.
  // Each control needs a TapArea somewhere inside it. Switching on sets every widget to full
  // alpha, whatever it had before.
  control.GetInChildren<TapArea>(Hidden::Include)->SetCollider(on);
  for (const Ref<Widget>& part : control.GetAllInChildren<Widget>(Hidden::Include)) part->SetAlpha(on ? 1 : kOff);
}
void BattleView::ButtonShow(bool on) {
  for (const Ref<SceneObject>& control : allButtonList) control->SetActive(on);
  // Hiding the controls must not take away a replay's skip button, so it is switched on again.
  if (!on) InitButtons();
}

// --- Speed and pause

void BattleView::OnClick_ChangSpeed() {
  if (!pasue->IsOn()) return;
  // Goes 1, 1.5, 2 and back to 1, since 2.5 would pass the maximum. A speed of 10 also returns to
  // 1.
  SetSpeed(currSpeed_ + kSpeedStep > kMaxSpeed ? 1 : currSpeed_ + kSpeedStep);
}
void BattleView::SetSpeed(float speed) {
  UserInstance::instance->battleSpeed = speed;
  Hooks::ChangeVoiceSpeed(speed);
  ReSetSpeed(speed);
}
void BattleView::ReSetSpeed(float speed) {
  BattleHud::ReSetSpeed(speed);
  // Has to follow the base call, so that the pause has the last word on the clock.
  if (pasuePanel->ActiveSelf()) Clock::SetScale(0);  // a wave may come during a pause
  // Other speeds leave the voice alone here; SetSpeed has already changed it when the player chose
  // the speed.
  if (speed == 1) Hooks::ChangeVoiceSpeed(1);
  ShowSpeed(speed);
}
// The number in the sprite's name counts steps, not speed: 1 gives button_x1, 1.5 gives button_x2
// and 2 gives button_x3.
void BattleView::ShowSpeed(float speed) { addSpeed->SetSprite(fmt::format("button_x{:g}", (speed - 1) * 2 + 1)); }

void BattleView::OnClick_Pasue() { OnClickPasue(pasue->IsOn()); }
void BattleView::OnClick_PasuePanel() { pasue->Set(true); }
void BattleView::OnClickPasue(bool running) {
  Clock::SetScale(running ? currSpeed_ : 0);
  pasuePanel->SetActive(!running);
  SetButtonEnable(running);
  // The line before also switches off the pause control; without this the player could not use it
  // to resume.
  Enable(*pasue->Object().Parent(), true);
  if (live) live->isOver = !running;
  ClickEffect::effectEnable() = running;
}
void BattleView::ClearPasue() {
  if (Clock::Scale() == 0) OnClickPasue(true);
}

// --- What the battle shows

void BattleView::BeginBattle() { StartRoutine(Announce()); }
Routine BattleView::Announce() {
  constexpr float kSound = 0.5f, kAll = 5;
  beginBattle->SetActive(false);  // its tweens begin anew
  beginBattle->SetActive(true);
  co_await Seconds(kSound);
  GameTool::PlaySoundEffect("uiCommon/BeginBattle");
  co_await Seconds(kAll - kSound);
  beginBattle->SetActive(false);
}

void BattleView::OnClick_ShowUI() {
  showOrHide->SetActive(showUI->IsOn());
  skipPlace->SetActive(showUI->IsOn());
}
void BattleView::OnClick_ShowHp() {
  if (const Ref<ScenceInit> scene = ScenceInit::instance(); scene && scene->hpBarPanel)
    scene->hpBarPanel->SetActive(showHp->IsOn());
  constexpr int kOftenEnough = 15;
  constexpr float kForDevelopers = 10;
  // The sixteenth tap sets the speed and starts the count again. Outside a debug edition the taps
  // are not even counted.
  if (Global->isDebugEdition && ++hpTaps_ > kOftenEnough) hpTaps_ = 0, SetSpeed(kForDevelopers);
}

void BattleView::OnClick_BattleConfig() {
  battleConfigPanel->SetActive(true);
  // Built on first opening and kept afterwards; Init runs at each opening, so the kept panel
  // starts afresh.
  if (!battleConfig_) {
    battleConfig_ =
        Template::Load("UIPrefab/Common/Prefab_BattleSetting")->Clone(battleConfigPanel.get())->Get<BattleConfig>();
    battleConfig_->OnCloseCallback = On(this, [this] { battleConfigPanel->SetActive(false); });
  }
  battleConfig_->Init();
}

// --- The two large bars

void BattleView::InitHeadHps() {
  // At set-up the line-up comes from the starting positions, and for our side from the first team
  // only. InitHeadHpsWithBF later does the same from a wave's own snapshots.
  if (const Rec<BattlePosInfo>& start = BattleInstance::PosInfo(); start && !start->left.empty())
    InitHeadHp(start->left[0]->attackers, *ourHeadHp);
  if (live)
    if (const Rec<TeamPosInfo> enemies = live->GetRightPosInfo()) InitHeadHp(enemies->attackers, *enemyHeadHp);
}
void BattleView::InitHeadHpsWithBF() {
  clickContinue->SetActive(false);  // the wave has come
  const Rec<BattleField>& wave = BattleInstance::Field();
  if (!wave) return;
  if (wave->left) InitHeadHp(wave->left->attackerSnap, *ourHeadHp);
  if (wave->right) InitHeadHp(wave->right->attackerSnap, *enemyHeadHp);
}
// Who protects the others is followed first.
void BattleView::InitHeadHp(const List<Attacker>& attackers, HeadHpBar& bar) {
  constexpr int kProtects = 2;
  Rec<Attacker> shown = attackers.Find([](auto& a) { return a->roleInfo && a->roleInfo->roleClass == kProtects; });
  // Nobody of class 2 leaves the first attacker: classes 1, 3, 2 show the third, classes 1, 3 the
  // first. With an empty list or a unit not found, the bar keeps what it had.
  if (!shown && !attackers.empty()) shown = attackers[0];
  if (!shown || !live) return;
  if (const Ref<Charactor> unit = live->GetChara(shown->roleId, shown->isLeft)) bar.ChangeChara(*unit);
}
void BattleView::ChangeHead(bool left, Charactor* unit) {
  if (unit) (left ? ourHeadHp : enemyHeadHp)->ChangeChara(*unit);
}
void BattleView::ShakeHead(Charactor& unit) { (unit.isLeft ? ourHeadHp : enemyHeadHp)->Shake(); }

// --- Leaving early

// A close-up may hide this screen at any moment, and what it hosts would end with that.
static void Leave(Routine way) {
  *AutoClickController::isAutoClick = false;
  PersistInstance::Instance().StartRoutine(std::move(way));
}

void BattleView::OnClick_Skip() {
  if (UserInstance::UserData()->level < kSkipLevel) return Toast("5级后才能跳过哦！");
  if (!live) return;
  // A field other than the last one is a wave still to be played, so there is something to skip.
  // Otherwise the data is missing, and the dialog offers to load the battle again, to ask for the
  // next wave, or just to wait; cancelling leaves the battle in all three cases.
  if (live->bf && live->bf != live->lastBf) return live->SkipBattle();
  constexpr const char* kFailed = "与战斗服务器通信错误，未能获取战斗数据，点击确认重试，返回退出战斗";
  constexpr const char* kWaiting = "与战斗服务器通信失败，未能获取战斗数据，点击确认继续等待，返回退出战斗";
  auto leave = On(this, &BattleView::OnForceSkip);
  if (live->OnReloadBattleData) Dialog().Show("", kFailed, live->OnReloadBattleData, leave);
  else if (live->OnReloadNextData) Dialog().Show("", kFailed, On(this, [this] { WatchWave(0); }), leave);
  else Dialog().Show("", kWaiting, {}, leave);
}
void BattleView::OnForceSkip() { Leave(LeaveBattle(true)); }

// Also the key by which Over withdraws the dialog when the battle ends first, so both must use the
// same text.
static constexpr const char* kLeave = "是否退出";
void BattleView::OnClick_Exit() { Dialog().Show("提示", kLeave, On(this, &BattleView::Exit), {}); }
void BattleView::Over() { Dialog().Withdraw(kLeave); }
void BattleView::Exit() {
  const RoleExecuteType type = BattleInstance::instance->BATTLE_TYPE;
  Leave(LeaveBattleFor(type == RoleExecuteType::PVE_PROP  ? "GateLootController"
                       : type == RoleExecuteType::PVP_WAR ? "PVPSearchController"
                                                          : "MainGameController"));
}

void BattleView::ClickContinue() {
  if (live) live->Reconnection();
  clickContinue->SetActive(false);
}

// --- A wave that does not come: the buttons work again, and it is asked for once more

void BattleView::WatchWave(float wait) { StartRoutine(DelayCheckButtonEnable(wait)); }
Routine BattleView::DelayCheckButtonEnable(float wait) {
  // A later watch raises recheckCount_ and NextWave raises waveData_. If either differs after the
  // wait, this routine is out of date and stops, so two watches do not both ask.
  const int me = ++recheckCount_, wave = waveData_;
  co_await RealSeconds(wait);
  if (wave != waveData_ || me != recheckCount_) co_return;
  if (!live || (live->bf && live->bf != live->lastBf)) co_return;
  // Given back even if nothing can be reloaded, so that the player can still skip or leave.
  SetButtonEnable(true);
  if (!live->OnReloadNextData) co_return;
  Report(fmt::format("DoRecheck Load BattleData times:{}", recheckCount_));
  live->OnReloadNextData();
  co_await RealSeconds(kAskAgain);
  // The new watch waits its full time again. If the first request went out after 6.5 seconds, the
  // next follows 5 + 6.5 = 11.5 seconds later, unless another watch has taken over.
  if (me == recheckCount_) WatchWave(kWaveComes);
}

// --- Arrows of the newbie guide

void BattleView::AddGuiderGo(SceneObject& arrow, const glm::vec3& place, SceneObject& parent) {
  // The arrow is cloned and its copy moves 10 units up and on without end. It stops only when
  // ClearGuidreGOs destroys it, hence the list. The place is local to the parent given.
  constexpr float kUp = 10, kTime = 0.4f;
  const Ref<SceneObject> shown = arrow.Clone(&parent);
  shown->SetLocalPosition(place);
  shown->SetActive(true);
  Tween::MoveLocalY(shown.get(), place.y + kUp, kTime)->Loops(-1, true);
  guiderList_.push_back(shown);
}
// The large bars keep to the screen's edges.
static constexpr glm::vec3 kUnder{46, -86, 800};
void BattleView::GuiderFristAttack() {
  // Read at each call, since the bar's place depends on the screen. The x offset is mirrored for
  // our side: a bar at (-400, 300, 0) puts the arrow at (-446, 214, 800).
  const glm::vec3 bar = ourHeadHp->Object().Parent()->LocalPosition();
  AddGuiderGo(*redArrow, bar + kUnder * glm::vec3(-1, 1, 1), Object());
}
void BattleView::GuiderAttackInfo() {
  GuiderFristAttack();
  AddGuiderGo(*blueArrow, enemyHeadHp->Object().Parent()->LocalPosition() + kUnder, Object());
}
void BattleView::GuiderShift() {
  constexpr int kWhoShifts = 19;
  const Ref<ScenceInit> scene = ScenceInit::instance();
  const Ref<Charactor> unit = scene && scene->l ? scene->l->GetChara(kWhoShifts, true) : nullptr;
  if (!unit || !unit->hpBarState) return;
  // Placed 35 above the unit's own bar and under the same panel that OnClick_ShowHp switches, so
  // the arrow is hidden along with the bars.
  AddGuiderGo(*greenArrow, unit->hpBarState->Object().LocalPosition() + glm::vec3(0, 35, 0), *scene->hpBarPanel);
  // The last entry is the arrow just added; the negative y scale turns it upside down.
  guiderList_.back()->SetLocalScale({1, -1, 1});
}
void BattleView::ClearGuidreGOs() {
  for (const Ref<SceneObject>& arrow : guiderList_)
    if (arrow) arrow->Destroy();
  // Emptied after destroying, so a second call finds nothing to do and the next arrows start a new
  // list.
  guiderList_.clear();
}
