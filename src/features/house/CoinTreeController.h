#pragma once
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

// The coin tree of the own doll house, as a window over it: what it bears, how it grows, and the levels to come.
class CoinTreeController : public EasySmallController<class CoinTreeView> {
 public:
  void Show();
  void Refresh();  // the tree has changed while the window may be open
  void ForgetPlayer() {}
};
