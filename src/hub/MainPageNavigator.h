#pragma once
#include "engine/Field.h"
#include "ui/GotoHelper.h"

// Turns a pressed button of the hub into a feature. The button's object bears the feature's key as its name; pictures of
// promotions use the same keys.
class MainPageNavigator : public Component {
 public:
  HANDLER(GotoModule, const UiEvent& e);
  void GotoModuleString(const std::string& name);  // "TASK"; what is no key does nothing
  HANDLER(BuyGold);
  HANDLER(BuyEnergy);
  HANDLER(BuyDiamond);
};
