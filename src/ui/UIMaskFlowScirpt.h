#pragma once
#include "ui/UIManager.h"

// Hands over from a loading screen: two frames later the next screen opens, under a cover that fades away when the scene
// has one.
class UIMaskFlowScirpt : public Component {
 public:
  void InitView(Rec<BaseController> controller) { StartRoutine(Show(std::move(controller))); }

 private:
  Routine Show(Rec<BaseController> controller);
};
