/*
 * Passes each clip event of a model to whoever has subscribed to it, and can start a small idle
 * clip from time to time.
 */
#include "battle/CharactorEventListener.h"

#include "engine/draw3d/Animator.h"
#include "engine/Random.h"
#include "engine/Template.h"

namespace {
COMPONENT(CharactorEventListener);
}

void CharactorEventListener::OnBegin() { onBegin(); }
void CharactorEventListener::OnHit() { onHit(); }
void CharactorEventListener::OnHurt() { onHurt(); }
void CharactorEventListener::OnSkillDispatch() { onSkillDispatch(); }
void CharactorEventListener::OnBuff() { onBuff(); }
void CharactorEventListener::OnShifting() { onShifting(); }
void CharactorEventListener::OnPose() { onPose(); }
void CharactorEventListener::OnDie() { onDie(); }
void CharactorEventListener::OnOver() { onOver(); }

void CharactorEventListener::ClearAllEvent() {
  // An event that is added to the class must be added here too, or its handlers outlive the state
  // that set them.
  for (Event<>* event : {&onBegin, &onHit, &onHurt, &onSkillDispatch, &onBuff, &onShifting, &onPose, &onDie, &onOver})
    event->Clear();
}

void CharactorEventListener::Start() {
  // The random first delay keeps several models from moving at the same moment.
  if (isShowTinyIdle) Invoke(&CharactorEventListener::TinyIdle, static_cast<float>(Random::Int(1, 20)), 10);
}
void CharactorEventListener::TinyIdle() {
  // The form that is not shown gets no clip.
  if (Object().Active()) Get<Animator>()->CrossFade("f_TinyIdle", 0);
}
