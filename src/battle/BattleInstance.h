#pragma once
#include <string>

#include "battle/BattleTypes.h"
#include "engine/PerRun.h"
#include "engine/Rec.h"
#include "net/List.h"

struct ArenaTopChange;
struct BattleField;
struct BattlePosInfo;
struct PlayerPet;
struct PvpFightInfo;
struct SuperPvpBattleInfo;

// The battle that is about to run, runs, or has just run. BattleStart::Enter makes it new for each battle; the battle scene
// and the result screens read it.
class BattleInstance {
 public:
  static PerRun<BattleInstance> instance;
  static BattleInstance& Reset() { return *instance = BattleInstance(); }

  int64_t BattleId = 0;
  Rec<BattleField> BATTLE_FIELD;      // the first wave, where the mode supplies it; later the one being played
  Rec<BattlePosInfo> BATTLE_POSINFO;  // the line-ups at the start
  bool IsGuideLoading = false;
  int PVP_LEVEL = 10;
  int CURR_BATTLE_GATEID = -1;
  int CURR_BATTLE_MODEL = 0;          // of a gate: 0 ordinary, above that elite
  std::string BATTLE_SCENE_ID = "1";  // the scene is "Fight_" and this
  std::string BATTLE_SCENE_BGM;       // the gate's own sound
  RoleExecuteType BATTLE_TYPE = RoleExecuteType::NONE;
  RoleExecuteType replayed = RoleExecuteType::NONE;  // the kind of the battle that is shown once more
  Rec<PvpFightInfo> PVP_FIGHT_INFO;                  // the opponent, for the result screens

  List<PlayerPet> helpPlayerPet;  // the pets that come along in a battle of the star board; none: the own ones

  // What came beside the last wave, for the result screens.
  Rec<ArenaTopChange> arenaTopChane;
  Rec<SuperPvpBattleInfo> superPvpBattleInfo;

  static Rec<BattleField>& Field() { return instance->BATTLE_FIELD; }
  static Rec<BattlePosInfo>& PosInfo() { return instance->BATTLE_POSINFO; }
  static const BattleType& Type() { return BattleType::Of(instance->BATTLE_TYPE); }
  // Whose way back it has: a battle that is shown once more leads where it would have led.
  static const BattleType& WayBack() {
    return instance->replayed == RoleExecuteType::NONE ? Type() : BattleType::Of(instance->replayed);
  }
  static bool IsPVE() { return Type().battleClass == BattleType::PvE; }
  static bool IsPVP() { return Type().battleClass == BattleType::PvP; }
  static bool IsRePlay();
  static bool IsPlayAD() { return Type().isPlayAD; }

  // The start line-ups of a recorded wave, for replays.
  static Rec<BattlePosInfo> CreatBattlePosInfo(const Rec<BattleField>& bf);
};
