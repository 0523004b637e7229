#pragma once
#include "ui/BaseController.h"

// Things for diamonds, gold and medals. `type` is the tab to open; GOLD has none, and shows by itself:
//   GotoHelper(this).OnClickShop(ShopMallController::GIFT);
struct ShopMallController : EasyBaseController<class ShopMallView> {
  enum ShopMallType {
    PROP = 1,
    MATERAIL,
    GEM,
    GIFT,
    GOLD,
    LOVE,       // furniture
    FURNITURE,  // what friendship buys
    SPECIAL
  };
  int type = PROP;
};
