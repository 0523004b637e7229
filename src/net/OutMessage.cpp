/*
 * Decides whether a call is worth repeating: unanswered, with a living owner, and still wanted by
 * its context.
 */
#include "net/OutMessage.h"

#include "net/RemoteContext.h"

bool OutMessage::RunsAtEndOfFrame() const { return call.reply && call.reply->GetOwner().kind != Owner::Plain; }

bool OutMessage::SomebodyWaits() const {
  return call.reply && call.reply->GetOwner().Lives() && (view_ || !view_.WasSet());
}

bool OutMessage::IsRetryable() const {
  return !answered_ && RunsAtEndOfFrame() && SomebodyWaits() && call.context->IsWanted();
}
