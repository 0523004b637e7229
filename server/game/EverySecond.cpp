/*
 * Keeps pending answers in the player's kept data as one flat list of pairs, a moment and then a
 * player. Will appends a pair; Who removes and returns the first one in the list that is due.
 */
#include "server/game/EverySecond.h"

#include "server/game/World.h"

namespace server {
static List<int64_t>& Due(Account& me, const std::string& what) { return me.kept.Get<List<int64_t>>(what); }

void Later::Will(Account& me, const std::string& what, int64_t who, int64_t milliseconds) {
  Due(me, what).push_back(World::Now() + milliseconds), Due(me, what).push_back(who);  // when, who; when, who …
}
int64_t Later::Who(Account& me, const std::string& what) {
  List<int64_t>& due = Due(me, what);
  for (int i = 0; i + 1 < due.size(); i += 2) {
    if (due[i] > World::Now()) continue;
    const int64_t who = due[i + 1];
    // Both halves must go together, or the later pairs would be read out of step.
    due.erase(due.begin() + i, due.begin() + i + 2);
    return who;
  }
  return 0;
}
}  // namespace server
