#pragma once
#include "ui/BaseController.h"

// Where money becomes diamonds and cards, and what each VIP level brings.
struct ChargeAndVIPController : EasyBaseController<class ChargeAndVIPView> {
  enum PanelType { CHARGE, VIP };
  PanelType gotoPanel = VIP;
  static void ToCharge();  // as a full screen; GlobalManager::GoToCharget() opens it over this one
  void DoRefresh();        // after a new VIP level: what can be charged, as it is now
};
