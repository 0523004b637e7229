#pragma once
#include "battle/AttackStates.h"
#include "battle/PlayTypes.h"
#include "battle/Runner.h"

struct AttackConst;
class BaseSkillCost;

// An ordinary attack: the line ends when both sides are done and back.
class Runner_Attack : public Runner {
 public:
  void Start() override;
  void OnAttckerHit(Charactor& ch, const Rec<AttackEffect>& ae);  // the attack's impact; may come more than once
  void Switch(Charactor& ch, CharactorState& state) override;

 private:
  void PlayAttacker();
  void UpdateCharaState(bool ranThere);

  Ref<Charactor> attacker_, defender_;
  Ref<CharactorState> attack_, moveBack_, protect_;
  AnimState reaction_ = AnimState::f_HurtNormal;
  bool hit_ = false, isAttackerBack_ = false, isDefncerBack_ = false;
};

// A skill: the caster's presentation shows it, the hits come from there or from the caster's state, and the caster's end
// ends the line.
class Runner_Skill : public Runner {
 public:
  Ref<Charactor> caster;
  Rec<SkillConst> sc;  // none: an unknown skill is cast without a presentation
  Ref<BaseSkillCost> skillCost;

  void Start() override;
  void OnHit();    // one hit; at the last one HitOver
  void HitOver();  // the struck units react, and all take what the line brought
  void Switch(Charactor& ch, CharactorState& state) override;

 private:
  struct Struck {
    Ref<Charactor> chara;
    AnimState state;
    Rec<AttackerSnap> aks;
  };
  void PlayAttacker();
  void FindStruck();
  std::vector<Struck> struck_;
  Ref<CharactorState> cast_;
  int hitNum_ = 0;
};

// An ordinary attack of a healer.
class Runner_OrdinaryTreat : public Runner {
 public:
  void Start() override;
  void PlayHit();  // the heal takes effect
  void Switch(Charactor& ch, CharactorState& state) override;

 private:
  Ref<Charactor> attacker_, healed_;
  Rec<AttackConst> ac_;
};

// A transformation, which may strike enemies.
class Runner_Shift : public Runner {
 public:
  void Start() override;
  void OnHitEnemy();  // the transformation begins
  void Switch(Charactor& ch, CharactorState& state) override;

 private:
  Routine StrikeLater();
  void StrikeEnemies();
  Ref<Charactor> shiftChara_;
};
