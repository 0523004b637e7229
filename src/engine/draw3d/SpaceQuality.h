#pragma once
#include "engine/PerRun.h"

// What pictures in space may cost. A slow machine draws fewer pixels, and leaves out what only adorns them.
struct SpaceQuality {
  float sharpness = 1;  // pixels of a picture to those of the screen, along each side
  int samples = 4;      // for smooth edges
  bool outlines = true;
  bool shadows = true;  // the soft ones below those who move
};
extern PerRun<SpaceQuality> spaceQuality;
