#pragma once
#include "ui/EasySmallController.h"

class MessagerChargeView;

// The dialog that waits until an order is paid: VqSDKController::ins()->RecentOrderId. The action runs when it is.
class MessageChargeController : public EasySmallController<MessagerChargeView> {
 public:
  void Show(Callback<> actionOK = {});
};
