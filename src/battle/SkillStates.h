#pragma once
#include "battle/CharactorState.h"

class BaseSkillCost;

// A skill, cast from where the unit stands. Its end ends the line; the hits are told to Runner_Skill on the way.
class CharactorState_Skill : public CharactorState {
 public:
  Ref<BaseSkillCost> baseSkillCost;  // what one sees and hears of the skill; may be none

  void Start() override;
};

// Runs to the first defender and casts there.
class CharactorState_Skill_CloseCombat : public CharactorState_Skill {
 public:
};

// Runs to the middle of the other side and casts there.
class CharactorState_Skill_CloseCombatMore : public CharactorState_Skill {
 public:
};
