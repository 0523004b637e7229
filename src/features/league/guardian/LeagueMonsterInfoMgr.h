#pragma once
#include <array>
#include <string>

#include "engine/PerRun.h"
#include "entities/LeagueMonster.h"
#include "entities/LeagueMonsterEquip.h"
#include "net/List.h"

// The guardian of the player's league as the server last told of it. Each step that raises it answers with the whole
// guardian, and the open panels fill themselves from here:
//   LeagueMonsterInfoMgr::instance->leagueMonster = reply;
struct LeagueMonsterInfoMgr {
  static PerLogin<LeagueMonsterInfoMgr> instance;

  Rec<LeagueMonster> leagueMonster;
  List<LeagueMonsterEquip> monsterEquips;  // kinds 7 to 10
  int64_t leagueId() const { return leagueMonster ? leagueMonster->leagueId : 0; }
  void updateSingleEquip(const Rec<LeagueMonsterEquip>& equip);

  static const std::array<const char*, 21> RebirthInfo;  // the grades' names
  static std::string PowerName(int type);                // 攻击 防御 血量 速度 for 1 to 4
  // By how much it strengthens the members' teams, as a sentence; empty when no row tells.
  static std::string PowerOf(const LeagueMonster& monster);
};
