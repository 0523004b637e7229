#pragma once
#include <string>

#include "net/List.h"
#include "state/RoleFightInfo.h"

struct PlayerRole;
struct PlayerRoleAttr;
struct RelationConf;

// What a character is worth in a team. A bond names up to four characters; when all of them stand in the team, each gets
// the bond's bonus. Teams are lists of character ids; 0 is an empty place.
namespace UserAttr {
bool RelationIsActive(const List<int>& roleIds, const RelationConf& relationConf);
List<RelationConf> GetRelationConf(const List<int>& roleIds);  // the active ones, in the table's order

// With the bonuses of that team; a character who isn't in it keeps her own figures.
Rec<RoleFightInfo> CalculateRoleFightInfo(const PlayerRole& playerRole, Rec<RoleFightInfo> roleFightInfo,
                                          const List<int>& teamRoleIds);
Rec<RoleFightInfo> CalculateOtherTeamRoleRelation(const PlayerRole& playerRole, const List<int>& teamRoleIds);
Rec<RoleFightInfo> CalculatePlayerDefaultRoleRelation(const PlayerRole& playerRole);  // in the attack line-up
Rec<RoleFightInfo> CalculatePlayerDefendRoleRelation(const PlayerRole& playerRole);   // in the defence line-up

Rec<PlayerRoleAttr> Minus(const PlayerRole& old, const PlayerRole& current);  // how much she has grown
std::string ToString(const RoleFightInfo& attr);                              // for logs
}  // namespace UserAttr
