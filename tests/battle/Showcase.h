#pragma once
#include "battle/BattleSketch.h"
#include "config/DbUtil.h"
#include "entities/AttackConst.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleTeam.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/SkillConst.h"
#include "entities/TinyRole.h"

// A battle in which everything happens once: each way to attack and to cast, healing, transforming, a summon, a dodge,
// protectors, buffs, settlements, a boss, three waves, the dead on both sides.
namespace Showcase {
constexpr int kSkill = 9000;  // and its play type: the skill's id
constexpr const char* kAttacks[] = {"1", "2", "3", "4", "5", "6", "9"};

// The tables that the game ships with, and a skill and an attacker of each play type.
inline void AddRows() {
  DbUtil::Entries entries = DbUtil::xmlBytes();
  auto skills = DbUtil::LoadConfig<SkillConst>();
  const Rec<SkillConst> model = skills->list[0];
  for (int type = 1; type <= 11; ++type) {
    auto row = New<SkillConst>(*model);
    row->id = kSkill + type;
    row->artPlayType = std::to_string(type);
    row->attackNumber = type % 3 + 1;
    row->targetCount = 3;
    row->artEffectBBone = "handR,skill_b_1;weaponBone,skill_b_1;handR,skill_b_1";
    skills->list.push_back(row);
  }
  auto attacks = DbUtil::LoadConfig<AttackConst>();
  for (int i = 0; i < 7; ++i)
    for (auto& row : attacks->list)
      if (row->id == i + 1) row->artPlayType = kAttacks[i];
  entries["SkillConst.xml"] = DbUtil::Encode(skills);
  entries["AttackConst.xml"] = DbUtil::Encode(attacks);
  DbUtil::SetArchive(std::move(entries));
}

inline BattleSketch Make() {
  BattleSketch battle;
  for (int id = 1; id <= 7; ++id) battle.Left(id, 5000).anger = id == 1 ? 100 : 0;
  for (int id : {1001, 1002, 1003}) battle.Right(id, 9000);

  auto pet = New<Attacker>(*battle.waves[0]->left->attackerSnap[0]);
  pet->roleId = 501;
  pet->roleInfo = New<TinyRole>(*pet->roleInfo);
  pet->roleInfo->modelId = 1009;
  battle.waves[0]->left->pet = pet;
  BattleLine& summon = battle.Act(1, kSkill + 1, {1001, 1002}, -50);
  summon.round = 0;
  summon.attacker->roleId = 9999;
  battle.Act(2, kSkill + 4, {1, 3}, 0).round = 0;  // a buff before the battle

  for (int id = 1; id <= 7; ++id) battle.Act(id, 1, {1001, 1002, 1003}, -10);
  for (int type = 1; type <= 11; ++type) {
    BattleLine& line = battle.Act(type % 7 + 1, kSkill + type, {1001, 1002, 1003}, -60);
    if (type == 11)
      for (auto& effect : line.list) effect->magicId = 9011 + effect->defenceRoleId % 2;
  }
  battle.Act(1001, 1, {2}, -100);
  battle.Act(1002, kSkill + 2, {2, 3}, -100);
  battle.Act(2, 2, {3}, 80);
  battle.Act(1, 900, {1002}, -20).list[0]->magicId = 1;
  battle.Act(1, 901, {}, 0);
  battle.Act(2, 3, {1001}, -5);
  battle.Act(0, 0, {1001}, -5).list[0]->attackType = AttackEffect::TYPE_POISON;
  battle.Act(1001, 1, {3}, 0).list[0]->attackType = AttackEffect::TYPE_DODGE;
  for (int skill : {1, kSkill + 1}) {  // 4 steps in for 5
    BattleLine& line = battle.Act(1001, skill, {5, 4}, -30);
    line.list[0]->attackType = AttackEffect::TYPE_BE_PROTECT;
    line.list[1]->attackType = AttackEffect::TYPE_PROTECT;
  }
  auto buff = New<RoleBuffEffectSnap>();
  buff->effectType = 7047, buff->ups = 3;
  battle.Act(3, 1, {1003}, -10).defencers[0]->buff = {buff, buff};
  battle.Act(1003, 1, {7}, -6000);  // 7 dies, and does not come along
  for (int id : {1001, 1002, 1003}) battle.Act(3, id == 1002 ? kSkill + 6 : 1, {id}, -9000);

  battle.NextWave();
  battle.Right(1010, 800).roleInfo->npcType = 1;
  battle.Act(4, kSkill + 1, {1010}, -300);
  battle.Act(1010, 1, {1}, -100);
  battle.Act(2, 1, {1010}, -600);

  battle.NextWave();
  battle.Right(1004, 100);
  battle.Right(1005, 100);
  battle.Act(5, kSkill + 8, {1004, 1005}, -200);
  return battle;
}
}  // namespace Showcase
