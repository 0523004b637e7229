#pragma once
#include <cstdint>
#include <string>

#include "net/List.h"
#include "net/Sender.h"

// Base of the request classes, whose methods are the server's functions: the callback comes first, then the arguments.
//   ReqBattleArena().Search(On(this, &ArenaView::GetArenaTop));
// A context decides what the player sees while the call is under way and when it fails.
class AbsRequest {
 public:
  AbsRequest() = default;
  explicit AbsRequest(Rec<RemoteContext> context) : ctx(std::move(context)) {}
  virtual ~AbsRequest() = default;

  Rec<RemoteContext> ctx;  // none: the default one
  virtual void Send(PendingCall call);

  inline static Sender* sender = nullptr;  // where all requests go: the connection sets it, or a test
};
