#pragma once
#include "ui/BaseController.h"

// The mail box, and the reports of robberies.
struct EmailController : EasyBaseController<class EmailView> {
  enum ClickType { EMAIL, ROB, PAY };
  int clickType = EMAIL;  // the tab that it opens on
};
