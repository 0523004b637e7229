#pragma once
#include "ui/BaseController.h"

// Makes characters' cards and furniture of their pieces. It opens on the first category, or on one recipe:
//   ScreenNamed("CompoundController").With("isDefalut", false).With("type", category).With("itemId", product).Open();
// with the category from Global->GetCombineTypeById(product).
struct CompoundController : EasyBaseController<class CompoundView> {
  int itemId = 0;  // what the recipe makes
  int type = 0;    // its category
  bool isDefalut = true;
  bool isGuider = false;
};
