#pragma once
#include "boot/platform/Party.h"

// How this device can be reached. On a desktop the servers may even be on the same machine, so there is always a way.
struct Network : Party<Network> {
  enum Reach { None, Carrier, Local };
  virtual Reach Reachability() const { return Local; }
};
