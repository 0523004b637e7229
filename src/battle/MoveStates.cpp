#include "battle/MoveStates.h"

#include "battle/BattleFx.h"
#include "battle/Runner.h"
#include "battle/ScenePosField.h"
#include "battle_view/HpBarState.h"
#include "engine/draw3d/Animator.h"
#include "engine/Tween.h"

namespace {
constexpr float kAppears = 0.3f, kDrops = 0.5f;  // seconds until one shows, and from how high above its place
constexpr float kRunIn = 1.5f, kRunFrom = 2;     // seconds, units behind the place
constexpr float kStep = 0.3f, kStands = 0.3f;    // seconds: to whom is to be protected, and there until one is ready
}  // namespace

// --- Coming on

// It will look at whoever stands at the same place of the other side, and gets the marker that shows when it acts.
void CharactorState_GoInStage::TakePlace() {
  ScenePosField& scene = *ScenePosField::Ins();
  chara->lookAtTarget = &ScenePosField::At(scene.TeamPos(!chara->isLeft), chara->index);
  FaceRival();
  chara->MakeReadyMarker();
}

void CharactorState_GoInStage::Start() {
  CrossState(AnimState::f_Idle);
  TakePlace();
  Invoke(&CharactorState_GoInStage::OnMoveInStage, kAppears);
}

void CharactorState_GoInStage::OnMoveInStage() {
  if (!chara->model->ActiveSelf() && !chara->IsShift()) {
    chara->model->SetActive(true);
    chara->LeapFrom(chara->Object().Position() + glm::vec3(0, kDrops, 0));
  }
  CrossState(AnimState::f_Idle);
  chara->UpdateTk2dUiPosition();
  if (chara->hpBarState) chara->hpBarState->SetShow(true);
  Destroy();
  Over(*chara);
}

void CharactorState_GoInStageOfPVP::Start() {
  const glm::vec3 place = chara->Object().Position();
  TakePlace();
  chara->Object().SetPosition(place - chara->Object().Forward() * kRunFrom);
  chara->model->SetActive(true);
  CrossState(AnimState::f_Run);
  Tween::Move(&chara->Object(), place, kRunIn)
      ->With(Ease::Linear)
      ->OnDone(On(this, &CharactorState_GoInStageOfPVP::OnMoveInStage))
      ->EndWith(this);
}

void CharactorState_GoInStageOfSummon::Start() {
  chara->lookAtTarget = &ScenePosField::Ins()->SkillPos(!chara->isLeft);
  FaceRival();
  chara->MakeReadyMarker();
  Invoke(&CharactorState_GoInStageOfSummon::Show, kAppears);
}
void CharactorState_GoInStageOfSummon::Show() {
  chara->model->SetActive(true);
  Destroy();
}

// --- Standing and running

void CharactorState_Idle::Start() {
  CrossState(AnimState::f_Idle);
  Invoke(&CharactorState_Idle::Destroy, 1);
}

void CharactorState_Run::Start() {
  Face(chara->stagePosition->Position());
  CrossState(AnimState::f_Run);
  Tween::Move(&chara->Object(), chara->stagePosition->Position(), runTime)
      ->OnDone(On(this, &CharactorState_Run::OnOver))
      ->EndWith(this);
}
void CharactorState_Run::OnOver() {
  FaceRival();
  Destroy();
  Over(*chara);
}

// --- Protectors

void CharactorState_MoveTo::Start() {
  Face(toPos);
  CrossState(AnimState::f_Run);
  Tween::Move(&chara->Object(), toPos, kStep)
      ->With(Ease::Linear)
      ->OnDone(On(this, &CharactorState_MoveTo::OnMoveOver))
      ->EndWith(this);
}
void CharactorState_MoveTo::OnMoveOver() {
  FaceRival();
  CrossState(AnimState::f_Idle);
  Invoke(&CharactorState_MoveTo::Ready, kStands);
}
void CharactorState_MoveTo::Ready() {
  CrossState(AnimState::f_Buff);
  if (runner) runner->ReadyInterveneOver();
  Finish();
}

void CharactorState_MoveBack::Start() {
  chara->ReturnToPlace();
  CrossState(AnimState::f_Idle);
  Finish();
}
