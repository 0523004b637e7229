/*
 * Applies team bonds to a character's figures. The line-up functions choose a team, make a fresh
 * RoleFightInfo from the character, and let CalculateRoleFightInfo merge the active bond rows into
 * it. PlayerRoleInfo supplies the members of a row and in turn sums these results for a whole
 * team.
 */
#include "state/UserAttr.h"

#include "config/XmlSysConfig.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerDefendRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RelationConf.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"

namespace UserAttr {
// Empty places are passed over: a bond of {5, 8, 0, 0} is active in the team {8, 3, 5} but not in
// {8, 3}. A bond without members would be active in any team.
bool RelationIsActive(const List<int>& roleIds, const RelationConf& relationConf) {
  return std::ranges::all_of(PlayerRoleInfo::Members(relationConf),
                             [&](int id) { return !id || roleIds.Contains(id); });
}

List<RelationConf> GetRelationConf(const List<int>& roleIds) {
  List<RelationConf> active;
  for (const Rec<RelationConf>& row : XmlSysConfig::RelationConf())
    if (RelationIsActive(roleIds, *row)) active.push_back(row);
  return active;
}

// Changes the object it is given and returns the same one, so a second call on it would add the
// bonuses again.
Rec<RoleFightInfo> CalculateRoleFightInfo(const PlayerRole& playerRole, Rec<RoleFightInfo> roleFightInfo,
                                          const List<int>& teamRoleIds) {
  // The test for 0 is needed because a team's empty places are 0 too and Contains would find them.
  if (!playerRole.roleId || !teamRoleIds.Contains(playerRole.roleId)) return roleFightInfo;
  for (const Rec<RelationConf>& row : XmlSysConfig::RelationConf()) {
    const auto members = PlayerRoleInfo::Members(*row);
    // A row that names her twice is merged twice. Rows are taken in table order, which can affect
    // the result, as each merge drops fractions.
    auto times = std::ranges::count(members, playerRole.roleId);
    if (times && RelationIsActive(teamRoleIds, *row))
      while (times--) roleFightInfo->multiplyMerge(*row);
  }
  return roleFightInfo;
}

Rec<RoleFightInfo> CalculateOtherTeamRoleRelation(const PlayerRole& playerRole, const List<int>& teamRoleIds) {
  return CalculateRoleFightInfo(playerRole, New<RoleFightInfo>(playerRole), teamRoleIds);
}
Rec<RoleFightInfo> CalculatePlayerDefaultRoleRelation(const PlayerRole& playerRole) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  // Without a saved line-up the team is empty, so she gets her own figures with no bonus.
  return CalculateOtherTeamRoleRelation(
      playerRole, extra && extra->playerDefaultRole ? extra->playerDefaultRole->rIds : List<int>());
}
Rec<RoleFightInfo> CalculatePlayerDefendRoleRelation(const PlayerRole& playerRole) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  return CalculateOtherTeamRoleRelation(playerRole,
                                        extra && extra->playerDefendRole ? extra->playerDefendRole->rIds : List<int>());
}

Rec<PlayerRoleAttr> Minus(const PlayerRole& old, const PlayerRole& current) {
  // Stands in for missing figures: against an old state without any, the change is her full
  // current figures. Falling values come out negative.
  static const PlayerRoleAttr none;
  const PlayerRoleAttr &a = old.attr ? *old.attr : none, &b = current.attr ? *current.attr : none;
  auto change = New<PlayerRoleAttr>();
  change->fighting = b.fighting - a.fighting;
  change->attack = b.attack - a.attack, change->defence = b.defence - a.defence;
  change->maxhp = b.maxhp - a.maxhp, change->speed = b.speed - a.speed;
  change->hit = b.hit - a.hit, change->hitRes = b.hitRes - a.hitRes;
  change->crit = b.crit - a.crit, change->critRes = b.critRes - a.critRes;
  return change;
}

std::string ToString(const RoleFightInfo& attr) {
  const std::pair<const char*, int64_t> figures[] = {
      {"atk:", attr.attack}, {"defence:", attr.defence}, {"maxhp:", attr.maxhp}, {"speed:", attr.speed},
      {"hit:", attr.hit},    {"hitRes:", attr.hitRes},   {"crit:", attr.crit},   {"critRes:", attr.critRes}};
  std::string text;
  // Figures of 0 are left out, but the power is always written: "atk:120, speed:30, fighting:50".
  for (auto [name, value] : figures)
    if (value) text += name + std::to_string(value) + ", ";
  return text + "fighting:" + std::to_string(attr.fighting);
}
}  // namespace UserAttr
