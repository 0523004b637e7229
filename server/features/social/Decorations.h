#pragma once
#include "entities/DecorationConf.h"
#include "server/game/Account.h"

// Backgrounds, frames and special heads of players. An item that bears the id of one becomes it when it is used.
namespace server::Decorations {
Rec<DecorationConf> Find(int id);                   // none: there is no such decoration
void Give(Account& me, const DecorationConf& row);  // refuses what he has already
}  // namespace server::Decorations
