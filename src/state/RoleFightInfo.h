#pragma once
#include <cstdint>

#include "engine/Rec.h"

struct PlayerRole;
struct RelationConf;

// A working copy of one character's battle figures, from which the client computes her fighting power: her own figures
// first, then the bonuses of the bonds that are active in her team, one after the other.
struct RoleFightInfo : Counted {
  RoleFightInfo() = default;
  explicit RoleFightInfo(const PlayerRole& role);
  void checkFighting();                                  // computes the power again
  void multiplyMerge(const RelationConf& relationConf);  // adds a bond's bonus

  int32_t fighting = 0;  // never below 1 once it was computed
  int32_t attack = 0, defence = 0;
  int64_t maxhp = 0;
  int32_t speed = 0, hit = 0, hitRes = 0, crit = 0, critRes = 0;
};
