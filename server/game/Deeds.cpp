/*
 * Keeps the listeners in one list and passes each deed on to all of them at once, in the order
 * they registered.
 */
#include "server/game/Deeds.h"

#include <vector>

namespace server {
static std::vector<Hears::Told>& Listeners() {
  static std::vector<Hears::Told> all;
  return all;
}
Hears::Hears(Told told) { Listeners().push_back(told); }
void Hears::Tell(Account& me, Deed deed, int64_t times, int what) {
  for (Told told : Listeners()) told(me, deed, times, what);
}
}  // namespace server
