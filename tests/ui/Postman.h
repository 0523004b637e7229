#pragma once
#include <vector>

#include "net/AbsRequest.h"

// Keeps calls, to be answered when the test says so.
struct Postman : Sender {
  std::vector<PendingCall> calls;
  void Send(PendingCall call) override { calls.push_back(std::move(call)); }
  Postman() { AbsRequest::sender = this; }
  ~Postman() override { AbsRequest::sender = nullptr; }
};
