#pragma once
#include "ui/UIManager.h"

// Shows how the line-up's fighting power has changed: the total counts to its new value, and the pop-up goes by itself.
class FightingPowerTextController : public Living {
 public:
  void Show(int totalPower, int addPower, Callback<> back = {});  // the total before the change
};
