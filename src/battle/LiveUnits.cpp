/*
 * Carries the snapshots of a line over to the units on stage. UpdateChara takes one line apart and
 * hands each snapshot to UpdateHp, for life, death and anger, and to UpdateCharaBuff, for the
 * buffs. ApplyRest does it in short for lines that are not played. All of them find their unit
 * through GetChara, and a snapshot whose unit is not on stage is passed over.
 */
#include "battle/Live.h"
#include "battle/MoveStates.h"
#include "battle/ReactionStates.h"
#include "battle/Runners.h"
#include "engine/draw3d/Animator.h"
#include "engine/Layers.h"
#include "entities/AttackEffect.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleRecord.h"
#include "entities/RoleBuffEffectSnap.h"

// The units on stage follow the snapshots that each line carries.

// --- Who is meant. Units are told apart by their id and their side.

Ref<Charactor> Live::GetChara(int roleId, bool left) const {
  // A side may have no team yet, and a team may have empty places; both end in an empty reference,
  // which callers have to test.
  if (const Ref<Team>& team = teams[left ? 0 : 1])
    for (const Ref<Charactor>& unit : team->charactors)
      if (unit && unit->roleId == roleId) return unit;
  return {};
}
Ref<Charactor> Live::GetChara(const Rec<AttackerSnap>& snap) const {
  return snap ? GetChara(snap->roleId, snap->isLeft) : nullptr;
}
Ref<Charactor> Live::GetChara(const Rec<AttackEffect>& effect) const {
  return effect ? GetChara(effect->defenceRoleId, effect->defencerLeft) : nullptr;
}
Ref<Charactor> Live::GetCharaByModel(int modelId, bool left) const {
  if (const Ref<Team>& team = teams[left ? 0 : 1])
    for (const Ref<Charactor>& unit : team->charactors)
      if (unit && unit->ModelId() == modelId) return unit;
  return {};
}
// The result has the length and order of the snapshots, with an empty reference for each unit not
// found, so indexes match.
std::vector<Ref<Charactor>> Live::GetChara(const List<AttackerSnap>& snaps) const {
  std::vector<Ref<Charactor>> units;
  for (const auto& snap : snaps) units.push_back(GetChara(snap));
  return units;
}

// --- What a line brings

void Live::UpdateChara(const BattleLine& line, Runner* runner, bool updateAnger) {
  // Without an attacker there is no snapshot of one, and the line's effects change the hit points
  // of those struck directly.
  if (line.attacker) {
    UpdateHp(line.attacker, runner, updateAnger);
    UpdateCharaBuff(line.attacker);
  } else
    for (const auto& effect : line.list) UpdateAttackEffect(effect);
  for (const auto* snaps : {&line.subAttacker, &line.defencers})
    for (const auto& snap : *snaps) {
      UpdateCharaBuff(snap);
      UpdateHp(snap, runner, updateAnger);
    }
}

void Live::UpdateHp(const Rec<AttackerSnap>& snap, Runner* runner, bool updateAnger) {
  const Ref<Charactor> unit = GetChara(snap);
  if (!unit) return;
  if (snap->isAlive) {
    // Alive in the snapshot but lying in its death animation: the unit has been revived.
    if (unit->animator && unit->animator->Is("f_Die"))  // it gets up and walks back
      unit->Object().Add<CharactorState_MoveTo>()->toPos = unit->stagePosition->Position();
    unit->SetHp(snap->hp, snap->maxhp);
    // Anger comes in hundredths: 50 is shown as 0.5.
    if (updateAnger) unit->SetAnger(static_cast<float>(snap->anger) / 100);
  } else if (!dynamic_cast<Runner_Skill*>(runner) && !unit->Get<CharactorState_Die>()) {
    // (A skill's presentation shows the death itself.)
    unit->Object().Add<CharactorState_Die>()->runner = runner;
  }
}

void Live::UpdateCharaBuff(const Rec<AttackerSnap>& snap) {
  const Ref<Charactor> unit = GetChara(snap);
  if (!unit) return;
  // Set for the dead as well, whereas UpdateHp sets hit points only for the living.
  unit->SetHp(snap->hp, snap->maxhp);
  unit->CheckSpecialBuff(snap->buff);
  // A buff whose attributes alone have changed is neither added nor removed.
  auto lacks = [](const List<RoleBuffEffectSnap>& buffs, int type) {
    return std::ranges::none_of(buffs, [&](const auto& b) { return b && b->effectType == type; });
  };
  // Both loops compare with the buffs as they were before this line, while AddBuff and RemoveBuff
  // work on the unit. With types 3 and 5 before and 5 and 7 in the snapshot, 7 is added, 3 removed
  // and 5 left alone. Two new buffs of the same type are both added.
  const List<RoleBuffEffectSnap> before = unit->roleBuffList;
  for (const auto& buff : snap->buff)
    if (buff && lacks(before, buff->effectType)) unit->AddBuff(buff);
  for (const auto& buff : before)
    if (lacks(snap->buff, buff->effectType)) unit->RemoveBuff(buff);
}

void Live::UpdateAttackEffect(const Rec<AttackEffect>& effect) {
  const Ref<Charactor> unit = GetChara(effect);
  // An effect without numbers changes nothing.
  if (unit && !effect->hp.empty()) unit->ChangeHp(static_cast<float>(effect->hp[0]));
}

// What the lines that are skipped leave of each unit. All else follows from the next wave's lines.
void Live::ApplyRest() {
  std::map<std::pair<int, bool>, Rec<AttackerSnap>> last;
  for (int i = std::max(roundIndex, 0); bf->record && i < bf->record->list.size(); ++i) {
    const BattleLine& line = *bf->record->list[i];
    List<AttackerSnap> snaps = line.defencers;
    snaps.Add(line.subAttacker);
    // Put in last, so the attacker's own snapshot prevails if the same unit stands in another list
    // of this line.
    if (line.attacker) snaps.push_back(line.attacker);
    for (const auto& snap : snaps) last[{snap->roleId, snap->isLeft}] = snap;
  }
  // A dead unit gets 0 whatever its snapshot says. No death is played and no buff is changed here.
  for (const auto& [who, snap] : last)
    if (const Ref<Charactor> unit = GetChara(snap)) unit->SetHp(snap->isAlive ? snap->hp : 0, snap->maxhp);
}

void Live::UpdateHpBarPos() {
  for (const Ref<Team>& team : teams)
    if (team)
      for (const Ref<Charactor>& unit : team->charactors)
        if (unit) unit->UpdateTk2dUiPosition();
}

// The units stay active and only change their layer, with all their children; whether they are
// seen depends on the layers that a camera draws.
void Live::ShowOthers(const Ref<Charactor>& unit, bool show) {
  for (const Ref<Team>& team : teams)
    if (team)
      for (const Ref<Charactor>& other : team->charactors)
        if (other && other != unit) other->Object().SetLayerOfTree(show ? Layers::Default : Layers::fx);
}

// What a unit does is held by its CharactorState components, so removing them all stops it in any
// state.
void Live::ClearChara(Charactor& chara) {
  if (chara.eventListener) chara.eventListener->ClearAllEvent();
  for (const Ref<CharactorState>& state : chara.Object().GetAll<CharactorState>()) state->Destroy();
}
