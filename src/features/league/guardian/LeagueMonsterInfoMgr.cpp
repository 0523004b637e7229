/*
 * Holds the guardian's record for the current login, and turns grades, power types and power rates
 * into the texts that the panels show.
 */
#include "features/league/guardian/LeagueMonsterInfoMgr.h"

#include <fmt/format.h>

#include "config/XmlSysConfig.h"
#include "entities/LeagueMonsterMagicalConf.h"

PerLogin<LeagueMonsterInfoMgr> LeagueMonsterInfoMgr::instance;

// The index is the grade, so a name put in between would shift all later grades.
const std::array<const char*, 21> LeagueMonsterInfoMgr::RebirthInfo{
    "[82969c]白",   "[479a70]绿",   "[5197bf]蓝",   "[ca6b98]紫",   "[ca6b98]紫+1", "[ce945a]橙",   "[ce945a]橙+1",
    "[ce945a]橙+2", "[cab449]金",   "[cab449]金+1", "[cab449]金+2", "[cab449]金+3", "[FF0000]红",   "[FF0000]红+1",
    "[FF0000]红+2", "[FF0000]红+3", "[FF00FF]彩",   "[FF00FF]彩+1", "[FF00FF]彩+2", "[FF00FF]彩+3", "[FF00FF]彩+4"};

void LeagueMonsterInfoMgr::updateSingleEquip(const Rec<LeagueMonsterEquip>& equip) {
  // Replaces a piece of the same kind; a kind that is not in the list is not added.
  for (auto& own : monsterEquips)
    if (own->type == equip->type) own = equip;
}

std::string LeagueMonsterInfoMgr::PowerName(int type) {
  constexpr const char* kNames[] = {"", "攻击", "防御", "血量", "速度"};
  return type > 0 && type < static_cast<int>(std::size(kNames)) ? kNames[type] : "";
}

std::string LeagueMonsterInfoMgr::PowerOf(const LeagueMonster& monster) {
  const auto row = XmlSysConfig::LeagueMonsterMagicalConfigs().Find(
      [&](auto& r) { return r->type == monster.type && r->level == monster.level; });
  if (!row) return "";
  // The rate is a fraction, so 0.05 is shown as 5%; the format drops trailing zeros.
  return fmt::format("提升成员战斗中队伍上阵角色[f21126]{:.15g}%[2f2117]的{}", row->rateAttribute * 100,
                     PowerName(row->type));
}
