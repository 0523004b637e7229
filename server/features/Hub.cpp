#include "server/game/Activities.h"
#include "server/game/Feature.h"

// What the hub's own buttons show.
namespace server {
namespace {
void Prepare(Account& me, Prepared as) {
  PlayerExtra& x = *me.extra;
  if (as == Prepared::New) return;
  x.lastingInfo->limitTimes = World::Now() + 5 * Days::kHour + 13 * Days::kMinute;
}

const Feature hub([](Functions&) {}, Prepare, -50);
}  // namespace
}  // namespace server
