/*
 * Puts the request's context on a call and passes it on.
 */
#include "net/AbsRequest.h"

void AbsRequest::Send(PendingCall call) {
  if (!sender) ThrowNone("a connection for requests");
  call.context = ctx;
  sender->Send(std::move(call));
}
