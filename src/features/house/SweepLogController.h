#pragma once
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

// What the doll house's mailbox tells: who helped here, and what the player did in other houses.
class SweepLogController : public EasySmallController<class SweepLogView> {
 public:
  void Show();
  void ForgetPlayer() {}
};
