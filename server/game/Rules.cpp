/*
 * Works out what characters and monsters can do from the client's tables. Both go through
 * Attributes, which takes the base row of a level and rebirth and scales each value by a rate in
 * ten-thousandths. MakeRole has the rates from the character's own row, while MonsterAttributes
 * fills a row by class, level and boss. Fighting sums up the result in one number.
 */
#include "server/game/Rules.h"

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
  // Level 1 is row 0, so the rows must be in order of level. A level outside the table gets a
  // newly made record, never null, and callers can read it unchecked.
  return level >= 1 && level <= rows.size() ? rows[level - 1] : New<LvConst>();
}
int32_t ExpOfLevel(int level) { return Level(level)->exp; }
int32_t ExpOfRoleLevel(int level) { return Level(level)->roleExp; }

static Rec<PlayerRoleAttr> Attributes(const RoleConfig& role, int level, int rebirth) {
  auto a = New<PlayerRoleAttr>();
  Rec<RoleBase> base =
      XmlSysConfig::RoleBaseList().Find([&](auto& row) { return row->level == level && row->rebirth == rebirth; });
  // Without a base row the attributes stay as newly made, and no power is worked out.
  if (!base) return a;
  // A base of 1000 at rate 4800 gives 480. The product is 64 bits wide, as it can outgrow 32
  // before the division.
  auto rated = [](int64_t value, int rate) { return static_cast<int32_t>(value * rate / 10000); };
  a->attack = rated(base->attack, role.attackRate), a->defence = rated(base->defence, role.defenceRate);
  a->maxhp = rated(base->maxhp, role.maxHpRate), a->speed = rated(base->speed, role.speedRate);
  a->hit = rated(base->hit, role.hitRate), a->hitRes = rated(base->hitRes, role.hitResRate);
  a->crit = rated(base->crit, role.critRate), a->critRes = rated(base->critRes, role.critResRate);
  a->fighting = Fighting(*a);
  return a;
}

int32_t Fighting(const PlayerRoleAttr& a) {
  const float body = static_cast<float>(a.attack) / 3 + static_cast<float>(a.defence) / 7 +
                     static_cast<float>(a.maxhp) / 80 + static_cast<float>(a.speed) / 3;
  // The fractions are added before they are cut: attack 100, defence 70, maxhp 800 and speed 30
  // give 33.3 + 10 + 10 + 10, so 63 if the rest is 0. The result is at least 1.
  return static_cast<int32_t>(std::max(1., 0. + a.hit + body + a.hitRes + a.crit + a.critRes));
}

Rec<PlayerRole> MakeRole(int roleId, int level, int rebirth) {
  Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(roleId);
  if (!row) return {};
  auto role = New<PlayerRole>();
  role->roleId = roleId, role->level = level, role->rebirth = rebirth;
  role->levelMaxExp = ExpOfRoleLevel(level);
  role->starType = row->starId, role->element = row->element, role->roleType = row->isMaster;
  role->skill1Level = 1;  // the step to a grade that opens another one brings its first level
  role->skill2Level = rebirth >= 2, role->skill3Level = rebirth >= 3, role->skill4Level = rebirth >= 5;
  role->basicAttr = Attributes(*row, level, rebirth);
  // Worked out again to get a second record, so that a change to attr leaves basicAttr alone.
  role->attr = Attributes(*row, level, rebirth);
  return role;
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
  // The first ones are small. From level 15 on they outgrow a team that only gains levels.
  const int small = std::min(3 + monster.level, 10) * 10;
  // In percent, like the one above: 125 at level 20, 255 at level 50.
  const int grown = 100 + 5 * std::clamp(monster.level - 15, 0, 30) + std::max(0, monster.level - 45);
  RoleConfig row;
  row.attackRate = rates.attack * (boss ? kBossAttack : 1) * grown / 100, row.defenceRate = rates.defence;
  // A boss of class 0 at level 2 gets 3600 * 6 * 50 / 100 = 10800.
  row.maxHpRate = rates.maxhp * (boss ? kBossHp : 1) * small / 100 * grown / 100;
  row.speedRate = rates.speed;
  row.hitRate = row.hitResRate = row.critRate = row.critResRate = 8000;
  return Attributes(row, monster.level, monster.rebirth);
}
}  // namespace server::Rules
