#pragma once
#include <map>
#include <vector>

#include "engine/Rec.h"

struct Attacker;
struct AttackerSnap;
struct BattleField;
struct BattleLine;
struct BattlePosInfo;

// Writes a battle's records in few words, as the server would send them: for tests, pictures and benchmarks.
//   BattleSketch battle;
//   battle.Left(1), battle.Left(2), battle.Right(1001, 500);
//   battle.Act(1, 1, {1001}, -200);        // unit 1 attacks: skill 1
//   battle.NextWave(), battle.Right(1002);
// Units have the ids of their models; those above 1000 stand on the right.
class BattleSketch {
 public:
  BattleSketch();
  Attacker& Left(int id, int64_t hp = 1000);
  Attacker& Right(int id, int64_t hp = 1000);
  // One line: who acts, with which skill, on whom, and how each one's hit points change.
  BattleLine& Act(int who, int skillId, std::vector<int> targets, int change);
  void NextWave();

  Rec<BattlePosInfo> lineUps;
  std::vector<Rec<BattleField>> waves;
  bool leftWins = true;
  void Start(int type, int gate = 1) const;  // makes it the current battle

 private:
  Attacker& Add(bool left, int id, int64_t hp);
  Rec<AttackerSnap> Snap(int id, int skillId);
  std::map<int, Rec<Attacker>> units_;
  std::map<int, int64_t> hp_;
  int round_ = 1;
};
