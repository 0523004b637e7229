/*
 * Plays the four kinds of lines: attack, skill, healing by ordinary attack, and change of form.
 * Each runner looks up its units through live, adds a state to the acting one with itself as
 * runner, and then waits to be called back: at the impact to show texts and reactions, and in
 * Switch when a state has ended. If the acting unit cannot be found, CallRunOver is called at once
 * so that the record goes on. An attack waits for attacker, defender and protector; a skill ends
 * with its cast.
 */
#include "battle/Runners.h"

#include "battle/BaseSkillCost.h"
#include "battle/BattleFx.h"
#include "battle/CharactorState_Shift.h"
#include "battle/ConfigClass.h"
#include "battle/Live.h"
#include "battle/MoveStates.h"
#include "battle/ReactionStates.h"
#include "battle/SkillStates.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Animator.h"
#include "entities/AttackConst.h"
#include "entities/AttackEffect.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "entities/SkillConst.h"
#include "entities/TinyRole.h"

namespace {
Rec<AttackConst> AttackOf(const Charactor& unit) {
  // Takes the row for the form the unit has at this moment.
  return XmlSysConfig::FindAttackConstById(unit.ModelId(), unit.IsShift());
}
}  // namespace

// --- Runner_Attack

void Runner_Attack::Start() {
  // With a protector the attack begins when it has taken its place, otherwise right away.
  if (!InitIntervene(On(this, &Runner_Attack::PlayAttacker))) PlayAttacker();
}

void Runner_Attack::PlayAttacker() {
  constexpr int kShown[] = {AttackEffect::TYPE_HIT,    AttackEffect::TYPE_DODGE, AttackEffect::TYPE_CRIT,
                            AttackEffect::TYPE_CRIT_3, AttackEffect::TYPE_PARRY, AttackEffect::TYPE_BE_PROTECT,
                            AttackEffect::TYPE_PROTECT};
  attacker_ = live->GetChara(battleLine->attacker);
  defender_ = live->GetChara(battleLine->defencers[0]);
  const Rec<AttackEffect> first = battleLine->list.empty() ? nullptr : battleLine->list[0];
  // The first effect decides whether there is an attack to show: if its type is not listed, the
  // line ends without one.
  if (!attacker_ || !defender_ || !first || !std::ranges::count(kShown, first->attackType)) return CallRunOver();

  const Rec<AttackConst> ac = AttackOf(*attacker_);
  if (ac) reaction_ = ConfigClass::GetHurtAnim(ac->element);
  // Who strikes herself needs no attack state; the impact comes at once, and Switch has a branch
  // of its own for the end.
  if (attacker_ == defender_) {
    OnAttckerHit(*attacker_, first);
    return;
  }
  const AttackPlay& play = AttackPlay::Of(ac ? ac->artPlayType : "");
  const Ref<CharactorState_Attack> attack = play.addState(attacker_->Object());
  attack->moveTime = play.moveTime;
  // The protector takes the blow, so the attack is aimed at it.
  attack->target = isIntervene ? srIntervene.intervene : defender_;
  attack->ae = first;
  attack->ac = ac;
  attack->runner = this;
  // The cast holds because the rows with hitsAll, "6" and "9", both add a
  // CharactorState_AttackBillistic. A new row with hitsAll must do so too.
  if (play.hitsAll)
    static_cast<CharactorState_AttackBillistic&>(*attack).UseCustomHit(battleLine,
                                                                       live->GetChara(battleLine->defencers));
  attack_ = attack;
}

void Runner_Attack::OnAttckerHit(Charactor&, const Rec<AttackEffect>& effect) {
  if (std::exchange(hit_, true)) return;  // several things may arrive together
  // A parry is played like a dodge: miss makes CharactorState_Protect jump back instead of playing
  // a hurt clip.
  if (effect->attackType == AttackEffect::TYPE_PARRY || effect->attackType == AttackEffect::TYPE_DODGE)
    reaction_ = AnimState::miss;
  ShowText(1);
  InterveneProtect();
  if (!defender_) return;
  // The protector is itself the first defender: the reaction it has just got serves for both, and
  // a second one is not added.
  if (isIntervene && srIntervene.intervene == defender_) {
    protect_ = srIntervene.protect;
    return;
  }
  const Ref<CharactorState_Protect> reaction = defender_->Object().Add<CharactorState_Protect>();
  reaction->aks = battleLine->defencers[0];
  reaction->runner = this;
  // A defender who was shielded and not hurt gets none: the state ends at once, but its end still
  // reaches Switch and sets isDefncerBack_.
  reaction->protectState = isIntervene && !reaction->aks->isHurt ? AnimState::none : reaction_;
  protect_ = reaction;
}

void Runner_Attack::Switch(Charactor& ch, CharactorState& state) {
  // Comes first, since it may set interveneOver, which the last line of this method reads through
  // ProtectorIsBack.
  Runner::Switch(ch, state);
  const bool died = dynamic_cast<CharactorState_Die*>(&state);
  if (attacker_ == defender_ && (protect_ == &state || died)) return CallRunOver();  // who hits herself
  // typeid asks for the exact class: the plain attack runs to its target and has to come back,
  // while the derived ones are not sent back. A dynamic_cast would match them all.
  if (attack_ == &state) UpdateCharaState(typeid(state) == typeid(CharactorState_Attack));
  else if (attacker_ == &ch && (moveBack_ == &state || died)) isAttackerBack_ = true;
  else if (defender_ == &ch && (protect_ == &state || died)) isDefncerBack_ = true;
  if (isAttackerBack_ && isDefncerBack_ && ProtectorIsBack()) CallRunOver();
}

// The attack has ended: all take what the line brought, and a runner goes back.
void Runner_Attack::UpdateCharaState(bool ranThere) {
  if (!hit_) {  // it never came to an impact: nobody reacts
    isDefncerBack_ = true;
    InterveneProtect();
  }
  live->UpdateChara(*battleLine, this, false);
  // Looked up after UpdateChara, which may have changed what the unit is doing. If it has no
  // state, or one of another runner, no end would ever be reported here, so it counts as back.
  const Ref<CharactorState> reaction = defender_ ? defender_->Get<CharactorState>() : nullptr;
  if (!reaction || reaction->runner != this) isDefncerBack_ = true;  // also who was dead and gets up
  if (attacker_->IsDead()) isAttackerBack_ = true;                   // its death is its own, and nobody waits for it
  else if (ranThere) {
    // isAttackerBack_ stays false until the end of this state arrives in Switch.
    const Ref<CharactorState_MoveBack> back = attacker_->Object().Add<CharactorState_MoveBack>();
    back->runner = this;
    moveBack_ = back;
  } else isAttackerBack_ = true;
}

// --- Runner_Skill

void Runner_Skill::Start() {
  if (!InitIntervene(On(this, &Runner_Skill::PlayAttacker))) PlayAttacker();
}

void Runner_Skill::PlayAttacker() {
  const AttackerSnap& attacker = *battleLine->attacker;
  const bool summon = attacker.roleId == kSummonRoleId && battleLine->round == 0;
  // A summoning line names no ordinary unit as attacker, so the summoned creature acts; if there
  // is none, the usual lookup is tried.
  caster = summon && live->summonChara ? live->summonChara : live->GetChara(battleLine->attacker);
  if (!caster) return CallRunOver();
  sc = XmlSysConfig::SkillList().Find([&](const auto& row) { return row->id == attacker.skillId; });
  // Without a table row the first entry of kSkills is used: the caster plays its state, and
  // skillCost stays empty.
  const SkillPlay& play = SkillPlay::Of(sc ? sc->artPlayType : "");
  // Needs caster and sc, which must be set before: the caster is left out, and the element picks
  // the hurt clip.
  FindStruck();
  if (sc) {
    caster->PrepareSkill(*sc);
    skillCost = play.addPresentation(Object());
    skillCost->Init(sc, *this);
  }
  const Ref<CharactorState_Skill> cast = play.addState(caster->Object());
  cast->baseSkillCost = skillCost;
  cast->runner = this;
  cast_ = cast;
}

// Who reacts: who was hit, and who is named without any effect.
void Runner_Skill::FindStruck() {
  constexpr int kHits[] = {AttackEffect::TYPE_HIT, AttackEffect::TYPE_CRIT, AttackEffect::TYPE_CRIT_3,
                           AttackEffect::TYPE_CRAZY};
  const AnimState hurt = ConfigClass::GetHurtAnim(sc ? sc->element : 1);
  for (const auto& snap : battleLine->defencers) {
    const Ref<Charactor> unit = live->GetChara(snap);
    if (!unit || unit == caster) continue;
    bool named = false, hit = false;
    for (const auto& effect : battleLine->list)
      if (effect->defenceRoleId == snap->roleId && effect->defencerLeft == snap->isLeft) {
        named = true;
        hit = hit || std::ranges::count(kHits, effect->attackType);
      }
    // Three cases: with a hit among its effects a unit reacts; with other effects alone, say a
    // buff, it does not; with no effect at all it does. isHurt then chooses between the hurt clip
    // and a dodge.
    if (hit || !named) struck_.push_back({unit, snap->isHurt ? hurt : AnimState::miss, snap});
  }
}

void Runner_Skill::OnHit() {
  if (sc && sc->target == SkillConst::TARGET_ENEMY) ShakeCamera();
  // With attackNumber 3 the counter goes 1, 2, 3, and the third impact brings HitOver; a fourth
  // would not, as the test is for equality. With one impact or no row each call goes through.
  if (!sc || sc->attackNumber <= 1 || ++hitNum_ == sc->attackNumber) HitOver();
}

void Runner_Skill::HitOver() {
  const SkillPlay& play = SkillPlay::Of(sc ? sc->artPlayType : "");
  // Leaves out the protector and UpdateChara as well; a protector not yet hit is then dealt with
  // in CallRunOver.
  if (play.Is(SkillPlay::OwnReactions)) return;
  for (const Struck& struck : struck_) {
    if (!struck.chara) continue;
    // A skill for the own side just plays a clip; no state is added that could end later.
    if (sc && sc->target == SkillConst::TARGET_OWN) {
      if (struck.chara->animator) struck.chara->animator->Play("f_Buff", 0);
      continue;
    }
    const Ref<CharactorState_Protect> reaction = struck.chara->Object().Add<CharactorState_Protect>();
    reaction->protectState = struck.state;
    reaction->aks = struck.aks;
    reaction->isShakeCamera = true;
  }
  InterveneProtect();
  live->UpdateChara(*battleLine, this, true);
}

void Runner_Skill::Switch(Charactor& ch, CharactorState& state) {
  Runner::Switch(ch, state);
  // The end of the cast alone ends the line; reactions of struck units are not waited for.
  if (caster == &ch && cast_ == &state) CallRunOver();
}

// --- Runner_OrdinaryTreat

void Runner_OrdinaryTreat::Start() {
  attacker_ = live->GetChara(battleLine->attacker);
  healed_ = live->GetChara(battleLine->defencers[0]);
  if (!attacker_ || !healed_) return CallRunOver();
  // Kept for PlayHit, which takes the effect on the healed unit from it.
  ac_ = AttackOf(*attacker_);
  const Ref<CharactorState_OrdinaryTreat> heals = attacker_->Object().Add<CharactorState_OrdinaryTreat>();
  heals->target = healed_;
  heals->ac = ac_;
  heals->runner = this;
}
void Runner_OrdinaryTreat::PlayHit() {
  ShowText(1);
  if (!healed_) return;
  // Someone dead gets the effect below but not the clip, which would replace the lying pose.
  if (!healed_->IsDead() && healed_->animator) healed_->animator->CrossFade("f_Buff", 0.1f);
  BattleFx::On(healed_->Object(), BattleFx::Find(ac_ ? ac_->artEffectC : "skill_c_2"));
}
void Runner_OrdinaryTreat::Switch(Charactor& ch, CharactorState&) {
  // The healed unit gets no state, so the end of any state of the healer closes the line.
  if (attacker_ == &ch) CallRunOver();
}

// --- Runner_Shift

void Runner_Shift::Start() {
  shiftChara_ = live->GetChara(battleLine->attacker);
  if (!shiftChara_) return CallRunOver();
  const Ref<CharactorState_Shift> shift = shiftChara_->Object().Add<CharactorState_Shift>();
  shift->isShift = battleLine->attacker->skillId == 900;
  shift->runner = this;
}
void Runner_Shift::OnHitEnemy() {
  // The first effect with this id starts the strike and the loop is left: StrikeEnemies goes
  // through all of them itself, and a second start would strike each unit twice.
  constexpr int kMagic = 1;
  // The line may have ended by then: the strike belongs to the wave, not to this runner. Who skips the wave ends it.
  for (const auto& effect : battleLine->list)
    if (effect->magicId == kMagic) return void(live->StartRoutine(StrikeLater()));
}
Routine Runner_Shift::StrikeLater() {
  constexpr float kUntilHit = 1.5f;
  co_await Seconds(kUntilHit);
  StrikeEnemies();
}
void Runner_Shift::StrikeEnemies() {
  // Time has passed since the wave began, so live and the unit are tested again.
  if (!live || !shiftChara_) return;
  // Asks for the row with false, whatever form the unit has now, unlike AttackOf.
  const Rec<AttackConst> row = XmlSysConfig::FindAttackConstById(shiftChara_->ModelId(), false);
  if (row) BattleFx::Sound("battleCommon/" + row->soundEffect);
  for (const auto& effect : battleLine->list) {
    const Ref<Charactor> unit = effect->magicId == 1 ? live->GetChara(effect) : nullptr;
    if (!unit) continue;
    const Ref<CharactorState_Protect> reaction = unit->Object().Add<CharactorState_Protect>();
    // May find nothing: the unit then plays the default hurt clip, without texts.
    reaction->aks = battleLine->defencers.Find([&](const auto& s) { return s->roleId == unit->roleId; });
    reaction->isShakeCamera = true;
    if (reaction->aks) ShowText(reaction->aks);
    if (row)
      BattleFx::At(unit->SkillPos(row->artEffectCPos).Position(), BattleFx::Find(row->artEffectC), 5, &unit->Object());
  }
}
// Does not ask which state ended: the first report closes the line. The reactions in StrikeEnemies
// are given no runner and so do not report here.
void Runner_Shift::Switch(Charactor&, CharactorState&) { CallRunOver(); }
