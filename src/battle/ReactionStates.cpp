/*
 * Plays how a unit takes a hit, dies, or heals with its ordinary attack. Whoever adds a state
 * fills in its runner and data right after Add, and Start reads them. From there the animator's
 * events onHit, onDie and onOver drive the next step, until Finish ends the state. A deadly hit
 * adds a CharactorState_Die with the same runner in the middle of CharactorState_Protect, which
 * then does not finish by itself.
 */
#include "battle/ReactionStates.h"

#include "battle/BattleFx.h"
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/Closeup.h"
#include "battle/Live.h"
#include "battle/Runners.h"
#include "battle/ScenceInit.h"
#include "battle_view/HpBarState.h"
#include "engine/Clock.h"
#include "engine/draw3d/Animator.h"
#include "engine/Tween.h"
#include "entities/AttackConst.h"
#include "entities/AttackerSnap.h"

// --- Being struck

void CharactorState_Protect::Start() {
  // Nothing to play still goes through Finish, since a runner may be waiting for the end of this
  // very state.
  if (protectState == AnimState::none) return Finish();
  if (protectState == AnimState::miss) return Dodge();
  if (isShakeCamera && runner) runner->ShakeCamera();
  BattleHud::ins().ShakeHead(*chara);
  const bool dies = aks && !aks->isAlive;
  if (!dies || !chara->IsBoss()) chara->Flash();  // in slow motion it would hide the boss
  if (dies) {
    chara->Object().Add<CharactorState_Die>()->runner = runner;
    return;
  }
  CrossState(protectState);
  Events().onOver.Add(On(this, &CharactorState_Protect::OnOver));
}

// The model jumps back and springs to its place again.
void CharactorState_Protect::Dodge() {
  constexpr float kBack = -0.365f, kTime = 0.5f;
  SceneObject& model = chara->eventListener->Object();
  // A jump still under way is stopped and the model put on its origin first; otherwise a second
  // dodge would start from a displaced spot and spring back to that one.
  Tween::KillOf(&model);
  model.SetLocalPosition({});
  Tween::Punch(&model, {0, 0, kBack}, kTime, 1)->OnDone(On(this, &CharactorState_Protect::Finish));
}

void CharactorState_Protect::OnOver() {
  // Runs twice for a fall: the first pass starts the stand-up clip and sets none, so at the next
  // onOver fell is false and Finish is reached.
  const bool fell = protectState == AnimState::f_HurtOutFall || protectState == AnimState::f_HurtAir;
  if (fell && aks && !chara->IsBoss()) {  // stands up again, and that ends it
    protectState = AnimState::none;
    CrossState(AnimState::f_StandUp);
    return;
  }
  if (chara->IsBoss()) CrossState(AnimState::f_Idle);
  Finish();
}

// --- Dying

void CharactorState_Die::Start() {
  constexpr float kFade = 0.2f;
  chara->ChangeModel(false);  // in its own form
  BattleHud::ins().ShakeHead(*chara);
  chara->SetHp(0, 0);  // the line's snapshots may come later, and the top bar turns to whoever stands
  // With no animator, a death clip already playing or a hidden unit, there is no clip end to wait
  // for. closeup_ is still empty here, so Over leaves camera and speed alone.
  if (!chara->animator || chara->animator->Is(NameOf(AnimState::f_Die)) || !chara->Object().Active()) return Over();
  chara->animator->CrossFade(NameOf(AnimState::f_Die), kFade);
  Events().onDie.Add(On(this, &CharactorState_Die::ShowDieFx));
  Events().onOver.Add(On(this, &CharactorState_Die::Over));
  if (!chara->IsBoss()) return;
  // A boss also gets slow motion and a close-up; closeup_ being set is what tells Over to put
  // speed and camera back.
  Clock::SetScale(0.1f);
  closeup_ = Closeups::Death(*chara);
  closeup_->Closeup1();
  ScenceInit::instance()->SetSpeedLine(true);
}

void CharactorState_Die::ShowDieFx() {
  if (!showDieFx) return;
  BattleFx::Voice(chara->ModelId(), 2, 2);
  BattleFx::At(chara->Object().Position(), BattleFx::Find("fb_battle_monster_broken"));
}

void CharactorState_Die::Over() {
  if (closeup_) {
    GetLive().ShowOthers(chara, true);
    ScenceInit::instance()->closeCamera->UnPlay();
    BattleHud::ins().ReSetSpeed(BattleHud::ins().CurrSpeed());
  }
  chara->ReMoveAllBuffGo();
  ShowNextHead();
  // Held before Finish, because the unit is still needed below when this state has ended.
  const Rec<Charactor> dead(chara.get());
  Finish();
  if (dead->isLeft || !BattleInstance::IsPVE()) return;  // lies there
  BattleFx::Sound("battleCommon/Death");
  if (dead->hpBarState) dead->hpBarState->Object().Destroy();
  if (dead->readyAttackGo) dead->readyAttackGo->Destroy();
  dead->Object().Destroy();
}

// The top bar of its side turns to somebody who still stands.
void CharactorState_Die::ShowNextHead() {
  // The first living one in team order is taken; with nobody left the bar gets nullptr.
  for (const Ref<Charactor>& unit : chara->team->charactors)
    if (unit && unit != chara && !unit->IsDead()) return BattleHud::ins().ChangeHead(chara->isLeft, unit.get());
  BattleHud::ins().ChangeHead(chara->isLeft, nullptr);
}

// --- Healing with the ordinary attack

void CharactorState_OrdinaryTreat::Start() {
  constexpr float kTurn = 0.2f;
  CrossState(AnimState::f_Hit);
  if (target && target != chara) Tween::LookAt(&chara->Object(), target->Object().Position(), kTurn)->EndWith(this);
  if (ac) BattleFx::At(chara->Object().Position(), BattleFx::Find(ac->artEffectA));
  BattleFx::Voice(chara->ModelId(), 2, 1);
  Events().onHit.Add(On(this, &CharactorState_OrdinaryTreat::Hit));
}
void CharactorState_OrdinaryTreat::Hit() {
  // Cleared first, so a clip with several hit events heals once. The end of the clip is listened
  // for from here on.
  Events().onHit.Clear();
  Events().onOver.Add(On(this, &CharactorState_OrdinaryTreat::Over));
  if (Runner_OrdinaryTreat* heal = dynamic_cast<Runner_OrdinaryTreat*>(runner.get())) heal->PlayHit();
  BattleFx::Sound("battleCommon/Treat");
}
void CharactorState_OrdinaryTreat::Over() { TurnBackAndFinish(); }
