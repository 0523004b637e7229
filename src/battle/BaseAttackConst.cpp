/*
 * Looks up the effects that an attack's table row names, plays those of the wind-up and tells
 * where the hit shows; Init must come first.
 */
#include "battle/BaseAttackConst.h"

#include "entities/AttackConst.h"

void BaseAttackConst::Init(Ref<Charactor> attacker, Rec<AttackConst> ac) {
  attacker_ = std::move(attacker);
  ac_ = std::move(ac);
  // Without a row the effects stay empty, and only the voice is left.
  if (!ac_) return;
  beforeGo = BattleFx::Find(ac_->artEffectA);
  // Of "a,b" only "a" flies; without a comma the whole text is the name.
  billisticGo = BattleFx::Find(ac_->artEffectB.substr(0, ac_->artEffectB.find(',')));
  hitGo = BattleFx::Find(ac_->artEffectC);
  sbListGo = BattleFx::OnBones(ac_->artEffectABone, ac_->artEffectA + "_");
}

void BaseAttackConst::Before() {
  BattleFx::Voice(attacker_->ModelId(), 2, 1);
  BattleFx::On(attacker_->Object(), beforeGo);
  for (const BattleFx::OnBone& each : sbListGo)
    if (const Ref<SceneObject> bone = attacker_->FindBone(each.bone)) BattleFx::On(*bone, each.effect);
}

glm::vec3 BaseAttackConst::GetHrutPos(const Charactor& target) const {
  return target.SkillPos(ac_ ? ac_->artEffectCPos : -1).Position();
}
