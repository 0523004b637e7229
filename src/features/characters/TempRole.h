#pragma once
#include "net/List.h"

struct PlayerRole;
struct RoleConfig;

// One character in the lists of characters and of the collection book: her table row, and what the player has of her.
struct TempRole : Counted {
  Rec<RoleConfig> roleConfig;
  Rec<PlayerRole> role;  // none: not owned
  int roleId = 0, roleType = 0, roleClass = 0;
  int level = 1, rebirth = 0;
  int isHave = 0;
  bool isInBattle = false;  // stands in the attack line-up
};
