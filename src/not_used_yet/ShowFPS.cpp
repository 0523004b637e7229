/*
 * Counts frames and, after more than half a second of real time, shows their mean rate and starts
 * again.
 */
#include "not_used_yet/ShowFPS.h"

#include "engine/Clock.h"
#include "engine/Texts.h"

COMPONENT(ShowFPS);

void ShowFPS::Update() {
  ++frames_;
  double elapsed = Clock::Real() - since_;
  if (elapsed <= 0.5) return;
  if (Ref<Label> label = Get<Label>()) label->SetText("FPS:" + Texts::Number(frames_ / elapsed, "F2"));
  frames_ = 0;
  since_ = Clock::Real();
}
