#pragma once
#include "ui/BaseController.h"

// The player's own page. The first panels also open by themselves: the titles that charm brings, and where it comes from.
struct ArmyInformationController : EasyBaseController<class ArmyInformationView> {
  enum { kMain, kTitles = 2 };
  int defalutPanel = kMain;
  std::function<void()> OverrideClickClose;  // in place of going back from the titles to the main panel
  bool IsFromPetPreFightPanel = false;       // opens where charm comes from, and closes with that
};
