#pragma once
#include "server/game/Account.h"

// Who fights along in a battle against monsters: characters of other players, each once a day, and those that the player has
// on trial. Any mode that lets one choose takes the answer of the client's pop-up:
//   Rec<TeamPosInfo> own = Battle::LineUp(me);
//   Helpers::Join(me, *own, friendId);
namespace server::Helpers {
void Join(Account& me, TeamPosInfo& team, int64_t friendId);  // 0: nobody
// From now on she helps him as often as he likes; he knows her by his own number with a minus.
Rec<FriendHelpInfo> OnTrial(Account& me, int roleId, int rebirth, int seconds);
// What is left of her time, before the list is handed out.
void LookAtTrial(Account& me);
}  // namespace server::Helpers
