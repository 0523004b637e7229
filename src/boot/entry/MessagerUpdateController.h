#pragma once
#include "ui/EasySmallController.h"

// Tells that a newer client must be installed: the game cannot be entered with this one.
class MessagerUpdateController : public EasySmallController<class MessagerUpdateView> {
 public:
  void Show();
  void ForgetPlayer() {}
};
