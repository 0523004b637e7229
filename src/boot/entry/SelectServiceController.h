#pragma once
#include "ui/UIManager.h"

// The server choice: opens after a login and stays until the player has entered a game server.
struct SelectServiceController : EasyBaseController<class SelectServiceView> {
  using EasyBaseController::EasyBaseController;
  void OnShow() override;  // hides the login panel and all under it
};
