#pragma once
#include "ui/BaseController.h"

// The seasons of the story, from which everything in it is reached.
struct TranscriptSeasonController : EasyBaseController<class TranscriptSeasonView> {
  static bool Live();  // one is on the stack, seen or not
};
