/*
 * Builds the parts of a battle result that need no battle.
 */
#include "server/features/challenges/Victory.h"

#include "server/game/Growth.h"

void server::Victory::ShowTeam(Account& me, const TeamPosInfo& own, BattleResult& result) {
  const Player& p = *me.player;
  LevelAndExp& mine = *result.player;
  mine.oldLevel = mine.newLevel = p.level, mine.oldExp = mine.newExp = p.exp;
  mine.oldFullExp = mine.newFullExp = p.levelMaxExp;
  // A gain of 0 yields the entry without raising anyone. Characters the player no longer has are
  // passed over.
  for (const Rec<Attacker>& fighter : own.attackers)
    if (auto role = Growth::RoleOf(me, fighter->roleId)) result.roles.push_back(Growth::GainExp(me, *role, 0));
}

Rec<BattleField> server::Victory::AtOnce() {
  auto field = New<BattleField>();
  field->terminal = true;
  field->record = New<BattleRecord>(), field->record->leftWin = true;
  field->result = New<BattleResult>(), field->result->leftWin = true;
  // ShowTeam writes into this record without a null check.
  field->result->player = New<LevelAndExp>();
  return field;
}
