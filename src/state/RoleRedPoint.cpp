/*
 * Works out which upgrades a character can afford and keeps the answers in its own fields until
 * the next update. Role and user data must be present, since the updates dereference them
 * unchecked.
 */
#include "state/RoleRedPoint.h"

#include "config/ItemIds.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/FuncMall.h"
#include "entities/PlayerRole.h"
#include "state/CostHelper.h"
#include "state/UserInstance.h"

void RoleRedPoint::UpdateHenshinRedPoint() {
  isShowHenshinRedPoint =
      role->level >= PlayerRole::SHAPE_SHIFTING_LEVEL && !role->shapeShifting && UserInstance::UserData()->gold > 999;
}

void RoleRedPoint::UpdateChangelifeRedPoint() {
  // Cleared first, so that each early return below leaves the mark hidden.
  isShowChangelifeRedPoint = false;
  constexpr int kLastGradeWithPoint = 19;
  if (role->rebirth > kLastGradeWithPoint) return;
  Rec<FuncMall> cost = XmlSysConfig::ShowFuncMall(FuncMall::JINJIE + std::to_string(role->rebirth));
  if (!cost) return;
  auto parts = Texts::Split(cost->extra, ",");  // her cards, stars of her kind, gold, stones
  if (parts.size() < 3) return;
  // A row with three parts asks for no stones.
  const int stones = parts.size() > 3 ? Texts::ToInt(parts[3]) : 0;
  auto cards = Texts::Parse<int>(parts[0]), stars = Texts::Parse<int>(parts[1]), gold = Texts::Parse<int>(parts[2]);
  // A part that doesn't parse, or a gold price of 0, shows no mark.
  if (!cards || !stars || !gold || *gold == 0) return;
  // Item ids are computed: roleId 12 has its cards under 3120, and starType 2 its stars under
  // 7010.
  isShowChangelifeRedPoint = UserInstance::GetCountInPack(role->roleId * 10 + 3000) >= *cards &&
                             UserInstance::GetCountInPack(role->starType * 10 + 6990) >= *stars &&
                             UserInstance::GetCountInPack(ItemIds::kGradeStone) >= stones &&
                             UserInstance::UserData()->gold >= *gold;
}

void RoleRedPoint::UpdateEquipRedPoint() { equipRedPoint = CostHelper::EquipCanUpgrade(role); }
void RoleRedPoint::UpdateSkillRedPoint() { skillRedPoint = CostHelper::SkillCanUpgrade(role); }

void RoleRedPoint::UpdateCosts() {
  UpdateChangelifeRedPoint();
  UpdateEquipRedPoint();
  UpdateSkillRedPoint();
}
void RoleRedPoint::UpdateAll() {
  UpdateHenshinRedPoint();
  UpdateCosts();
}
