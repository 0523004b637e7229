#include "battle/BaseSkillCost.h"

#include "battle/Runners.h"
#include "engine/PerRun.h"

void BaseSkillCost::Init(Rec<SkillConst> row, Runner_Skill& runner) {
  sc = std::move(row);
  r = &runner;
  chara = runner.caster;
}

BaseSkillCost::Draw& BaseSkillCost::CloseupDraw() {
  static PerRun<Draw> draw;
  return *draw;
}
