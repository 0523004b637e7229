/*
 * Turns the play type text of a table row into the components that stage an attack or a skill. A
 * caller fetches a row with Of, then calls addState or addPresentation on a scene object, which
 * adds the matching component and returns it as its base type. Of hands out references into
 * constexpr tables, so a row stays valid for the whole run and holds no state of a fight.
 */
#include "battle/PlayTypes.h"

#include <algorithm>

#include "battle/AttackStates.h"
#include "battle/SkillCosts.h"
#include "battle/SkillStates.h"

namespace {
// Base is what the caller gets, T what is really added, so T has to derive from Base. Naming Base
// apart gives all entries of a column the same function type.
template <class Base, class T>
Ref<Base> Add(SceneObject& o) {
  return o.Add<T>();
}
constexpr auto Attack = &Add<CharactorState_Attack, CharactorState_Attack>;
constexpr auto InPlace = &Add<CharactorState_Attack, CharactorState_AttackNoBillistic>;
constexpr auto Link = &Add<CharactorState_Attack, CharactorState_AttackLink>;
constexpr auto Shoots = &Add<CharactorState_Attack, CharactorState_AttackBillistic>;
constexpr AttackPlay kAttacks[] = {
    {"1", Attack, 0.3f}, {"2", Attack, 0.1f},    {"3", Shoots, 1},       {"4", InPlace, 0.3f},
    {"5", Link, 0.3f},   {"6", Shoots, 1, true}, {"9", Shoots, 1, true},
};

constexpr auto Plain = &Add<BaseSkillCost, BaseSkillCost>;
constexpr auto Direct = &Add<BaseSkillCost, NotBallisticSkillCost>;
constexpr auto Volley = &Add<BaseSkillCost, BallisticSkillCost>;
constexpr auto Line = &Add<BaseSkillCost, LineBaillsticSkillCost>;
constexpr auto InTurn = &Add<BaseSkillCost, PluralBallisticSkillCost>;
constexpr auto Salvo = &Add<BaseSkillCost, MultiPluralBallisticSkillCost>;
constexpr auto Volleys = &Add<BaseSkillCost, RepeateSkillCost>;
constexpr auto Stands = &Add<CharactorState_Skill, CharactorState_Skill>;
constexpr auto ToOne = &Add<CharactorState_Skill, CharactorState_Skill_CloseCombat>;
constexpr auto ToAll = &Add<CharactorState_Skill, CharactorState_Skill_CloseCombatMore>;
// Traits are bits: row "5" has 1 | 2 | 4 = 7 and answers yes to each trait, while "9" has 4, and
// Is(OwnHits) gives 4 & 1 = 0.
constexpr SkillPlay kSkills[] = {
    {"", Plain, Stands},
    {"1", Direct, Stands},
    {"2", Volley, Stands, SkillPlay::OnEach, SkillPlay::OwnHits},
    {"3", Volley, Stands, SkillPlay::ByMagic, SkillPlay::OwnHits},
    {"4", Direct, Stands, SkillPlay::OnSide},
    {"5", InTurn, Stands, SkillPlay::NoHitEffect, SkillPlay::OwnHits | SkillPlay::OwnReactions | SkillPlay::EndsEarly},
    {"6", Plain, ToOne},
    {"7", Line, Stands},
    {"8", Plain, ToAll},
    {"9", Volleys, Stands, SkillPlay::OnEach, SkillPlay::EndsEarly},
    {"10", Volley, Stands},
    {"11", Salvo, Stands, SkillPlay::NoHitEffect, SkillPlay::OwnHits},
};

template <class Row, size_t N>
const Row& Find(const Row (&rows)[N], std::string_view playType) {
  // The whole text has to match, so "10" never finds "1". "7" is not in kAttacks and gets rows[0],
  // its row "1"; whatever stands first is therefore the default.
  const Row* row = std::ranges::find(rows, playType, &Row::playType);
  return row == std::end(rows) ? rows[0] : *row;
}
}  // namespace

const AttackPlay& AttackPlay::Of(std::string_view playType) { return Find(kAttacks, playType); }
const SkillPlay& SkillPlay::Of(std::string_view playType) { return Find(kSkills, playType); }
