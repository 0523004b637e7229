#pragma once
#include "features/characters/ModelAnimationControl.h"

// For whoever makes characters: both forms of one beside a dummy that her blows hit, without voices. What a screen would show of
// her can be looked at here before there is a screen.
class ModelAnimationControlTest : public ModelAnimationControl {
 public:
  ModelAnimationControlTest() { silent_ = true; }
  Ref<SceneObject> zoomTicker;   // effects are as large as this one; none: as they are
  Ref<SceneObject> targetDummy;  // what is hit
  Rec<SceneObject> attack_b;     // what flies there; none: nothing
  Ref<SceneObject> baseModel, shiftModel;
  HANDLER(OnHit);

 protected:
  Ref<SceneObject> ShowEffect(const Rec<SceneObject>& effect, SceneObject& on) override;
  void PlaySkillOnBones(const SkillConst& skill) override;
  void HenshinModelShow() override;
  bool Presents() const override { return true; }

 private:
  static void ChangeModelShow(const Ref<SceneObject>& comes, const Ref<SceneObject>& goes, AnimationStatus status);
};

// Whom such a scene presents, with which skill.
struct SkillEffectTest : Component {
  VALUE(int, roleId, 1);
  VALUE(int, skillId, 101);
  Ref<Animator> animator;
  Ref<ModelAnimationControl> mac;
};
