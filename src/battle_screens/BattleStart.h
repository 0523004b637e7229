#pragma once
#include <cstdint>

#include "battle/BattleTypes.h"
#include "engine/Callback.h"
#include "engine/PerRun.h"
#include "net/List.h"

struct BattleBeforeLoadingController;
struct BattleField;
struct BattlePosInfo;
struct PlayerPet;
struct PvpFightInfo;
struct SuperPvpBattleInfo;

// Every battle begins here. What the starter does not name is empty, whatever the last battle was.
//   BattleStart::Enter({.type = RoleExecuteType::PVP_PK, .lineUps = lineUps});
namespace BattleStart {
struct Battle {
  RoleExecuteType type;                // its row in BattleTypes says all else: waves, buttons, the way back
  Rec<BattlePosInfo> lineUps = {};     // none: those of the wave
  int gate = 0, mode = 0;              // whose scene, fighters and dialogues it has
  Rec<BattleField> wave = {};          // the first one, for kinds that don't ask for it
  Rec<PvpFightInfo> opponent = {};     // for the result screens
  List<PlayerPet> lentPets = {};       // they come along instead of the own ones
  Rec<SuperPvpBattleInfo> match = {};  // of three battles, as far as it was fought
  int rank = 0;                        // the player's, which a replay does not change
  RoleExecuteType replayed = RoleExecuteType::NONE;  // the battle that is shown once more: the way back is its
};
void Enter(const Battle& battle);  // nothing, without line-ups and wave
// For a reply that brings the line-ups: ReqBattleArena().StartFight(On(this, BattleStart::As(type)), enemyId);
inline auto As(RoleExecuteType type) {
  return [type](const Rec<BattlePosInfo>& lineUps) { Enter({.type = type, .lineUps = lineUps}); };
}
Rec<BattleBeforeLoadingController> Prepare(const Battle& battle);  // for whoever goes there later

// A gate, which several screens start. What the server refuses is shown, and the screen stays.
//   BattleStart::Gate({.gateId = 12, .mode = PlayerCareer::MODE_ELITE, .helper = friendId});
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
