#pragma once
#include "ui/LandLoadingView.h"

// What would make the first screens stutter is done behind the loading screen: the player's own figures, the tables that
// everybody needs, one batch a frame, and the first large pictures.
struct LoadSystemConfig {
  static Routine ReadPersistent(Ref<LandLoadingView> llv);
};
