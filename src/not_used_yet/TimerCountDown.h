#pragma once
#include "engine/SceneObject.h"
#include "state/DateTime.h"

// Counts seconds down and tells of each one; the screen shows the first number itself. One second after 0 it ends and
// removes itself. It goes on while its screen is covered. For a countdown to a point in time, on a label: Countdown.h.
class TimerCountDown : public Component {
 public:
  int totalSeconds = 10;  // left: to be set when it is added
  Callback<TimeSpan, int> OnChange;
  Callback<> OnOver;

  void Pause();
  void Resume();
  bool Running() const { return running_; }
  void Awake() override { Go(); }

 private:
  void Go();
  void Tick();
  double next_ = 0;  // game time at which the running second ends
  float rest_ = 1;   // of that second
  bool running_ = true;
};

// The same on an object of a screen, which may be started again at any time, also by onOver.
struct TimeCountdown {
  Callback<TimeSpan> onChange;
  Callback<> onOver;
  Ref<SceneObject> timeObject;

  void initBase(Callback<TimeSpan> change, Callback<> over, Ref<SceneObject> timeObj);
  void countdown(int totalSeconds);
};
