#pragma once
#include "server/game/Battle.h"

// What the result screens of the daily challenges show beside the things that were won.
namespace server::Victory {
// The player, and who has fought: they stand as before, as challenges bring no experience.
void ShowTeam(Account& me, const TeamPosInfo& own, BattleResult& result);
// A victory without a battle.
Rec<BattleField> AtOnce();
}  // namespace server::Victory
