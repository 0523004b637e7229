#pragma once
#include "features/characters/ModelAnimationControl.h"

// For whoever makes characters: both forms of one beside a dummy that her blows hit, without voices. What a screen would show of
// her can be looked at here before there is a screen.
class ModelAnimationControlTest : public ModelAnimationControl {
 public:
  Ref<SceneObject> zoomTicker;   // effects are as large as this one; none: as they are
  Ref<SceneObject> targetDummy;  // what is hit
  Rec<SceneObject> attack_b;     // what flies there; none: nothing
  Ref<SceneObject> baseModel, shiftModel;
  HANDLER(OnHit);

 protected:
  void Speak(int, int) override {}
  void PlayShift2Animation() override;
  void PlayEffect(const Rec<SceneObject>& effect) override;
  void HenshinModelShow() override;
  bool Presents() const override { return true; }

 private:
  static void ChangeModelShow(const Ref<SceneObject>& comes, const Ref<SceneObject>& goes, AnimationStatus status);
};
