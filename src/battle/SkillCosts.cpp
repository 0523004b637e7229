/*
 * Turns the releases of a cast into projectiles and hits, with one class for each way of flying.
 * SkillBallistic runs the base version first, then launches something or sets a timer that
 * normally ends in SkillHit. Where projectiles are counted, the targets react as they land and
 * SkillHit waits for the last one. The caster's state calls SkillBallistic at each release on the
 * same object, so the counters carry over between releases.
 */
#include "battle/SkillCosts.h"

#include "battle/Live.h"
#include "battle/Projectile.h"
#include "battle/Runners.h"
#include "entities/AttackEffect.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "entities/SkillConst.h"
#include "figures/EffectBehaviours.h"
#include "state/UserInstance.h"

void NotBallisticSkillCost::SkillBallistic() {
  BaseSkillCost::SkillBallistic();
  SkillHit();
}

// --- One volley

void BallisticSkillCost::SkillBallistic() {
  BaseSkillCost::SkillBallistic();
  const Ease ease = sc->artPlayType == "10" ? Ease::InSine : Ease::InQuart;
  for (const Ref<Charactor>& unit : defens)
    if (const Rec<SceneObject> shot = unit ? ShotAt(*unit) : nullptr)
      LaunchProjectile(shot, chara->skillPos2->Position(), *unit->skillPos2, flyTime, ease, {});
  // One timer stands for all arrivals, since each shot flies for flyTime whatever the distance and
  // has no callback of its own. It also runs when nothing was launched, so the hit still comes.
  Invoke(&BallisticSkillCost::Arrived, flyTime);
}

// What flies may depend on the magic that does the damage: then its name holds the magic's number.
Rec<SceneObject> BallisticSkillCost::ShotAt(const Charactor& unit) const {
  // An empty result means that nothing flies to this unit. For ByMagic the first name that
  // contains the number wins: magicId 31 takes the first one with "31" in it, and without a match
  // the first projectile is used.
  if (ballisticGos.empty()) return {};
  if (Play().hitEffect != SkillPlay::ByMagic) return ballisticGos[0];
  const Rec<AttackEffect> wound = WoundOf(unit);
  if (!wound) return {};
  for (const auto& shot : ballisticGos)
    if (shot->name.find(std::to_string(wound->magicId)) != std::string::npos) return shot;
  return ballisticGos[0];
}

void BallisticSkillCost::Arrived() {
  SkillHit();
  // For OwnHits CharactorState_Skill::Hit ignores the clip's impacts, so sound, text and HitOver
  // have to come from here.
  if (!Play().Is(SkillPlay::OwnHits)) return;  // her clip tells the hits
  PlayHitSound();
  r->ShowText(1);
  if (sc->target != SkillConst::TARGET_ENEMY) return;
  r->ShakeCamera();
  r->HitOver();  // there is no other hit, whatever the row says
}

void LineBaillsticSkillCost::SkillBallistic() {
  BaseSkillCost::SkillBallistic();
  constexpr float kShown = 0.3f;
  if (!ballisticGos.empty() && !defens.empty() && defens[0]) {
    // Outlasts flyTime by 0.3 seconds, so the line can still be seen when SkillHit comes.
    const Ref<SceneObject> line = BattleFx::At({}, ballisticGos[0], flyTime + kShown);
    StretchLines(*line, chara->intervenePos->Position(), defens[0]->skillPos2->Position());
  }
  Invoke(&LineBaillsticSkillCost::SkillHit, flyTime);
}

// --- One after the other

void PluralBallisticSkillCost::SkillBallistic() {
  BaseSkillCost::SkillBallistic();
  // Releases beyond the number of projectiles do nothing more than the base version.
  if (num_ >= pluralBallistGos.size() || ballisticAttackSequence.empty()) return;
  const BattleFx::OnBone& shot = pluralBallistGos[num_];
  // With three projectiles and two targets the shots go to targets 0, 1 and 0.
  const Ref<Charactor> target = ballisticAttackSequence[num_ < ballisticAttackSequence.size() ? num_ : 0];
  ++num_;
  // A missing target must count as a return too, or backNum_ would not reach the number of
  // projectiles and SkillHit would not come.
  if (!target) return BallisticBack();
  const Ref<SceneObject> bone = chara->FindBone(shot.bone);
  LaunchProjectile(shot.effect, bone ? bone->Position() : chara->skillPos2->Position(), *target->skillPos2, flyTime,
                   Ease::Linear, On(this, &PluralBallisticSkillCost::BallisticBack));
}

void PluralBallisticSkillCost::BallisticBack() {
  const auto& sequence = ballisticAttackSequence;
  // The same index rule as at the launch, applied to the returns in the order in which they come.
  const Ref<Charactor> unit = sequence[backNum_ < sequence.size() ? backNum_ : 0];
  const bool last = backNum_ + 1 == pluralBallistGos.size();
  // If all shots strike one unit, only the last return passes true to React. With different
  // targets each return does.
  const bool same = std::ranges::all_of(sequence, [&](const Ref<Charactor>& u) { return u == sequence[0]; });
  PlayHitSound();
  if (unit) {
    React(*unit, last || !same, true);
    ShowHit(*unit);
  }
  if (backNum_++ == 0) r->ShowText(Line().attacker);
  if (last) SkillHit();
}

// --- A salvo

void MultiPluralBallisticSkillCost::LoadTargets() {
  // Both lists grow together: effectList_[i] belongs to ballisticAttackSequence[i], and Launch
  // relies on that for the magicId. A unit with two matching effects is entered twice and gets two
  // shots if the salvo is large enough.
  constexpr int kMagics[] = {9011, 9012};
  for (const auto& effect : Line().list)
    if (std::ranges::count(kMagics, effect->magicId))
      if (const Ref<Charactor> unit = r->live->GetChara(effect)) {
        ballisticAttackSequence.push_back(unit);
        effectList_.push_back(effect);
      }
}

void MultiPluralBallisticSkillCost::SkillBallistic() {
  BaseSkillCost::SkillBallistic();
  if (releases_ > 1) return;
  // One character shoots in time with her own movements.
  constexpr int kInTime = 46;
  constexpr float kDelays[][4] = {{0, 0, 0, 0}, {0, 0.2f, 2, 2}, {0, 0.1f, 0.5f, 0.5f}};
  // Model 46 shoots after 0, 0.2, 2 and 2 seconds at speed 1, and after 0, 0.1, 0.5 and 0.5 at a
  // higher one. Others shoot all at once.
  const float(&delays)[4] = kDelays[chara->ModelId() != kInTime ? 0 : UserInstance::instance->battleSpeed <= 1 ? 1 : 2];
  // The delays cap the salvo at four: six projectiles and five targets make four launches.
  total_ = std::min({pluralBallistGos.size(), ballisticAttackSequence.size(), std::size(delays)});
  for (size_t i = 0; i < total_; ++i) StartRoutine(Launch(i, delays[i]));
}

Routine MultiPluralBallisticSkillCost::Launch(size_t number, float delay) {
  constexpr float kUntilShot = 0.3f, kFlight = 0.4f, kMark = 4;
  co_await Seconds(delay);
  const Ref<Charactor> target = ballisticAttackSequence[number];
  if (target) {
    const Ref<SceneObject> mark = BattleFx::At(HangFx(*target), hitGo, kMark, &target->Object());
    if (auto variant = mark ? mark->Get<Effect1030CEx>() : nullptr)
      variant->ResetByMagicId(effectList_[static_cast<int>(number)]->magicId);
  }
  co_await Seconds(kUntilShot);
  // Still counts as a return, because SkillHit waits until backNum_ equals total_.
  if (!target) co_return BallisticBack();
  const BattleFx::OnBone& shot = pluralBallistGos[number];
  const Ref<SceneObject> bone = chara->FindBone(shot.bone);
  LaunchProjectile(shot.effect, bone ? bone->Position() : chara->Object().Position(), *target->skillPos2, kFlight,
                   Ease::Linear, On(this, &MultiPluralBallisticSkillCost::BallisticBack));
}

void MultiPluralBallisticSkillCost::BallisticBack() {
  // backNum_ is raised here already, so in a salvo of four the last return reads index 3 and then
  // compares 4 with total_.
  const Ref<Charactor> unit = ballisticAttackSequence[backNum_++];
  const bool same = std::ranges::all_of(ballisticAttackSequence, [&](const auto& u) { return u == unit; });
  PlayHitSound();
  if (unit) React(*unit, backNum_ == total_ || !same, true);
  if (backNum_ == total_) SkillHit();
}

// --- Volley after volley

void RepeateSkillCost::SkillBallistic() {
  BaseSkillCost::SkillBallistic();
  Rec<SceneObject> shot;
  glm::vec3 from = chara->skillPos2->Position();
  // While releases_ is at most attackNumber the first projectile flies from skillPos2. After that,
  // or if there is none, the one with a bone takes over.
  if (releases_ <= sc->attackNumber && !ballisticGos.empty()) shot = ballisticGos[0];
  else if (!pluralBallistGos.empty()) {
    shot = pluralBallistGos[0].effect;
    if (const Ref<SceneObject> bone = chara->FindBone(pluralBallistGos[0].bone)) from = bone->Position();
  }
  // With nothing to launch, a timer stands in for the landing, so the hit is still counted.
  if (!shot || defens.empty()) return Invoke(&RepeateSkillCost::HitCallBack, flyTime);
  for (const Ref<Charactor>& unit : defens)
    if (unit)
      LaunchProjectile(shot, from, *unit->skillPos2, flyTime, Ease::InQuart, On(this, &RepeateSkillCost::HitCallBack));
}

void RepeateSkillCost::HitCallBack() {
  const int hits = std::max<int>(sc->attackNumber, 1);
  PlayHitSound();
  // Each projectile calls back on its own. Landings after the last hit only make the sound, so
  // SkillHit runs once.
  if (hitNum_ == hits) return;
  const bool last = ++hitNum_ == hits;
  for (const Ref<Charactor>& unit : defens) {
    if (!unit) continue;
    React(*unit, last, false);
    ShowHit(*unit);
  }
  if (last) SkillHit();
}
