#pragma once
#include "engine/Field.h"

// Effects that hover: they bob up and down around the height at which they began. Three buffs carry one each.
struct SkillDecorate : Component {
  void Start() override;
  void Update() override;

 protected:
  SkillDecorate(float amplitude, float phase, float halfPeriod)
      : amplitude_(amplitude), phase_(phase), halfPeriod_(halfPeriod) {}
  float lifeTime_ = 0, startY_ = 0;

 private:
  float amplitude_, phase_, halfPeriod_;
};
struct SkillDecorate7044 : SkillDecorate {
  SkillDecorate7044() : SkillDecorate(0.4f, 0.03f, 0.23f) {}
};
struct SkillDecorate7045 : SkillDecorate {
  SkillDecorate7045() : SkillDecorate(0.8f, 0.02f, 0.22f) {}
};
struct SkillDecorate7046 : SkillDecorate {
  SkillDecorate7046() : SkillDecorate(0.25f, 0.03f, 0.23f) {}
  OPTIONAL(SceneObject, rotMain);  // a part that spins
  void Update() override;
};
