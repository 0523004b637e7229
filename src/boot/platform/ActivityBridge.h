#pragma once
#include <string>
#include <vector>

#include "boot/platform/Party.h"

// The phone's side of the game: payments, clipboard, notifications, reports, each by the name of its method.
struct ActivityBridge : Party<ActivityBridge> {
  virtual void Call(const std::string& method, const std::vector<std::string>& arguments = {}) {}
  virtual bool IsAndroid() const { return false; }
};
