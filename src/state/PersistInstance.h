#pragma once
#include "engine/Component.h"

// The host of work that outlives screens and scenes: start such routines on PersistInstance::Instance(). It also runs
// an action later; neither a scene change nor a logout cancels that, but an action given as On(this, …) ends with its
// owner.
class PersistInstance : public Component {
 public:
  static PersistInstance& Instance();

  static void DelayExecute(float seconds, Callback<> action);              // real time, also while the game is paused
  static void DelayExecuteRelativeTime(float seconds, Callback<> action);  // game time
  static void RunNextFrame(Callback<> action);                             // at the end of this frame, after drawing

  void Awake() override;

 private:
  Routine RunAfter(RoutineWait wait, Callback<> action);
};
