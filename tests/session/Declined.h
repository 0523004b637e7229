#pragma once
#include "engine/Loop.h"
#include "requests/ReqGuide.h"
#include "state/UserInstance.h"

// A new player who wants no guide: nothing lies over his screens, and the characters whom it brings have come.
inline void DeclineGuide() {
  ReqGuide().UpdateStep({}, PlayerGuiderInstance::kFinished, 0);
  UserInstance::Guider().Reset();
  Loop::Steps(10);
}
