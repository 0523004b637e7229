#pragma once
#include "ui/EasySmallController.h"

struct Mall;
class MessagerRechargeView;

// The dialog in which the player chooses how to pay an offer. The extra text tells the server what to deliver.
class MessagerRechargeController : public EasySmallController<MessagerRechargeView> {
 public:
  void Show(const Rec<Mall>& mall, const std::string& extra = "");
};
