#pragma once
#include "engine/Callback.h"
#include "ui/BaseController.h"

// The next, larger doll house, for diamonds. After a house card has been used it shows the one that the player has got.
struct BuyDollHouseController : EasyBaseController<class BuyDollHouseView> {
  bool isUseCards = false;
  static void AskToMove(Callback<> move);  // as the rooms will be empty
};
