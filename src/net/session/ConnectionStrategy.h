#pragma once
#include "engine/Rec.h"

// The platform's verdict on the first connection to a chosen server.
class ConnectionStrategy : public Counted {
 public:
  virtual bool OnFirstConnection(bool connected) { return true; }  // whether the session goes on
};

// Says that the server cannot be reached; the player then chooses again.
class AndroidConnectionStrategy : public ConnectionStrategy {
 public:
  bool OnFirstConnection(bool connected) override;
};
