#pragma once
#include "engine/Callback.h"
#include "engine/Field.h"

class Animator;

// Sits on every model and hands on what its clips tell: states, runners and skills subscribe here. Events come only in the
// animators' part of a frame, never inside a call of Play: so one plays first and subscribes then.
class CharactorEventListener : public Component {
 public:
  Event<> onBegin;  // the wind-up
  Event<> onHit;    // the impact, or something flies off
  Event<> onHurt;
  Event<> onSkillDispatch;  // the skill is released
  Event<> onBuff;           // a buff takes effect
  Event<> onShifting;
  Event<> onPose;
  Event<> onDie;   // the fall
  Event<> onOver;  // the clip has ended
  void ClearAllEvent();

  VALUE(bool, isShowTinyIdle, false);  // now and then she moves by herself; read at the start
  void Start() override;

  HANDLER(OnBegin);
  HANDLER(OnHit);
  HANDLER(OnHurt);
  HANDLER(OnSkillDispatch);
  HANDLER(OnBuff);
  HANDLER(OnShifting);
  HANDLER(OnPose);
  HANDLER(OnDie);
  HANDLER(OnOver);

 private:
  void TinyIdle();
};
