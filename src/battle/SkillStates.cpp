#include "battle/SkillStates.h"

#include "battle/Runners.h"

void CharactorState_Skill::Start() {
  if (Runner_Skill* skill = dynamic_cast<Runner_Skill*>(runner.get())) skill->HitOver();
  Finish();
}
