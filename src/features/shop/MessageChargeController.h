#pragma once
#include "ui/EasySmallController.h"

class MessagerChargeView;

// The dialog while an order is being paid: VqSDKController::ins()->RecentOrderId. The action runs when it is, also after
// the dialog was closed.
class MessageChargeController : public EasySmallController<MessagerChargeView> {
 public:
  void Show(Callback<> actionOK = {});
};
