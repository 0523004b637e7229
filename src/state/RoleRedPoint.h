#pragma once
#include <vector>

#include "engine/Rec.h"

struct PlayerRole;

// Shows at one of the player's characters that she can grow right now with what the player has.
struct RoleRedPoint : Counted {
  Rec<PlayerRole> role;
  bool isShowFashionRedPoint = false;     // garments
  bool isShowHenshinRedPoint = false;     // transformation
  bool isShowChangelifeRedPoint = false;  // the next grade
  std::vector<int> equipRedPoint;         // kinds of equipment
  std::vector<int> skillRedPoint;         // skills 1 to 4

  bool isShowSkillRedPoint() const { return !skillRedPoint.empty(); }
  bool isShowPoint() const {
    return isShowFashionRedPoint || isShowHenshinRedPoint || isShowChangelifeRedPoint || !equipRedPoint.empty() ||
           isShowSkillRedPoint();
  }

  void UpdateHenshinRedPoint();
  void UpdateChangelifeRedPoint();
  void UpdateEquipRedPoint();
  void UpdateSkillRedPoint();
  void UpdateCosts();  // all but the transformation: when gold or the bag have changed
  void UpdateAll();
};
