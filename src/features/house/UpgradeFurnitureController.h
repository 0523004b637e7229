#pragma once
#include "ui/BaseController.h"

// Furniture cards from the bag are fed to a piece of furniture, whose level and charm rise.
//   GotoHelper(this).OnClickHouseItem();                                      from the hub
struct UpgradeFurnitureController : EasyBaseController<class UpgradeFurnitureView> {
  int itemId = 0;
  bool isNormal = false;  // true: opens with nothing chosen
};
