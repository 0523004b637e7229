#pragma once
#include "ui/BaseController.h"

// Tells the player that the guided part is over. The guide ends when he has read it.
struct NewbieGuidePanelController : EasyBaseController<class NewbieGuidePanelView> {
  std::string content;
  static void Show(const std::string& content);  // as a window over the current screen
};
