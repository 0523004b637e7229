/*
 * Plays a character model for viewing: shots fly at a dummy, effects can be scaled, and the two
 * forms take turns. Each form carries its own component, so a change of form writes the next
 * status into the one that comes.
 */
#include "features/shows/ModelAnimationControlTest.h"

#include "engine/Template.h"
#include "engine/Tween.h"
#include "entities/SkillConst.h"

namespace {
COMPONENT(ModelAnimationControlTest);
COMPONENT(SkillEffectTest);
}  // namespace

void ModelAnimationControlTest::OnHit() {
  // The shot lasts twice as long as its flight, so it can still be seen for a moment at the dummy.
  constexpr float kFlight = 0.2f, kSeen = 0.4f;
  if (!attack_b || !targetDummy) return;
  // Cloned without a parent, so it does not move along with the model.
  const Ref<SceneObject> shot = attack_b->Clone(nullptr);
  shot->SetPosition(Object().Position());
  shot->SetLayerOfTree(Object().Layer());
  Tween::Move(shot.get(), targetDummy->Position(), kFlight)->With(Ease::InQuart);
  Tween::LookAt(shot.get(), targetDummy->Position(), kFlight);
  shot->Destroy(kSeen);
}

Ref<SceneObject> ModelAnimationControlTest::ShowEffect(const Rec<SceneObject>& effect, SceneObject& on) {
  const Ref<SceneObject> shown = ModelAnimationControl::ShowEffect(effect, on);
  // Only the x scale of zoomTicker counts and is applied to all axes: an effect of scale 2 with a
  // ticker of 0.5 ends at 1.
  if (shown && zoomTicker) shown->SetLocalScale(shown->LocalScale() * zoomTicker->LocalScale().x);
  return shown;
}

// Of two skills the effects on her bones are looked at as well.
void ModelAnimationControlTest::PlaySkillOnBones(const SkillConst& skill) {
  if (skill.id == 1030 || skill.id == 1031)
    PlayOnBones(fmt::format("Effects/skill/{}/normal/", skill.id), skill.artEffectA, skill.artEffectABone);
}

// Attack and skill again and again; the two forms in turns.
void ModelAnimationControlTest::HenshinModelShow() {
  using enum AnimationStatus;
  // The status names the change to make next: after SHIFT1 the shifted form comes and is given
  // SHIFT2, which later brings the base form back with SHIFT1.
  if (animationStatus == HENSHIN_SHIFT1) ChangeModelShow(shiftModel, baseModel, HENSHIN_SHIFT2);
  else if (animationStatus == HENSHIN_SHIFT2) ChangeModelShow(baseModel, shiftModel, HENSHIN_SHIFT1);
  else InitAnimation(false);
}

void ModelAnimationControlTest::ChangeModelShow(const Ref<SceneObject>& comes, const Ref<SceneObject>& goes,
                                                AnimationStatus status) {
  // If either form is missing nothing is switched, so the present one is not hidden without a
  // successor.
  if (!comes || !goes) return;
  goes->SetActive(false);
  // Written while the coming form is still inactive, so the status is in place when it is switched
  // on.
  comes->Get<ModelAnimationControlTest>()->animationStatus = status;
  FreeNextStart();
  comes->SetActive(true);
}
