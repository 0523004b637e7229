#pragma once
#include "battle/Charactor.h"

class Runner_Skill;
struct ICloseup;

// What one sees and hears of a skill: wind-up, projectiles, hits, the close-up. The caster's state calls SkillBefore when
// the wind-up begins and SkillBallistic at each release; it takes the presentation away when the cast has ended. What the
// skill did stands in the line. Kinds of skills that act at other moments derive from it: see PlayTypes.
class BaseSkillCost : public Component {
 public:
  virtual void Init(Rec<SkillConst> sc, Runner_Skill& runner);
  virtual void SkillBefore() {}
  virtual void SkillBallistic() {}

  Ref<Runner_Skill> r;
  Rec<SkillConst> sc;
  Ref<Charactor> chara;                           // the caster
  std::vector<Ref<Charactor>> defens;             // the struck units, in the line's order
  Rec<SceneObject> hitGo;                         // the hit effect
  glm::vec3 HangFx(const Charactor& unit) const;  // where it shows

  // How likely the next close-up is; transformations draw from the same counters. They last for the whole run.
  struct Draw {
    int closeCameraProbability = 1;
    int closeCameraTotal = 5;
  };
  static Draw& CloseupDraw();
};
