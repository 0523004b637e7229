#pragma once
#include "battle/AnimState.h"
#include "battle/Charactor.h"

struct AttackEffect;
class Live;
class Runner;

// What a unit is doing: walking on, striking, casting, being hit, dying. A unit has one state at a time.
//   auto attack = unit->Object().Add<CharactorState_Attack>();   // ends whatever it was doing, without a report
//   attack->target = …, attack->runner = this;                   // then it starts, with the next frame's Start
// The state runs by itself, and ends with one report to its runner. Whatever it has begun must end with it: handlers as
// On(this, …), tweens with EndWith(this), routines on itself. So a state that was ended from outside does nothing more.
class CharactorState : public Component {
 public:
  // --- Set by whoever creates it
  Ref<Runner> runner;    // hears when the state has ended; may be none
  Rec<AttackEffect> ae;  // the effect of the line that it shows, for the runner

  Ref<Charactor> chara;  // who carries it

  void Awake() override;
  void Update() override;  // its bar keeps over its head

 protected:
  CharactorEventListener& Events() const { return *chara->eventListener; }
  void CrossState(AnimState state);  // from its beginning, at once and at normal speed
  void Face(const glm::vec3& place);
  void FaceRival();  // what it looks at when it does nothing
  void Finish();     // ends the state, then reports; a second call does nothing
  void TurnBackAndFinish();
  Live& GetLive() const;
};
