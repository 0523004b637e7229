#pragma once
#include <functional>

#include "engine/Rec.h"

// An answer that a dialog gives later: it is handed over, and asked when the dialog has closed.
struct Boolable : Counted {
  explicit Boolable(bool answer = false) : retry(answer) {}
  bool Value() const { return retry; }

  bool retry;                              // the player confirmed
  std::function<bool()> BeforeOnOkAction;  // runs first when the player confirms; false shows the dialog again
  std::function<void()> OnOkAction;        // runs once the connection stands and the player is logged in again
};
