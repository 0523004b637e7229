#pragma once
#include "ui/BaseController.h"

// The opening narration: what a brand-new player sees first. A voice and lines of text tell how the story begins, while
// the scripted first battle is made ready; a tap completes a line and brings the next one.
struct GuiderAsideController : EasyBaseController<class GuiderAsideView> {};
