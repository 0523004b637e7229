/*
 * Builds the units of one side and moves them as a group. CreatChara fills charactors from the
 * line-up; GoInStage and RunOn give each living unit a moving state and wait for all of them.
 * Await sets the counter, the Over of each state calls OneArrived, and the last arrival runs the
 * stored callback. There is one counter and one callback, so a second wait must not start before
 * the first is done.
 */
#include "battle/Team.h"

#include "battle/BattleFx.h"
#include "battle/Live.h"
#include "battle/MoveStates.h"
#include "battle/ReactionStates.h"
#include "battle/ScenePosField.h"
#include "battle_view/HpBarState.h"
#include "engine/Template.h"
#include "entities/Attacker.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"

namespace {
COMPONENT(MoveToTeamCenter);
}

// --- Its units

Routine Team::CreatChara(Rec<TeamPosInfo> lineUp) {
  const FieldList<SceneObject>& places = ScenePosField::Ins()->TeamPos(isLeft);
  for (const auto& attacker : lineUp->attackers) {
    const Ref<Charactor> unit = BattleFx::Unit(attacker->roleInfo->modelId);
    unit->Object().name = std::to_string(attacker->roleId);
    unit->team = this;
    unit->roleId = attacker->roleId;
    unit->index = attacker->pos;
    unit->isLeft = attacker->isLeft;
    unit->roleInfo = attacker->roleInfo;
    // Refers to the scene's own place, not to a copy of its position, so the unit's goal moves
    // when the places do.
    unit->stagePosition = &ScenePosField::At(places, attacker->pos);
    unit->MakeHpBar(static_cast<float>(attacker->hpMax), static_cast<float>(attacker->hp), true);
    // The first model is required; the second may be missing.
    const std::vector<std::string> models = BattleFx::ModelsOf(*attacker);
    unit->SetModel(BattleFx::Model(models[0]), models.size() > 1 ? BattleFx::Model(models[1]) : nullptr);
    // Anger comes in hundredths: 45 becomes 0.45.
    unit->SetAnger(static_cast<float>(attacker->anger) / 100);
    charactors.push_back(unit);
    unit->Object().SetActive(true);
  }
  co_await NextFrame();
}

void Team::ClearBuff() {
  for (const Ref<Charactor>& unit : charactors)
    if (unit) unit->ClearAllBuff(), unit->ClearAllSpecialBuff();
}
void Team::ClearShift() {
  for (const Ref<Charactor>& unit : charactors)
    if (unit) {
      unit->ChangeModel(false);
      if (unit->readyShiftGo) unit->readyShiftGo->Destroy();
    }
}
void Team::ClearHpBars() {
  for (const Ref<HpBarState>& bar : hpBars)
    if (bar) bar->Object().Destroy();
}

// --- What it does as a whole

void Team::Await(Callback<> done) {
  done_ = std::move(done);
  awaited_ = 1;  // this call itself: the last unit may arrive before the others have set off
}
void Team::OneArrived() {
  if (--awaited_ == 0) done_();
}

void Team::GoInStage(bool runsIn, Callback<> arrived) {
  if (!runsIn) BattleFx::Sound("battleCommon/IvraShow");
  Await(std::move(arrived));
  for (const Ref<Charactor>& unit : charactors) {
    if (!unit) continue;
    // The dead are put in place at once and not counted, so nobody waits for them.
    if (unit->IsDead()) {
      unit->Object().SetPosition(unit->stagePosition->Position());
      unit->Object().Add<CharactorState_Die>();
      continue;
    }
    // Counted before the state exists, so an arrival cannot come ahead of its own count.
    ++awaited_;
    const Ref<CharactorState_GoInStage> state =
        runsIn ? unit->Object().Add<CharactorState_GoInStageOfPVP>() : unit->Object().Add<CharactorState_GoInStage>();
    state->Over = On(this, &Team::OneArrived);
  }
  // Takes back the 1 from Await. With three living units the counter has gone up to 4, and their
  // arrivals bring it to 0. If nobody is alive, the callback runs right here.
  OneArrived();
}

// To its places, which have moved on. The dead are there at once.
void Team::RunOn() {
  // Rest comes after the last arrival, so the living turn idle together and not one by one.
  Await(On(this, &Team::Rest));
  for (const Ref<Charactor>& unit : charactors) {
    if (!unit) continue;
    if (unit->IsDead()) {
      unit->Object().SetPosition(unit->stagePosition->Position());
      continue;
    }
    ++awaited_;
    unit->Object().Add<CharactorState_Run>()->Over = On(this, &Team::OneArrived);
  }
  OneArrived();
}
void Team::Rest() {
  for (const Ref<Charactor>& unit : charactors)
    if (unit && !unit->IsDead()) unit->Object().Add<CharactorState_Idle>();
}

void MoveToTeamCenter::Start() {
  const Ref<ScenePosField> scene = ScenePosField::Ins();
  if (!scene) return;
  // The unit has to be read before SetParent below replaces the parent. Without a unit the right
  // side's middle is taken.
  const Ref<Charactor> unit = Object().Parent() ? Object().Parent()->Get<Charactor>() : nullptr;
  SceneObject& middle = scene->SkillPos(unit && unit->isLeft);
  Object().SetParent(&middle);
  Object().SetLocalPosition({});
}
