/*
 * Runs every registered look over the player's live record and compares its serialised bytes
 * before and after, so that only a real change is pushed.
 */
#include "server/game/RedPoints.h"

#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"

namespace server {
static std::vector<RedPoints::Look>& Looks() {
  // Made at first use, so static RedPoints objects elsewhere can register in whatever order they
  // are initialised.
  static std::vector<RedPoints::Look> all;
  return all;
}
RedPoints::RedPoints(Look look) { Looks().push_back(look); }

static std::string Bytes(const RedPointInfo& info) {
  Message m(kVersion);
  info.Write(m);
  return m.FormatLocal();
}

void RedPoints::LookAt(Account& me) {
  RedPointInfo& shows = *me.extra->lastingInfo->redPointInfo;
  const std::string before = Bytes(shows);
  for (Look look : Looks()) look(me, shows);
  if (Bytes(shows) != before) me.pushes.PushRedPoint(me.extra->lastingInfo->redPointInfo);
}
}  // namespace server
