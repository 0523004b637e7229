#pragma once
#include <functional>

#include "engine/Component.h"

// The frame loop. Everything runs on one thread, in this order:
//   network and finished loads, with the routines that awaited them → input and widget events → fixed steps →
//   Start of new components → Update → routines that are due → tweens → animators → LateUpdate → Start of what came
//   since → destroy callbacks → layout and drawing → replies of the server, end-of-frame routines.
class Loop {
 public:
  // The places where the engine's services do their part of each frame.
  enum Phase { Network, Input, Tweens, Animators, Draw, End, kPhases };
  static void AddToPhase(Phase phase, std::function<void()> work, int order = 0);  // at program start; low order first

  static void Step(double realSeconds, double longestGameStep = 1e9);  // one frame
  static void Steps(int frames, double realSeconds = 1 / 60.);
  static void StepFor(double seconds, double realSeconds = 1 / 60.);

  // A clean program for the next test: no objects, no clocks, no kept state.
  static void Reset();

  // Runs at the next frame's beginning, where finished loads are reported.
  static void Later(std::function<void()> call);

  static int VisitedLastFrame();  // components whose callbacks the last frame called

 private:
  friend class Component;
  friend class SceneObject;
  friend class Signal;
  friend class Scenes;
  friend struct RoutineWait;
  static void Enlist(Component* c);
  static void QueueStart(Component* c);
  static void Bury(Rec<SceneObject> object, Rec<Component> component);  // destroyed: callbacks due, then memory
  static void WakeForLoads(Rec<RoutineRun> run);
  static void AddWait(RoutineWait wait, RoutineRun* run);
  static void AddDelayed(Component* c, Callback<> call, float delay, float repeat);
  static void CancelDelayed(Component* c, const Callback<>* call);  // none: all of the component's
  static bool HasDelayed(Component* c, const Callback<>& call);
  static void DestroyLater(SceneObject* o, float seconds);

  static void RunStarts();
  static void RunList(std::vector<Rec<Component>>& list, uint8_t bit, void (Component::*callback)());
  static void Resume(std::vector<Rec<RoutineRun>>& list);
  static void RunDue();
  static void RunFixedSteps();
  static void RunDestroyed();
};
