#pragma once
#include <array>

#include "net/List.h"

struct PlayerDefaultRole;
struct PlayerRole;
struct RelationConf;

// Team power, the one number that the game shows for a line-up, and the bonds that a character belongs to. Power always
// comes from the characters' figures, never from a power that the server has sent.
namespace PlayerRoleInfo {
int CalculatFightingNewVersion(const List<int>& roleIds);  // those that the player doesn't own count nothing
inline int CalculateFightingByRoleIds(const List<int>& roleIds) { return CalculatFightingNewVersion(roleIds); }
int FindAllFighting(const Rec<PlayerDefaultRole>& pdr);

std::array<int, 4> Members(const RelationConf& rc);  // character ids, 0 where there is none
List<RelationConf> ShowRoleConf(int roleId);         // every bond that names her, in the table's order
bool isActive(const PlayerRole& pr, const PlayerDefaultRole& pdr, const RelationConf& rc);
}  // namespace PlayerRoleInfo
