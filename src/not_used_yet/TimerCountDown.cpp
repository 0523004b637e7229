/*
 * Counts whole seconds of game time with a repeating Invoke of Tick. Pause keeps what is left of
 * the running second in rest_, and Go starts from there, so pausing neither gains nor loses time.
 */
#include "not_used_yet/TimerCountDown.h"

#include "engine/Clock.h"
#include "engine/Template.h"

namespace {
COMPONENT(TimerCountDown, a("totalSeconds", &TimerCountDown::totalSeconds));
}

void TimerCountDown::Go() {
  if (!running_) return;
  next_ = Clock::Game() + rest_;
  Invoke(&TimerCountDown::Tick, rest_, 1);
}
void TimerCountDown::Pause() {
  if (!running_) return;
  running_ = false;
  // Paused 0.3 seconds into a second, rest_ becomes 0.7, and the first tick after Resume comes
  // that much later.
  if (IsInvoking(&TimerCountDown::Tick)) rest_ = static_cast<float>(std::max(0., next_ - Clock::Game()));
  CancelInvokes();
}
void TimerCountDown::Resume() {
  if (running_) return;
  running_ = true;
  Go();
}

void TimerCountDown::Tick() {
  next_ = Clock::Game() + 1;
  // From 2, the ticks report 1 and 0, and the third one ends the countdown.
  if (totalSeconds >= 1) {
    --totalSeconds;
    return OnChange(TimeSpan::OfSeconds(totalSeconds), totalSeconds);
  }
  Destroy();  // first: onOver may start the next one here
  OnOver();
}

void TimeCountdown::initBase(Callback<TimeSpan> change, Callback<> over, Ref<SceneObject> timeObj) {
  onChange = std::move(change), onOver = std::move(over), timeObject = timeObj;
}
void TimeCountdown::countdown(int totalSeconds) {
  // A timer still on the object is used again: it gets the new number and callbacks, while its
  // running second goes on.
  auto timer = timeObject->GetOrAdd<TimerCountDown>();
  timer->totalSeconds = totalSeconds;
  timer->OnChange = [change = onChange](TimeSpan left) { change(left); };
  timer->OnOver = onOver;
}
