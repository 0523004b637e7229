#pragma once
#include "server/game/Account.h"

// The coin tree beside each doll house: it bears gold after some hours, and grows by fertiliser and by being watered.
namespace server::CoinTree {
bool CanWater(Account& me, Account& owner);  // today, and not yet done
}
