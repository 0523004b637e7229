#pragma once
#include <cstdint>
#include <string_view>

class Live;

// The kinds of battles, by their numbers in the protocol.
enum class RoleExecuteType {
  NONE,
  TEST,
  PVE_WAR,
  PVP_WAR,
  PVE_HANGING,
  PVE_PROP,
  PVE_PRO_REPAY,
  PVE_CHALLENGE,
  PVE_STARPVE,
  PVP_DEF,
  PVP_PROP_DEF,
  PVP_REV,
  PVP_REPLAY,
  PVP_PK,
  PVP_FREND_PK,
  PVP_PK_REPLAY,
  PVP_ROB,
  PVP_MATCH,
  PVE_LEAGUE_PATROL,
  PVP_LEAGUE_FRIEND,
  PVP_LEAGUE_DIPLOMATIC,
  PVP_LEAGUE_PROTECT_TERRITORY,
  PVP_LEAGUE_BOSS,
  PVE_LEAGUE_MINE_MONSTER,
  PVP_LEAGUE_MINE_DEFAULT_TEAM,
  PVP_LEAGUE_MINE_TEAM,
  SUPER_PVP_A,
  SUPER_PVP_B,
  SUPER_PVP_C,
  SUPER_PVP_REPLAY_A,
  SUPER_PVP_REPLAY_B,
  SUPER_PVP_REPLAY_C,
  LEAGUE_TRIAL_PVP_A,
  LEAGUE_TRIAL_PVP_B,
  LEAGUE_TRIAL_PVP_C,
  LEAGUE_TRIAL_PVP_REPLAY_A,
  LEAGUE_TRIAL_PVP_REPLAY_B,
  LEAGUE_TRIAL_PVP_REPLAY_C,
  PVE_DREAM_TOWER
};

// Where a battle's waves come from. What its function asks for goes to Live::SetBattleField.
struct BattleDriver {
  const char* name;
  void (*ask)(Live& live, int64_t id, int wave, int pet);
  enum Next {
    WaveAndPet,        // the running wave's id, the next wave's number, the pet
    WaveInsteadOfPet,  // the running wave's id, and the next wave's number in the pet's place
    AsFirst            // the same as for the first wave
  } next;
  bool plainEnd = false;  // ends with the result screen alone: no dialogue, no revival
};

// All that differs between the kinds of battles: one row for each.
struct BattleType {
  enum Class { NoClass, Test, PvE, PvP };  // how a wave ends; some names of types say otherwise

  RoleExecuteType type;
  const char* name;
  Class battleClass;
  const BattleDriver* driver;
  bool holdsFirstWave;                      // the battle has its first wave already, so nothing is asked for it
  bool isRePlay;                            // may be skipped
  bool isPlayAD;                            // the result screens offer an advertisement
  enum Chain { Single, Part, Last } chain;  // of three battles in a row: the first two end on the chain's own screen
  int buttons;                              // the victory screen's group of buttons
  const char* afterVictory;                 // the screen to reopen, by its controller's name; none: nothing is recorded
  const char* afterDefeat;

  // Nothing is fought: it only shows a battle that is over.
  bool OnlyReplays() const { return battleClass == PvP && holdsFirstWave; }
  static const BattleType& Of(RoleExecuteType type);
};
