#pragma once
#include <vector>

#include "engine/Rec.h"

struct GuiderInfo;

// One row of the newbie guide in its chain. The configuration tables make the links, in the table's order, and keep
// them for the run.
struct GuiderInfoLinked {
  Rec<GuiderInfo> guiderInfo;
  GuiderInfoLinked* Next = nullptr;  // none at a chain's end
  int index = 0;                     // the row's position in the table

  // The first link of a big step, or of a big and small step; none when there is none.
  static GuiderInfoLinked* GetCurrGuiderInfo(int big);
  static GuiderInfoLinked* GetCurrGuiderInfo(int big, int small);
};
