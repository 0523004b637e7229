#pragma once
#include "entities/PlayerFriendInfo.h"
#include "server/game/Account.h"

// Friends, and who wants to become one.
namespace server::Friends {
// How somebody stands to the player: a PlayerFriendConst::STATE_.
int RelationOf(Account& me, int64_t playerId);
// All his friends, with what the friends' screen shows of them.
List<PlayerFriendInfo> Of(Account& me);
}  // namespace server::Friends
