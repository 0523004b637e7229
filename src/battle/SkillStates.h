#pragma once
#include "battle/CharactorState.h"

class BaseSkillCost;
class Runner_Skill;

// A skill, cast from where the unit stands. Its end ends the line; the hits are told to Runner_Skill on the way.
class CharactorState_Skill : public CharactorState {
 public:
  Ref<BaseSkillCost> baseSkillCost;  // what one sees and hears of the skill; may be none

  void Start() override;
  void OnDestroy() override;

 protected:
  virtual void RunAnim();  // once the guide lets it
  virtual void Hit();      // each impact of the clip
  virtual void OnSkill();  // each release
  virtual void OnOver();
  void Cast(AnimState state);  // plays it and listens
  void ShowSkillTips();
  Runner_Skill& Line() const;
  bool Is(int trait) const;  // SkillPlay::Trait
  int HitCount() const;
  int hitNum_ = 0;

 private:
  void OnSkillBefore();
  void Buff();
};

// Runs to the first defender and casts there.
class CharactorState_Skill_CloseCombat : public CharactorState_Skill {
 public:
  void Start() override;

 protected:
  virtual glm::vec3 CastPlace();
  void Hit() override;
  void OnSkill() override;
  void OnOver() override;
  std::vector<Ref<Charactor>> defents_;  // react to every hit but the last
  bool shakesAtEach_ = false;            // the camera; else at the last hit

 private:
  void OnMoveOver();
};

// Runs to the middle of the other side and casts there.
class CharactorState_Skill_CloseCombatMore : public CharactorState_Skill_CloseCombat {
 public:
  CharactorState_Skill_CloseCombatMore() { shakesAtEach_ = true; }

 protected:
  glm::vec3 CastPlace() override;
  void OnSkill() override;
};
