/*
 * Adds up the power of a line-up: UserAttr works out each owned character's figures with the bonds
 * active in that team, and their sum is the result. The bond questions go over the configured rows
 * and compare a character with their four places.
 */
#include "state/PlayerRoleInfo.h"

#include <algorithm>

#include "config/XmlSysConfig.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerRole.h"
#include "entities/RelationConf.h"
#include "state/Hooks.h"
#include "state/UserAttr.h"
#include "state/UserInstance.h"

namespace PlayerRoleInfo {
// The call runs during static initialisation and leaves the function in the hook; nothing reads
// the constant itself.
[[maybe_unused]] static const bool registered = Hooks::TeamPower.Set(&CalculatFightingNewVersion);

int CalculatFightingNewVersion(const List<int>& roleIds) {
  uint32_t sum = 0;  // wraps, as on the server
  for (int id : roleIds)
    if (Rec<PlayerRole> role = id ? UserInstance::MyRole(id) : nullptr)
      sum += static_cast<uint32_t>(UserAttr::CalculateOtherTeamRoleRelation(*role, roleIds)->fighting);
  return static_cast<int>(sum);
}
int FindAllFighting(const Rec<PlayerDefaultRole>& pdr) { return pdr ? CalculatFightingNewVersion(pdr->rIds) : 0; }

std::array<int, 4> Members(const RelationConf& rc) { return {rc.role1, rc.role2, rc.role3, rc.role4}; }

// A row that names her twice is still added once. An id of 0 would match the rows with an empty
// place.
List<RelationConf> ShowRoleConf(int roleId) {
  List<RelationConf> rows;
  for (const Rec<RelationConf>& row : XmlSysConfig::RelationConf())
    if (std::ranges::count(Members(*row), roleId)) rows.push_back(row);
  return rows;
}

bool isActive(const PlayerRole& pr, const PlayerDefaultRole& pdr, const RelationConf& rc) {
  return pdr.rIds.Contains(pr.roleId) && std::ranges::count(Members(rc), pr.roleId) &&
         UserAttr::RelationIsActive(pdr.rIds, rc);
}
}  // namespace PlayerRoleInfo
