#pragma once
#include "engine/Loop.h"
#include "state/GuideEnd.h"
#include "state/UserInstance.h"

// A new player who wants no guide: nothing lies over his screens, and the characters whom it brings have come.
inline void DeclineGuide() {
  GuideEnd::Tell();
  UserInstance::Guider().Reset();
  Loop::Steps(10);
}
