#pragma once
#include "net/List.h"

struct PlayerRole;
struct PlayerRoleAttr;
struct TinyRole;

// The rules that several features of the server share, over the client's tables. The few numbers that no table holds
// stand here too.
namespace server::Rules {
constexpr int kEnergySeconds = 360;  // for one point
constexpr int kEnergyOfLevelUp = 100;
constexpr int MaxEnergy = 200;  // that comes by itself

int32_t ExpOfLevel(int level);      // that leads the player to the next one
int32_t ExpOfRoleLevel(int level);  // likewise a character

// A character as she grows by herself, without equipment. None: there is no such character. See Growth.h for a player's.
Rec<PlayerRole> MakeRole(int roleId, int level, int rebirth = 0);
int32_t Fighting(const PlayerRoleAttr& attr);  // the power that follows from what she can do

// A monster's, by its class, level and grade: weaker than a character, a boss much stronger.
Rec<PlayerRoleAttr> MonsterAttributes(const TinyRole& monster);
}  // namespace server::Rules
