#pragma once
#include "entities/RedPointInfo.h"
#include "server/game/Account.h"

namespace server {
// The red points that a player sees. Each feature fills in its own fields:
//   static const RedPoints signIn([](Account& me, RedPointInfo& shows) { shows.hasSignIn = !SignedToday(me); });
// They are looked at after each call and once a second, and pushed when they have changed.
class RedPoints {
 public:
  using Look = void (*)(Account& me, RedPointInfo& shows);
  explicit RedPoints(Look look);
  static void LookAt(Account& me);
};
}  // namespace server
