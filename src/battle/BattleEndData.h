#pragma once
#include "engine/Rec.h"

struct TinyRole;

// What one unit did in a battle, for the statistics screen: Global->BATTLE_END_DATA.
struct BattleEndData : Counted {
  enum { DAMAGE = 1, HATRED, TREATMENT };
  BattleEndData(int id, bool left, Rec<TinyRole> looks, int what)
      : roleId(id), isLeft(left), tinyRole(std::move(looks)), type(what) {}

  int roleId;
  bool isLeft;
  Rec<TinyRole> tinyRole;
  int type;
  int64_t value = 0;
};
