#include "battle/ConfigClass.h"

#include "config/XmlSysConfig.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleTeam.h"
#include "entities/FuncMall.h"
#include "entities/RoleBuffEffect.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/TinyRole.h"

namespace {
// The digits in some texts belong to them: the number font shows them as pictures.
constexpr std::pair<int, std::string_view> kAttackTexts[] = {
    {AttackEffect::TYPE_DODGE, "闪避"},    {AttackEffect::TYPE_CRIT, "暴2击2"},
    {AttackEffect::TYPE_CRIT_3, "暴2击2"}, {AttackEffect::TYPE_HITBACK, "反伤1"},
    {AttackEffect::TYPE_SHIELD, "吸伤3"},  {AttackEffect::TYPE_PARRY, "闪避"},
    {AttackEffect::TYPE_BRUN, "燃烧伤害"}, {AttackEffect::TYPE_POISON, "中毒伤害"},
};
constexpr std::pair<int, std::string_view> kBuffTexts[] = {
    {1, "中毒"}, {2, "眩晕"}, {3, "混乱"}, {4, "灼烧"}, {5, "冰冻"}};
constexpr const char* kAttributes[] = {"攻击1", "防御", "血量", "速度", "命中", "闪避", "暴2击2", "免爆"};  // by bit

template <size_t N>
std::string_view Find(const std::pair<int, std::string_view> (&texts)[N], int key) {
  for (auto [k, text] : texts)
    if (k == key) return text;
  return {};
}

// The element of a unit as text, as the wave's record tells it.
std::string ElementOf(const AttackerSnap& snap, const BattleField& bf) {
  const Rec<BattleTeam>& team = snap.isLeft ? bf.left : bf.right;
  if (team)
    for (const auto& unit : team->attackerSnap)
      if (unit->roleId == snap.roleId && unit->roleInfo) return std::to_string(unit->roleInfo->element);
  return "";
}
}  // namespace

AnimState ConfigClass::GetHurtAnim(int element) {
  switch (element) {
    case 1: return AnimState::f_HurtAir;
    case 2: return AnimState::f_HurtOutFall;
    default: return AnimState::f_HurtNormal;
  }
}

std::string_view ConfigClass::AttackTypeText(int attackType) { return Find(kAttackTexts, attackType); }
std::string_view ConfigClass::GetBuffText(const Rec<RoleBuffEffect>& buff) {
  return buff ? Find(kBuffTexts, buff->effectType) : "";
}
std::vector<TextType> ConfigClass::GetBuffText(const Rec<RoleBuffEffectSnap>& buff) {
  std::vector<TextType> texts;
  if (!buff) return texts;
  for (auto [bits, kind] : {std::pair(buff->ups, FlyType::UP), std::pair(buff->downs, FlyType::DOWN)})
    for (size_t i = 0; i < std::size(kAttributes); ++i)
      if (bits >> i & 1) texts.push_back({kAttributes[i], kind});
  return texts;
}

std::string_view ConfigClass::GetAttckText(const BattleLine& line, const BattleField& bf, const AttackerSnap& aks) {
  const auto row = XmlSysConfig::ShowFuncMall("FIGHTSTAR-" + ElementOf(*line.attacker, bf) + "-" + ElementOf(aks, bf));
  if (!row) return "";
  return row->price == 0 ? "克1制1" : row->price == 2 ? "被克2制2" : "";
}
