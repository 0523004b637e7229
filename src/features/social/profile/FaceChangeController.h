#pragma once
#include "ui/BaseController.h"

// The player's charm has reached another level: what it was and what it is now.
struct FaceChangeController : EasyBaseController<class FaceChangeView> {
  int beforeLv = 0;
  std::function<void()> clickBack;  // when it has been closed
  bool isGuider = false;            // the guide waits for it
};
