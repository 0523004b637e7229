#include "server/game/Rules.h"

#include "entities/LevelAndExp.h"
#include "entities/LvConst.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleBase.h"
#include "entities/RoleConfig.h"
#include "entities/TinyRole.h"
#include "server/game/Tables.h"

namespace server::Rules {
static Rec<LvConst> Level(int level) {
  const List<LvConst>& rows = XmlSysConfig::LvConstList();
  return level >= 1 && level <= rows.size() ? rows[level - 1] : New<LvConst>();
}
int32_t ExpOfLevel(int level) { return Level(level)->exp; }
int32_t ExpOfRoleLevel(int level) { return Level(level)->roleExp; }

static Rec<PlayerRoleAttr> Attributes(const RoleConfig& role, int level, int rebirth) {
  auto a = New<PlayerRoleAttr>();
  Rec<RoleBase> base =
      XmlSysConfig::RoleBaseList().Find([&](auto& row) { return row->level == level && row->rebirth == rebirth; });
  if (!base) return a;
  auto rated = [](int64_t value, int rate) { return static_cast<int32_t>(value * rate / 10000); };
  a->attack = rated(base->attack, role.attackRate), a->defence = rated(base->defence, role.defenceRate);
  a->maxhp = rated(base->maxhp, role.maxHpRate), a->speed = rated(base->speed, role.speedRate);
  a->hit = rated(base->hit, role.hitRate), a->hitRes = rated(base->hitRes, role.hitResRate);
  a->crit = rated(base->crit, role.critRate), a->critRes = rated(base->critRes, role.critResRate);
  a->fighting = 2 * a->attack + 2 * a->defence + static_cast<int32_t>(a->maxhp / 5) + 3 * a->speed;
  return a;
}

Rec<PlayerRole> MakeRole(int roleId, int level, int rebirth) {
  Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(roleId);
  if (!row) return {};
  auto role = New<PlayerRole>();
  role->roleId = roleId, role->level = level, role->rebirth = rebirth;
  role->levelMaxExp = ExpOfRoleLevel(level), role->angerMax = PlayerRole::MAX_ANGER;
  role->starType = row->starId, role->element = row->element, role->roleType = row->isMaster;
  role->skill1Level = role->skill2Level = role->skill3Level = role->skill4Level = 1;
  role->basicAttr = Attributes(*row, level, rebirth);
  role->attr = Attributes(*row, level, rebirth);
  return role;
}

Rec<LevelAndExp> GainRoleExp(PlayerRole& role, int64_t exp, int maxLevel) {
  auto told = New<LevelAndExp>();
  told->roleId = role.roleId, told->rebirth = role.rebirth;
  told->oldLevel = role.level, told->oldExp = role.exp, told->oldFullExp = role.levelMaxExp;
  role.exp += static_cast<int32_t>(exp);
  while (role.exp >= role.levelMaxExp && role.level < maxLevel) {
    role.exp -= role.levelMaxExp;
    role.levelMaxExp = ExpOfRoleLevel(++role.level);
  }
  role.exp = std::min(role.exp, role.levelMaxExp);
  if (role.level > told->oldLevel) {
    // What she has from equipment and skills stays on top of what grows.
    const Rec<PlayerRoleAttr> grown = Attributes(*XmlSysConfig::GetRoleConfig(role.roleId), role.level, role.rebirth);
    auto grow = [&](auto field) { (*role.attr).*field += (*grown).*field - (*role.basicAttr).*field; };
    grow(&PlayerRoleAttr::attack), grow(&PlayerRoleAttr::defence), grow(&PlayerRoleAttr::maxhp);
    grow(&PlayerRoleAttr::speed), grow(&PlayerRoleAttr::hit), grow(&PlayerRoleAttr::hitRes);
    grow(&PlayerRoleAttr::crit), grow(&PlayerRoleAttr::critRes), grow(&PlayerRoleAttr::fighting);
    role.basicAttr = grown;
  }
  told->newLevel = role.level, told->newExp = role.exp, told->newFullExp = role.levelMaxExp;
  return told;
}

Rec<PlayerRoleAttr> MonsterAttributes(const TinyRole& monster) {
  struct Rates {
    int attack, defence, maxhp, speed;
  };
  constexpr Rates kByClass[] = {{4000, 7000, 3600, 9000},
                                {4800, 6000, 3200, 9500},   // strikes
                                {3400, 9000, 4600, 8000},   // protects
                                {3700, 7500, 3600, 9200},   // supports
                                {3500, 7000, 3800, 8800}};  // heals
  constexpr int kBossAttack = 2, kBossHp = 6;
  const Rates& rates = kByClass[monster.roleClass < 5 ? monster.roleClass : 0];
  const bool boss = monster.npcType == 1;
  RoleConfig row;
  row.attackRate = rates.attack * (boss ? kBossAttack : 1), row.defenceRate = rates.defence;
  row.maxHpRate =
      rates.maxhp * (boss ? kBossHp : 1) * std::min(3 + monster.level, 10) / 10;  // the first ones are small
  row.speedRate = rates.speed;
  row.hitRate = row.hitResRate = row.critRate = row.critResRate = 8000;
  return Attributes(row, monster.level, monster.rebirth);
}
}  // namespace server::Rules
