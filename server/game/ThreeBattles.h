#pragma once
#include "server/game/RunningBattle.h"

namespace server {
// A match of three battles in a row: the player's attack teams A, B and C against the defence teams of another. Who wins two of
// them has won. One that is left midway is lost.
//   f.On(&ReqSuperBattle::StartFightB, [](Account& me, int64_t enemy) { return ThreeBattles(me, "super").Start(1, enemy); });
//   f.On(&ReqSuperBattle::NextFightB, [](Account& me, int64_t id) { return ThreeBattles(me, "super").Next(1, id); });
class ThreeBattles {
 public:
  ThreeBattles(Account& me, const std::string& kind);

  Rec<BattlePosInfo> Start(int part, int64_t enemyId, const RunningBattle::Boost& boost = {},
                           const RunningBattle::Boost& enemyBoost = {});  // an id below 0: a team that nobody plays
  using Ended = std::function<void(BattleField& last, SuperPvpBattleInfo& match)>;
  // `ended` runs once, when the third battle is over.
  std::tuple<Rec<BattleField>, Rec<SuperPvpBattleInfo>> Next(int part, int64_t progressId, const Ended& ended = {});

  static bool HasWon(const SuperPvpBattleInfo& match) { return match.winTimes > match.failTimes; }

 private:
  Account& me_;
  std::string kind_;
  Rec<SuperPvpBattleInfo>& match_;
  int32_t& part_;  // that is fought next
};
}  // namespace server
