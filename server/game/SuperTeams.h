#pragma once
#include "server/game/World.h"

// The three teams with which a player attacks, and the three with which he defends, each with a pet: for all battles of three
// in a row. Who has not put them together fights with the strongest whom he has by then, dealt to them in turn.
namespace server::SuperTeams {
constexpr int kTeams = 3, kPlaces = 6;
enum Side { Attack, Defence };

PlayerSuperPvpTeams Of(Account& who);
List<int32_t> Heroes(Account& who, Side side, int team);  // 0: an empty place
int Pet(Account& who, Side side, int team);               // 0: none
int Fighting(Account& who, Side side, int team);
int Fighting(Account& who, Side side);  // of all three
}  // namespace server::SuperTeams
