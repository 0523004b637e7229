#pragma once
#include <string>
#include <vector>

#include "engine/Rec.h"

struct PlayerRole;
struct RoleEquipConf;

// What of a character the player could raise right now. The server decides; this only steers red points and labels.
namespace CostHelper {
int SkillCostByLevel(int level);                                // gold to raise a skill from this level; -1: unknown
std::vector<int> SkillCanUpgrade(const Rec<PlayerRole>& role);  // skills 1 to 4
std::vector<int> EquipCanUpgrade(const Rec<PlayerRole>& role);  // kinds of equipment
bool EquipCanUpgrade(const Rec<RoleEquipConf>& next);           // gold and materials for it are there
}  // namespace CostHelper
