#pragma once
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

class NumerOneView;

// The first of all, whom one may like once a day.
class NumberOneController : public EasySmallController<NumerOneView> {
 public:
  void ShowNumberOnePanel();
};
