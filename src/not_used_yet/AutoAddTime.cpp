/*
 * Adds up frame time and reports each full second to the callback given to Begin, as a number and
 * as text.
 */
#include "not_used_yet/AutoAddTime.h"

#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/Label.h"

namespace {
COMPONENT(AutoAddTime);
}

void AutoAddTime::Begin(Callback<int, std::string> back) {
  back_ = std::move(back);
  if (!Get<Label>()) return;
  isBeginCount = true, curTime = 0, tempTime = 0;
}

void AutoAddTime::Update() {
  if (!isBeginCount || (tempTime += Clock::Delta()) < 1) return;
  // The remainder is kept: 1.2 leaves 0.2 for the next second.
  tempTime -= 1;
  ++curTime;
  const int minutes = std::min(curTime / 60, 59);  // there it stays
  back_(curTime, Texts::Format("{0:00}:{1:00}", minutes, curTime % 60));
}
