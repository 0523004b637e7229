#pragma once
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

class BuyGoldEnergyView;

// The pop-up that sells gold and energy for diamonds, some times a day. There is one at a time.
//   GlobalManager::instance->buyGoldEnergyController->BuyEnergy(On(this, &GateView::ShowEnergy));
// Without an action ScreenHooks::buyGold() and buyEnergy() open it from any layer.
class BuyGoldEnergyController : public EasySmallController<BuyGoldEnergyView> {
 public:
  Callback<> CloseCallBack;  // after it has closed
  void BuyGold(Callback<> CloseCallBack = {});
  void BuyEnergy(Callback<> CloseCallBack = {});

 private:
  void Open(bool energy, Callback<> closed);
};
