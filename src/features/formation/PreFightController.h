#pragma once
#include "features/formation/LineUpController.h"

// Who fights: the attack line-up and the defence.
struct PreFightController : LineUpController<class PreFightView> {
  bool isDefalutBack = true;  // leads home; false: to the screen below
};
