#include "features/shows/ModelAnimationControlTest.h"

#include "engine/Template.h"
#include "engine/Tween.h"

namespace {
COMPONENT(ModelAnimationControlTest);
}

void ModelAnimationControlTest::OnHit() {
  constexpr float kFlight = 0.2f, kSeen = 0.4f;
  if (!attack_b || !targetDummy) return;
  const Ref<SceneObject> shot = attack_b->Clone(nullptr);
  shot->SetPosition(Object().Position());
  shot->SetLayerOfTree(Object().Layer());
  Tween::Move(shot.get(), targetDummy->Position(), kFlight)->With(Ease::InQuart);
  Tween::LookAt(shot.get(), targetDummy->Position(), kFlight);
  shot->Destroy(kSeen);
}

void ModelAnimationControlTest::PlayShift2Animation() {
  Moves()->Play("f_Shift02", 0);
  Moves()->Advance(0);
}

void ModelAnimationControlTest::PlayEffect(const Rec<SceneObject>& effect) {
  ModelAnimationControl::PlayEffect(effect);
  if (tempFxGo_ && zoomTicker) tempFxGo_->SetLocalScale(tempFxGo_->LocalScale() * zoomTicker->LocalScale().x);
}

// Attack and skill again and again; the two forms in turns.
void ModelAnimationControlTest::HenshinModelShow() {
  using enum AnimationStatus;
  if (animationStatus == HENSHIN_SHIFT1) ChangeModelShow(shiftModel, baseModel, HENSHIN_SHIFT2);
  else if (animationStatus == HENSHIN_SHIFT2) ChangeModelShow(baseModel, shiftModel, HENSHIN_SHIFT1);
  else InitAnimation(false);
}

void ModelAnimationControlTest::ChangeModelShow(const Ref<SceneObject>& comes, const Ref<SceneObject>& goes,
                                                AnimationStatus status) {
  if (!comes || !goes) return;
  goes->SetActive(false);
  comes->Get<ModelAnimationControlTest>()->animationStatus = status;
  FreeNextStart();
  comes->SetActive(true);
}
