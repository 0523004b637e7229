#pragma once
#include "server/game/Account.h"

// Battles that a player can see again: his reports name them. The newest ones are kept.
//   report->battleRecordId = Replays::Keep(me, field);
//   return Replays::Of(me, report->battleRecordId);
namespace server::Replays {
// Under its progress id. before: the one that came before it in its match; 0: none.
int64_t Keep(Account& me, const BattleField& field, int64_t before = 0);
// The same for who was attacked: he stands on the left, and the result is his. The battle itself stays as it is.
int64_t KeepForDefender(Account& me, const BattleField& field, int64_t before = 0);
Rec<BattleField> Of(Account& me, int64_t id);  // refuses one that is not kept any more
int64_t After(Account& me, int64_t id);        // the next one of its match; 0: none
}  // namespace server::Replays
