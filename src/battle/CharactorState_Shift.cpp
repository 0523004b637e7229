/*
 * Changes a unit's form in two clips, with the swap of models between them. Start may first wait
 * for a guide step; RunAnim then plays f_Shift01, whose begin event leads to Begin and whose end
 * leads to Shifting. That swaps the models and plays f_Shift02, and its end leads to Finish.
 * OnDestroy restores the mask, the team and the camera, also when the state is cut short.
 */
#include "battle/CharactorState_Shift.h"

#include "battle/BaseSkillCost.h"
#include "battle/BattleFx.h"
#include "battle/BattleHooks.h"
#include "battle/BattleHud.h"
#include "battle/BattleScreens.h"
#include "battle/Closeup.h"
#include "battle/FlyNumber.h"
#include "battle/Live.h"
#include "battle/Runners.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "engine/Random.h"
#include "state/Global.h"
#include "state/UserInstance.h"

void CharactorState_Shift::Start() {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  if (guide.IsStep(0, 6) && BattleHooks::OpenGuide()) {
    // Makes RunAnim leave out the close-up and the scene mask.
    isNewbie_ = true;
    BattleHud::ins().GuiderShift();
    BattleHooks::SetGuideTap(On(this, [this] {
      BattleHud::ins().ClearGuidreGOs();
      BattleHooks::NextGuideStep();
      RunAnim();
    }));
  } else if (guide.IsStep(0, 7)) {
    BattleScreens::Talk(1, false, On(this, [this] {
                          GetLive().isOver = true;
                          RunAnim();
                        }));
  } else RunAnim();
}

void CharactorState_Shift::RunAnim() {
  CrossState(AnimState::f_Shift01);
  Events().onBegin.Add(On(this, &CharactorState_Shift::Begin));
  Events().onOver.Add(On(this, &CharactorState_Shift::Shifting));
  // A unit that is still in its normal form gets the tips, and only one on the left outside the
  // guide goes on to the close-up and the mask. One that is turning back gets the mask alone.
  if (!chara->IsShift()) {
    FlyNumber::ShiftTips(chara->ModelId(), true);
    if (!chara->isLeft || isNewbie_) return;
    if (Global->ShowSkillCloseup()) ShowCloseup();
  }
  ScenePosField::Ins()->SetSceneMask(true);
}

void CharactorState_Shift::ShowCloseup() {
  // If this says no, closeup_ stays empty, and OnDestroy leaves the camera and the team alone.
  if (!BaseSkillCost::CloseupDraw().DrawShift()) return;
  // Kind 3 looks past the caster in its first shot, so it needs neither a defender nor a skill.
  closeup_ = Closeups::OfSkill(3, *chara, nullptr, nullptr);
  closeup_->Closeup1();
  SetShowHideRole(false);
}

void CharactorState_Shift::SetShowHideRole(bool show) {
  if (!chara) return;  // it goes with its unit
  for (const Ref<Charactor>& unit : chara->team->charactors)
    if (unit && unit != chara) BaseSkillCost::SetLayer(unit->Object(), show);
}

void CharactorState_Shift::Begin() {
  Events().onBegin.Clear();
  // The models are swapped only in Shifting, so this still tells the form that the unit is
  // leaving.
  const bool back = chara->IsShift();
  if (!back) BattleFx::Voice(chara->ModelId(), 1, 3);
  BattleFx::On(chara->Object(), BattleFx::Find(back ? "skill_c_2" : "shift_" + std::to_string(chara->ModelId())));
  // With no runner, or one of another kind, the cast gives null and nobody is told.
  if (Runner_Shift* line = dynamic_cast<Runner_Shift*>(runner.get())) line->OnHitEnemy();
  if (chara->readyShiftGo) chara->readyShiftGo->Destroy();
}

void CharactorState_Shift::Shifting() {
  Events().onOver.Clear();
  // From here on animator and Events() belong to the other model, so the clip and the handler for
  // its end must come after this line.
  chara->ChangeModel(isShift);
  BattleFx::Sound(isShift ? "battleCommon/Shift" : "battleCommon/ShiftBack");
  CrossState(AnimState::f_Shift02);
  Events().onOver.Add(On(this, &CharactorState_Shift::Finish));
}

// However it ends, the stage is as before, if it has not gone with it.
void CharactorState_Shift::OnDestroy() {
  const Ref<ScenePosField> stage = ScenePosField::Ins();
  if (!stage) return;
  stage->ResetSceneMask();
  if (!closeup_) return;
  SetShowHideRole(true);
  ScenceInit::instance()->closeCamera->UnPlay();
}
