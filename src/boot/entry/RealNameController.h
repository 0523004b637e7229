#pragma once
#include "ui/EasySmallController.h"

// The form for the real name and the identity card, which some accounts must fill in.
class RealNameController : public EasySmallController<class RealNameView> {
 public:
  void Show();
  void ForgetPlayer() {}
};
