#pragma once
#include "engine/PerRun.h"

// The player lets battles run by themselves: each wave is skipped, pets are chosen, and the next gate begins.
struct AutoClickController {
  inline static PerLogin<bool> isAutoClick;
};
