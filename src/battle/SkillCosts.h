#pragma once
#include "battle/BaseSkillCost.h"

// How skills of other play types act. See PlayTypes.cpp for which is which.

// Hits at the release.
class NotBallisticSkillCost : public BaseSkillCost {
 public:
  void SkillBallistic() override;
};

// Something flies to each struck unit, and all arrive together.
class BallisticSkillCost : public BaseSkillCost {
 public:
  void SkillBallistic() override;

 private:
  Rec<SceneObject> ShotAt(const Charactor& unit) const;
  void Arrived();
};

// A line to the first struck unit.
class LineBaillsticSkillCost : public BaseSkillCost {
 public:
  void SkillBallistic() override;
};

// One projectile from a bone at each release, one after the other; each makes its target react.
class PluralBallisticSkillCost : public BaseSkillCost {
 public:
  void SkillBallistic() override;

 private:
  void BallisticBack();
  size_t num_ = 0, backNum_ = 0;
};

// A salvo at the first release; each target is marked before it is hit.
class MultiPluralBallisticSkillCost : public BaseSkillCost {
 public:
  void SkillBallistic() override;

 protected:
  void LoadTargets() override;

 private:
  Routine Launch(size_t number, float delay);
  void BallisticBack();
  List<AttackEffect> effectList_;
  size_t total_ = 0, backNum_ = 0;
};

// A volley at each release; so many hits in all, each of which all struck units feel.
class RepeateSkillCost : public BaseSkillCost {
 public:
  void SkillBallistic() override;

 private:
  void HitCallBack();
  int hitNum_ = 0;
};
