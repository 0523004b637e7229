#pragma once
#include <cstdint>

#include "battle/BattleTypes.h"
#include "engine/Callback.h"
#include "engine/PerRun.h"
#include "entities/Records.h"

// Starts battles that several screens start. What the server refuses is shown, and the screen stays.
//   BattleStart::Gate({.gateId = 12, .mode = PlayerCareer::MODE_ELITE, .helper = friendId});
namespace BattleStart {
struct GateFight {
  int gateId = 0, mode = 0;
  int64_t helper = 0;                               // the friend who helps, or nobody
  int pet = 0;                                      // the wild pet that is fought for, or none
  RoleExecuteType type = RoleExecuteType::PVE_WAR;  // says where the way back leads
  Callback<> leaving = {};                          // the fight begins: the last word to the screen
};
void Gate(GateFight fight);                                             // asks for it first
void Enter(const GateFight& fight, const Rec<BattlePosInfo>& lineUps);  // it was granted

// How many gates further the victory screen has led since the fight that was started on the map.
inline PerLogin<int> addGateId;
}  // namespace BattleStart
