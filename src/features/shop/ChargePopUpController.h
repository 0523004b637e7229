#pragma once
#include "ui/EasySmallController.h"

class ChargePopUpView;

// The picture that invites a player to a first small charge.
class ChargePopUpController : public EasySmallController<ChargePopUpView> {
 public:
  void Show();
};
