#include "server/game/Rules.h"

#include "entities/LvConst.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleBase.h"
#include "entities/RoleConfig.h"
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
}  // namespace server::Rules
