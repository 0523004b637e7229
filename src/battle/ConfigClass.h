#pragma once
#include "battle/AnimState.h"
#include "battle/TextType.h"
#include "net/List.h"

struct AttackerSnap;
struct BattleField;
struct BattleLine;
struct RoleBuffEffect;
struct RoleBuffEffectSnap;

// What runners and presentations look up: how a struck unit moves, and which text an effect shows.
namespace ConfigClass {
AnimState GetHurtAnim(int element);
std::string_view AttackTypeText(int attackType);  // empty: none
std::string_view GetBuffText(const Rec<RoleBuffEffect>& buff);
std::vector<TextType> GetBuffText(const Rec<RoleBuffEffectSnap>& buff);  // one for each attribute that rises or falls
// Whether the attacker's element has the better of this unit's: "克1制1", "被克2制2" or empty.
std::string_view GetAttckText(const BattleLine& line, const BattleField& bf, const AttackerSnap& aks);
}  // namespace ConfigClass
