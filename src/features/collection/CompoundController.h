#pragma once
#include "ui/BaseController.h"

// Makes characters' cards and furniture of their pieces. It opens on the first category, or on one recipe:
//   Open<CompoundController>([&](auto& recipes) { recipes.At(Global->GetCombineTypeById(product), product); });
struct CompoundController : EasyBaseController<class CompoundView> {
  int itemId = 0;  // what the recipe makes
  int type = 0;    // its category
  bool isDefalut = true;
  bool isGuider = false;
  void At(int category, int product = 0) { type = category, itemId = product, isDefalut = false; }
};
