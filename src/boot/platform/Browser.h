#pragma once
#include "boot/platform/Party.h"

// The system's web browser. Addresses also come from servers, so only web pages are opened.
struct Browser : Party<Browser> {
  static void Open(const std::string& address);
  virtual void Show(const std::string& address);  // where there is none, the player reads the address
};
