/*
 * Builds a battle's line-ups, waves and lines in memory and makes them the current battle. Left
 * and Right put a unit into both the line-up and the newest wave, Act adds a line to that wave,
 * and NextWave opens another. hp_ follows the hit points through all lines and waves, while the
 * units keep those they began with. Start comes last, since it writes the outcome into the wave
 * that is then the newest.
 */
#include "battle/BattleSketch.h"

#include "battle/BattleInstance.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattlePosInfo.h"
#include "entities/BattleRecord.h"
#include "entities/BattleResult.h"
#include "entities/BattleTeam.h"
#include "entities/LevelAndExp.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"

// The left side has one line-up for the whole battle, the right side one for each wave. progressId
// is set before NextWave, which copies it into the wave.
BattleSketch::BattleSketch() : lineUps(New<BattlePosInfo>()) {
  lineUps->progressId = 77;
  lineUps->left.push_back(New<TeamPosInfo>());
  NextWave();
}

void BattleSketch::NextWave() {
  lineUps->right.push_back(New<TeamPosInfo>());
  auto wave = New<BattleField>();
  // Only the newest wave is terminal.
  if (!waves.empty()) waves.back()->terminal = false;
  // The left team is shared by all waves, so a unit that Left adds during the second wave stands
  // in the first one too.
  wave->left = waves.empty() ? New<BattleTeam>() : waves.back()->left;
  wave->right = New<BattleTeam>();
  wave->record = New<BattleRecord>();
  wave->record->leftWin = true;
  wave->wave = static_cast<int>(waves.size()) + 1;
  wave->progressId = lineUps->progressId;
  wave->terminal = true;
  wave->result = New<BattleResult>();
  wave->result->player = New<LevelAndExp>();
  wave->result->star = 3;
  wave->result->leftWin = true;
  waves.push_back(wave);
}

Attacker& BattleSketch::Left(int id, int64_t hp) { return Add(true, id, hp); }
Attacker& BattleSketch::Right(int id, int64_t hp) { return Add(false, id, hp); }

Attacker& BattleSketch::Add(bool left, int id, int64_t hp) {
  auto unit = New<Attacker>();
  unit->roleId = id;
  unit->isLeft = left;
  unit->isAlive = unit->isActive = true;
  unit->hp = unit->hpMax = hp;
  unit->roleInfo = New<TinyRole>();
  unit->roleInfo->modelId = id;
  // Spreads the units over 1 to 4: id 1001 gives 1001 % 4 + 1 = 2, and id 4 gives 1.
  unit->roleInfo->roleClass = id % 4 + 1;
  unit->roleInfo->element = id % 4 + 1;
  List<Attacker>& lineUp = (left ? lineUps->left[0] : lineUps->right.back())->attackers;
  // Read before the unit is added, so positions count from 0.
  unit->pos = lineUp.size();
  lineUp.push_back(unit);
  (left ? waves.back()->left : waves.back()->right)->attackerSnap.push_back(unit);
  // The id is the key: adding it again replaces the earlier unit here, though that one stays in
  // its line-up.
  units_[id] = unit;
  hp_[id] = hp;
  return *unit;
}

// Shows a unit as it stands after the changes so far. Below zero it shows 0 and counts as dead,
// while hp_ keeps the negative value. An id that was never added appears on the left with 0.
Rec<AttackerSnap> BattleSketch::Snap(int id, int skillId) {
  auto snap = New<AttackerSnap>();
  snap->roleId = id;
  snap->isLeft = units_.contains(id) ? units_[id]->isLeft : true;
  snap->hp = std::max<int64_t>(hp_[id], 0);
  snap->isAlive = snap->hp > 0;
  snap->anger = 20;
  snap->skillId = skillId;
  return snap;
}

BattleLine& BattleSketch::Act(int who, int skillId, std::vector<int> targets, int change) {
  auto line = New<BattleLine>();
  // Rounds count on through all waves.
  line->round = round_++;
  for (int target : targets) {
    // Healing stops at hpMax: a unit of 500 goes to 300 with -200, and then +400 gives 500, not
    // 700. Each target must have been added before, as its unit is read here.
    hp_[target] = std::min(hp_[target] + change, units_[target]->hpMax);
    auto effect = New<AttackEffect>();
    effect->attackerRoleId = who;
    effect->attackLeft = units_.contains(who) ? units_[who]->isLeft : true;
    effect->defenceRoleId = target;
    effect->defencerLeft = units_[target]->isLeft;
    effect->attackType = AttackEffect::TYPE_HIT;
    effect->magicId = skillId;
    if (change != 0) effect->hp.push_back(change);
    line->list.push_back(effect);
    Rec<AttackerSnap> snap = Snap(target, 0);
    snap->isHurt = change < 0;
    line->defencers.push_back(snap);
  }
  // With 0 for who, the line has no attacker. The snapshot is taken after the targets have
  // changed, so a unit that acts on itself shows its new hit points.
  if (who) line->attacker = Snap(who, skillId);
  waves.back()->record->list.push_back(line);
  return *line;
}

void BattleSketch::Start(int type, int gate) const {
  BattleInstance& battle = BattleInstance::Reset();
  battle.BATTLE_TYPE = static_cast<RoleExecuteType>(type);
  battle.BATTLE_POSINFO = lineUps;
  battle.BATTLE_FIELD = waves[0];
  battle.CURR_BATTLE_GATEID = gate;
  // Earlier waves keep the left victory that NextWave gave them.
  waves.back()->record->leftWin = leftWins;
}
