/*
 * Closes a lost battle with a sound, some advice and, after 2.5 seconds, the button that leads
 * back. CloseCurPanel leaves through LeaveBattle; three of the other buttons use GoToHub to open a
 * screen over the hub, and the fourth goes through GotoHelper. Advice and score are read from
 * BattleInstance, which must still describe the lost battle when the view opens.
 */
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/LeaveBattle.h"
#include "engine/ui/Label.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleRecord.h"
#include "entities/SuperPvpBattleInfo.h"
#include "ui/AudioPlay.h"
#include "ui/GotoHelper.h"
#include "ui/LandLoadingView.h"
#include "ui/LoadingManager.h"
#include "ui/ScreenNamed.h"
#include "ui/SoundPlayer.h"

// The end of a lost battle: a word of advice, and four ways to grow stronger.
class BattleFailView : public EasyBaseView<BattleFailController> {
 public:
  FIELD(Label, battleInfo);
  FIELD(Label, scoreLabel);
  FIELD(SceneObject, buttonOk);
  HANDLER(CloseCurPanel);
  HANDLER(OnClickUpgradeRole);
  HANDLER(OnClickArray);
  HANDLER(OnClickGetRole);
  HANDLER(OnClickGetFace);
  void InitView() override;

 private:
  void ShowBack() { buttonOk->SetActive(true); }
  void Advise();
  void ShowScore();
};

namespace {
SCREEN(BattleFailController, BattleFailView, PrefabAttr("BattleFail/Prefab_BattleFail"), NoStaticTop);
constexpr float kUntilBack = 2.5f;
constexpr int kGoldGate = 10001, kLongest = 35;

Routine ShowForASecond(Ref<LandLoadingView> view) {
  co_await Seconds(1);
  co_await LoadingManager::FinishLoading(UIManager::instance());
  // The view may have gone during the two waits.
  if (view) view->LoadingAsyncFinish();
}

// The hub, with a screen on top of it.
void GoToHub(Rec<BaseController> screen) {
  // If the screen could not be made, nothing happens and the fail panel stays open.
  if (!screen) return;
  auto loading = New<LandLoadingController>();
  loading->asyncLoadingStart = &ShowForASecond;
  loading->onComplete = On(screen.get(), [screen] {
    UIManager::LoadLevel("Main");
    UIManager::ToMoudleNoShow("MainGameController");
    UIManager::TurnNextMoudle(screen, nullptr);
  });
  UIManager::NextMoudle(loading);
}
}  // namespace

void BattleFailView::InitView() {
  AudioPlay::LoadEffectOnceWithAudioName("Fight_Fail");
  SoundPlayer::StopBGM();
  Advise();
  Invoke(&BattleFailView::ShowBack, kUntilBack);
}

void BattleFailView::Advise() {
  const BattleInstance& battle = *BattleInstance::instance;
  // The score has its own label, so it can appear together with either advice.
  if (BattleInstance::Type().chain == BattleType::Last) ShowScore();
  // Returns at once, so the advice for long battles cannot replace this one.
  if (battle.BATTLE_TYPE == RoleExecuteType::PVE_CHALLENGE && battle.CURR_BATTLE_GATEID == kGoldGate)
    return battleInfo->SetText("要10回合内战胜摇钱树，通过以下方式提升自己吧！");
  // The field or its record may be null. A last entry with round 35 brings the advice, one with
  // round 34 leaves the label as it was.
  const auto& record = battle.BATTLE_FIELD ? battle.BATTLE_FIELD->record : nullptr;
  if (record && !record->list.empty() && record->list.back()->round >= kLongest)
    battleInfo->SetText(" 您35回合都没有战胜对方，通过以下方式提升自己吧！");
}

void BattleFailView::ShowScore() {
  const Rec<SuperPvpBattleInfo>& chain = BattleInstance::instance->superPvpBattleInfo;
  if (!chain) return;
  std::string score = fmt::format("最终比分： {}:{}", chain->winTimes, chain->failTimes);
  // Relies on the order of the enum: LEAGUE_TRIAL_PVP_A and all kinds after it show points.
  if (BattleInstance::instance->BATTLE_TYPE >= RoleExecuteType::LEAGUE_TRIAL_PVP_A)
    score += "    获得积分：" + chain->mult_extral;
  scoreLabel->SetText(score);
  scoreLabel->Object().SetActive(true);
}

void BattleFailView::CloseCurPanel() {
  // A test battle goes straight to its own level and skips LeaveBattle.
  if (BattleInstance::instance->BATTLE_TYPE == RoleExecuteType::TEST) UIManager::LoadLevel("Test");
  else StartRoutine(LeaveBattle(false));
}

void BattleFailView::OnClickUpgradeRole() { GoToHub(ScreenNamed("RoleController").MakeAfterTap()); }
void BattleFailView::OnClickArray() { GoToHub(ScreenNamed("PreFightController").MakeAfterTap()); }
void BattleFailView::OnClickGetRole() { GoToHub(ScreenNamed("TenLuckyDrawController").MakeAfterTap()); }
void BattleFailView::OnClickGetFace() { GotoHelper(this).OnClickDollHouse(); }
