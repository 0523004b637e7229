/*
 * Finds what can be raised on a character by comparing prices from the configuration with the
 * player's gold and pack, and levels with the character's own. Nothing is spent or reserved here.
 * Each candidate is measured against the full amount of gold, so the entries of one list may
 * together cost more than the player has.
 */
#include "state/CostHelper.h"

#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/FuncMall.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleEquip.h"
#include "entities/RoleEquipConf.h"
#include "state/UserInstance.h"

namespace CostHelper {
int SkillCostByLevel(int level) {
  Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(FuncMall::SKILL_UP + std::to_string(level));
  return row ? row->price : -1;
}

std::vector<int> SkillCanUpgrade(const Rec<PlayerRole>& role) {
  const struct {
    int opensAtGrade, level;
  } skills[] = {{0, role->skill1Level}, {2, role->skill2Level}, {3, role->skill3Level}, {5, role->skill4Level}};
  std::vector<int> can;
  // The loop ends at the first skill whose grade is not reached, so the table must stay ascending
  // by grade. Grade 2 leaves skills 1 and 2.
  for (int i = 0; i < 4 && role->rebirth >= skills[i].opensAtGrade; ++i) {
    int level = skills[i].level, cost = SkillCostByLevel(level);
    // A cost below 1 also covers the -1 of a level without a price row.
    if (level < role->level && cost >= 1 && UserInstance::UserData()->gold >= cost) can.push_back(i + 1);
  }
  return can;
}

bool EquipCanUpgrade(const Rec<RoleEquipConf>& next) {
  if (!next || UserInstance::UserData()->gold < next->gold) return false;
  // At most the first two materials count, and an empty slot asks for nothing.
  for (int i = 0; i < std::min(next->upgrade.size(), 2); ++i)
    if (const Rec<Award>& material = next->upgrade[i])
      if (UserInstance::GetCountInPack(material->itemId) < material->num) return false;
  return true;
}

std::vector<int> EquipCanUpgrade(const Rec<PlayerRole>& role) {
  std::vector<int> can;
  for (const Rec<RoleEquip>& equip : UserInstance::instance->playerExtra->roleEquipList)
    if (equip && equip->roleId == role->roleId && equip->level < role->level &&
        EquipCanUpgrade(XmlSysConfig::RoleEquip(equip->type, equip->level)))
      can.push_back(equip->type);
  return can;
}
}  // namespace CostHelper
