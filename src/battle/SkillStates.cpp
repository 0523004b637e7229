/*
 * Plays a cast as a chain of animation events. Start may wait for the guide, then Cast plays the
 * clip, whose events lead to OnSkillBefore, OnSkill, Hit and OnOver. The presentation in
 * baseSkillCost may be missing, while Runner_Skill learns of the hits and Finish ends the state.
 * The states for close combat put a run before the cast and a return to the unit's place after it.
 */
#include "battle/SkillStates.h"

#include "battle/BaseSkillCost.h"
#include "battle/BattleFx.h"
#include "battle/BattleHooks.h"
#include "battle/BattleScreens.h"
#include "battle/FlyNumber.h"
#include "battle/Live.h"
#include "battle/PlayTypes.h"
#include "battle/Runners.h"
#include "battle/ScenePosField.h"
#include "engine/draw3d/Animator.h"
#include "engine/Tween.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "entities/SkillConst.h"
#include "state/UserInstance.h"

namespace {
constexpr float kRun = 0.3f;  // seconds to where close combat takes place
}  // namespace

// The type is not checked, so these states may only be used under a Runner_Skill.
Runner_Skill& CharactorState_Skill::Line() const { return static_cast<Runner_Skill&>(*runner); }
bool CharactorState_Skill::Is(int trait) const {
  return SkillPlay::Of(baseSkillCost ? baseSkillCost->sc->artPlayType : "").Is(static_cast<SkillPlay::Trait>(trait));
}
int CharactorState_Skill::HitCount() const {
  // At least 1, so that a count of hits can reach it even if attackNumber is 0.
  return baseSkillCost ? std::max<int>(baseSkillCost->sc->attackNumber, 1) : 1;
}

// --- The guide may hold it

void CharactorState_Skill::Start() {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  // Each way through the guide has to end in RunAnim, because only the cast leads to Finish. If
  // the guide does not open at step 5, 6, the cast starts at once.
  auto go = On(this, [this] { RunAnim(); });
  if (guide.IsStep(0, 8) && chara->ModelId() == 1)
    BattleScreens::Talk(1, false, On(this, [this] {
                          GetLive().isOver = true;
                          RunAnim();
                        }));
  else if (guide.IsStep(5, 6) && BattleHooks::OpenGuide()) BattleHooks::AddGuideTap(go);
  else RunAnim();
}

// --- The cast

void CharactorState_Skill::RunAnim() {
  const BattleLine& line = *runner->battleLine;
  const bool beforeBattle = line.round == 0 && line.attacker->roleId != kSummonRoleId;  // then it is a mere buff
  if (!beforeBattle) ShowSkillTips();
  Cast(beforeBattle ? AnimState::f_Buff : AnimState::f_Skill);
  if (beforeBattle) {
    Events().onBuff.Add(On(this, &CharactorState_Skill::Buff));
    // Set here because a buff may have no release, and OnSkill, which otherwise sets it, would
    // then not run.
    Events().onOver.Set(On(this, [this] { OnOver(); }));
  }
  ScenePosField::Ins()->SetSceneMask(true);
}

void CharactorState_Skill::Cast(AnimState state) {
  CrossState(state);
  // Impacts and the end are not listened for yet: OnSkillBefore adds the first, OnSkill as a rule
  // the second.
  Events().onBegin.Set(On(this, &CharactorState_Skill::OnSkillBefore));
  Events().onSkillDispatch.Set(On(this, [this] { OnSkill(); }));
}

void CharactorState_Skill::ShowSkillTips() {
  const Rec<AttackerSnap>& attacker = runner->battleLine->attacker;
  if (attacker->roleId != kSummonRoleId) FlyNumber::SkillTips(attacker->skillId, chara->ModelId(), chara->isLeft);
  BattleFx::Voice(chara->ModelId(), 1, 1);
}

void CharactorState_Skill::Buff() {
  runner->ShowText(1);
  BattleFx::At(chara->Object().Position(), BattleFx::Find("skill_c_2"));
}

void CharactorState_Skill::OnSkillBefore() {
  // Another begin event must not come here again: onHit is added to, not replaced, so each impact
  // would count twice.
  Events().onBegin.Clear();
  if (!baseSkillCost) return;
  // Such a skill may end before its release, so the end is listened for from the beginning.
  if (Is(SkillPlay::EndsEarly)) Events().onOver.Set(On(this, [this] { OnOver(); }));
  Events().onHit.Add(On(this, [this] { Hit(); }));
  baseSkillCost->SkillBefore();
}

void CharactorState_Skill::OnSkill() {
  // Set replaces the listener, so several releases still lead to one OnOver.
  Events().onOver.Set(On(this, [this] { OnOver(); }));
  if (baseSkillCost) baseSkillCost->SkillBallistic();
}

void CharactorState_Skill::Hit() {
  if (Is(SkillPlay::OwnHits)) return;
  Line().OnHit();
  runner->ShowText(HitCount());
}

void CharactorState_Skill::OnOver() { Finish(); }
void CharactorState_Skill::OnDestroy() {
  if (baseSkillCost) baseSkillCost->Destroy();
}

// --- Close combat

void CharactorState_Skill_CloseCombat::Start() {
  // The intervening unit goes in before CastPlace adds the first defender, because OnMoveOver
  // faces the last entry.
  if (runner->isIntervene) defents_.push_back(runner->srIntervene.intervene);
  ShowSkillTips();
  const glm::vec3 place = CastPlace();
  Face(place);
  CrossState(AnimState::f_Run);
  Tween::Move(&chara->Object(), place, kRun)
      ->With(Ease::Linear)
      ->OnDone(On(this, &CharactorState_Skill_CloseCombat::OnMoveOver))
      ->EndWith(this);
  ScenePosField::Ins()->SetSceneMask(true);
}

// Without anybody to strike it is cast in place.
glm::vec3 CharactorState_Skill_CloseCombat::CastPlace() {
  // Its own position makes a run without distance, which still leads to OnMoveOver and the cast.
  if (!baseSkillCost || baseSkillCost->defens.empty() || !baseSkillCost->defens[0]) return chara->Object().Position();
  const Ref<Charactor>& first = baseSkillCost->defens[0];
  defents_.push_back(first);
  return chara->StrikePlace(*first);
}
// Adds nobody to defents_, so only an intervening unit reacts to the single hits; without one the
// caster faces its rival.
glm::vec3 CharactorState_Skill_CloseCombatMore::CastPlace() {
  return ScenePosField::Ins()->SkillClosePos(!chara->isLeft).Position();
}

void CharactorState_Skill_CloseCombat::OnMoveOver() {
  if (!defents_.empty() && defents_.back()) Face(defents_.back()->Object().Position());
  else FaceRival();
  Cast(AnimState::f_Skill);
}

void CharactorState_Skill_CloseCombat::OnSkill() {
  CharactorState_Skill::OnSkill();
  if (!baseSkillCost || baseSkillCost->defens.empty() || !baseSkillCost->defens[0]) return;
  const Charactor& first = *baseSkillCost->defens[0];
  BattleFx::At(baseSkillCost->HangFx(first), baseSkillCost->hitGo, 5, &first.Object());
}
void CharactorState_Skill_CloseCombatMore::OnSkill() {
  CharactorState_Skill::OnSkill();
  if (baseSkillCost) BattleFx::At(ScenePosField::Ins()->SkillPos(!chara->isLeft).Position(), baseSkillCost->hitGo, 5);
}

// Counts in hitNum_ and does not use Runner_Skill::OnHit. With attackNumber 3, impacts 1 and 2
// play the hurt animation, the third calls HitOver, and a fourth would make nobody react.
void CharactorState_Skill_CloseCombat::Hit() {
  const bool last = ++hitNum_ == HitCount();
  if (last || shakesAtEach_) runner->ShakeCamera();
  runner->ShowText(HitCount());
  if (last) return Line().HitOver();
  for (const Ref<Charactor>& unit : defents_) {
    if (!unit || !unit->animator || hitNum_ > HitCount()) continue;
    unit->animator->Play(NameOf(AnimState::f_HurtAir), 0);
    // baseSkillCost is present here: without it HitCount is 1, so the first hit returns above and
    // later ones are skipped.
    BattleFx::At(baseSkillCost->HangFx(*unit), baseSkillCost->hitGo, 5, &unit->Object());
  }
}

void CharactorState_Skill_CloseCombat::OnOver() {
  chara->ReturnToPlace();
  Finish();
}
