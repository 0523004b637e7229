#pragma once
#include "server/game/Account.h"

// What happens in doll houses: dirt that one sweeps up oneself, and things that break, for which one needs a friend.
namespace server::HouseEvents {
// Whether a friend's house waits for help: 0, 1 something is broken there, 2 he asks for this player.
int Calls(Account& me, Account& owner);
// Counts of the day begin anew with it: how often he has helped, watered, been watered.
void BeginDay(Account& who);
}  // namespace server::HouseEvents
