#pragma once
#include "ui/EasySmallController.h"

class LeagueMallView;

// The league's mall, where members spend their contributions.
class LeagueMallController : public EasySmallController<LeagueMallView> {
 public:
  void Show();
  void Close();
};
