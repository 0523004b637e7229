#pragma once
#include "server/game/Account.h"

namespace server::LineUps {
// Whoever attacks for a player defends him too, until he saves a defence. One character alone was never saved.
void LookAtDefence(Account& me);
}  // namespace server::LineUps
