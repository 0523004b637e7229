#pragma once
#include "battle/BattleFx.h"
#include "battle/Charactor.h"
#include "battle/PlayTypes.h"

struct AttackEffect;
struct AttackerSnap;
struct BattleLine;
struct ICloseup;
class Runner_Skill;

// What one sees and hears of a skill: wind-up, projectiles, hits, the close-up. The caster's state calls SkillBefore when
// the wind-up begins and SkillBallistic at each release; it takes the presentation away when the cast has ended. What the
// skill did stands in the line. Kinds of skills that act at other moments derive from it: see SkillCosts.h.
class BaseSkillCost : public Component {
 public:
  void Init(Rec<SkillConst> sc, Runner_Skill& runner);
  virtual void SkillBefore();
  virtual void SkillBallistic();

  Ref<Runner_Skill> r;
  Rec<SkillConst> sc;
  Ref<Charactor> chara;                           // the caster
  std::vector<Ref<Charactor>> defens;             // the struck units, in the line's order
  Rec<SceneObject> hitGo;                         // the hit effect
  glm::vec3 HangFx(const Charactor& unit) const;  // where it shows

  // Whether a close-up is shown is drawn by lot, for skills and transformations from the same pot, all through the run.
  struct Draw {
    int closeCameraProbability = 1;
    int closeCameraTotal = 5;
    bool DrawSkill();
    bool DrawShift();

   private:
    bool Lot() const;
    void Missed() { closeCameraProbability = std::min(closeCameraProbability - 1, 1); }
  };
  static Draw& CloseupDraw();
  static void SetLayer(SceneObject& unit, bool shown);  // hidden ones are not seen by the close-up camera

 protected:
  virtual void LoadTargets();  // the units that something flies to
  void SkillHit();             // the hit effects
  void ShowHit(Charactor& unit);
  void React(Charactor& unit, bool settles, bool shakes);  // one is hit; its last hit settles how it is afterwards
  void PlayHitSound();
  const SkillPlay& Play() const;
  const BattleLine& Line() const;
  Rec<AttackerSnap> SnapOf(const Charactor& unit) const;
  Rec<AttackEffect> WoundOf(const Charactor& unit) const;  // the first effect that costs it hit points

  float flyTime = 0.2f;                                 // seconds
  std::vector<Rec<SceneObject>> ballisticGos;           // what flies
  std::vector<BattleFx::OnBone> pluralBallistGos;       // what flies from her bones
  std::vector<Ref<Charactor>> ballisticAttackSequence;  // to whom; a unit may repeat
  int releases_ = 0;

 private:
  bool MayShowCloseup() const;
  void HideOthers();
  Rec<SceneObject> beforeGo_;               // on the caster, at the wind-up
  std::vector<BattleFx::OnBone> sbListGo_;  // and on her bones
  Rec<ICloseup> closeup_;
};
