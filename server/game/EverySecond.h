#pragma once
#include "server/game/Account.h"

namespace server {
// What happens to a player without a call of his, as long as he is online: somebody answers him, an invitation is accepted.
//   static const EverySecond answers([](Account& me) { … });
class EverySecond {
 public:
  using Look = void (*)(Account& me);
  explicit EverySecond(Look look) { All().push_back(look); }
  static void LookAfter(Account& me) {
    for (Look look : All()) look(me);
  }

 private:
  static std::vector<Look>& All() {
    static std::vector<Look> all;
    return all;
  }
};

// Somebody who answers a moment later, also after a restart:
//   Later::Will(me, "friends.accept", playerId, 4000);
//   if (int64_t who = Later::Who(me, "friends.accept")) Accept(me, who);     in an EverySecond; 0: nobody's time has come
namespace Later {
void Will(Account& me, const std::string& what, int64_t who, int64_t milliseconds);
int64_t Who(Account& me, const std::string& what);
}  // namespace Later
}  // namespace server
