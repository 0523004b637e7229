#pragma once
#include "battle/BattleInstance.h"
#include "engine/PerRun.h"

// Matches of three battles in a row, A, B and C: the one that runs, and what a replay goes on with.
//   SuperPvpBattleMgr::superPvpBattleMgr().Replay({.enemy = report->defendId, .first = …, .second = …}, rank);
class SuperPvpBattleMgr {
 public:
  static SuperPvpBattleMgr& superPvpBattleMgr();

  // As the server last told it.
  Rec<SuperPvpBattleInfo>& superPvpBattleInfo() const { return BattleInstance::instance->superPvpBattleInfo; }

  struct SuperPvpReplay {
    int64_t defendId = 0, battleId = 0;
  };
  void initSecondReplay(int64_t defendId, int64_t battleId) { superPvpReplayFirst = {defendId, battleId}; }
  void initThirdReplay(int64_t defendId, int64_t battleId) { superPvpReplayTwo = {defendId, battleId}; }
  const SuperPvpReplay& GetSecondSuperPvpReplay() const { return superPvpReplayFirst; }
  const SuperPvpReplay& GetThirdSuperPvpReplay() const { return superPvpReplayTwo; }

  struct Match {
    int64_t enemy, first, second;  // the stored battles A and B; B names C
    std::string enemyName = {};
  };
  // Plays a stored match from its first battle on. The rank is the player's now.
  void Replay(const Match& match, int rank, RoleExecuteType first = RoleExecuteType::SUPER_PVP_REPLAY_A);

 private:
  SuperPvpReplay superPvpReplayFirst, superPvpReplayTwo;
};
