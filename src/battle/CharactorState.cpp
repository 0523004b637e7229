/*
 * Gives every state of a unit its beginning and its end. Awake pushes out the state before it, the
 * derived class then works through CrossState and Events, and Finish destroys the state and hands
 * the unit back to its runner.
 */
#include "battle/CharactorState.h"

#include "battle/Runner.h"
#include "battle/ScenceInit.h"
#include "engine/draw3d/Animator.h"
#include "engine/Tween.h"
#include "net/Log.h"

void CharactorState::Awake() {
  chara = Get<Charactor>();
  for (const Ref<CharactorState>& other : Object().GetAll<CharactorState>())
    if (other != this) {
      // This empties the whole listener, so a new state may subscribe only after its Awake, as
      // CharactorState_Shift does in Start.
      if (chara->eventListener) chara->eventListener->ClearAllEvent();
      other->Destroy();
    }
}

void CharactorState::Update() { chara->UpdateTk2dUiPosition(); }

void CharactorState::CrossState(AnimState state) {
  if (!chara->animator) return;
  chara->animator->Play(NameOf(state), state == AnimState::f_Idle ? chara->Breath() : 0);
  chara->animator->speed = 1;
}

void CharactorState::Face(const glm::vec3& place) { chara->Object().LookAt(place); }

void CharactorState::FaceRival() {
  if (chara->lookAtTarget) Face(chara->lookAtTarget->Position());
}

void CharactorState::Finish() {
  if (Gone()) return;
  // Destroy may drop the last other reference, and chara and runner are still read below.
  const Rec<CharactorState> hold(this);
  // Comes before the report, so this state is already over when the runner decides what the unit
  // does next.
  Destroy();
  chara->UpdateTk2dUiPosition();
  if (runner) runner->Switch(*chara, *this);
  else Log::b("runner is null");
}

void CharactorState::TurnBackAndFinish() {
  constexpr float kTime = 0.1f;
  if (!chara->lookAtTarget) return Finish();
  Tween::LookAt(&chara->Object(), chara->lookAtTarget->Position(), kTime)
      ->OnDone(On(this, &CharactorState::Finish))
      ->EndWith(this);
}

Live& CharactorState::GetLive() const { return runner && runner->live ? *runner->live : *ScenceInit::instance()->l; }
