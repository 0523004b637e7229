#pragma once
#include "ui/BaseController.h"

// Where money becomes diamonds and cards, and what each VIP level brings. Others open it by name:
//   ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0).Open();      0 to charge, else the VIP levels
struct ChargeAndVIPController : EasyBaseController<class ChargeAndVIPView> {
  enum PanelType { CHARGE, VIP };
  PanelType gotoPanel = VIP;
  void DoRefresh();  // after a new VIP level: what can be charged, as it is now
};
