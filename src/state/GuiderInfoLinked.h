#pragma once
#include <span>

#include "engine/Rec.h"

struct GuiderInfo;

// One row of the newbie guide in its chain. Parts of the guide can be left out: by the server's guide activity, and by
// a player who declines the guide. Their rows then lead straight to the guide's end.
struct GuiderInfoLinked {
  Rec<GuiderInfo> guiderInfo;
  GuiderInfoLinked* Next = nullptr;  // none at a chain's end
  int index = 0;                     // the row's position in the table

  static std::span<GuiderInfoLinked> All();  // in the table's order; they stay where they are until the logout
  // The first link of a big step, or of a big and small step; none when there is none.
  static GuiderInfoLinked* GetCurrGuiderInfo(int big);
  static GuiderInfoLinked* GetCurrGuiderInfo(int big, int small);
};
