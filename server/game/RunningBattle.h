#pragma once
#include <functional>

#include "server/game/Battle.h"

namespace server {
// The running battle of a player, kept so that a client that lost its connection goes on. Any mode fights with it:
//   return RunningBattle::Begin(me, {.kind = "arena", .what = {enemy.id}, .own = Battle::LineUp(me),
//                                    .waves = {Battle::LineUp(enemy, false)}, .enemy = &enemy});
//   return RunningBattle(me, "arena", progressId).Next(1, petId, [&](BattleField& last) { Climb(me, last); });
class RunningBattle {
 public:
  struct Boost {  // by how many percent a side's fighters are stronger than they are
    int attack = 0, defence = 0, hp = 0, speed = 0;
  };
  struct Setup {
    std::string kind;
    List<int64_t> what = {};  // whatever the kind needs to know again: gate, mode, enemy
    Rec<TeamPosInfo> own = {};
    const Account* ally = nullptr;   // whose characters these are, where somebody fights in his place
    List<TeamPosInfo> waves = {};    // who waits, wave by wave
    const Account* enemy = nullptr;  // whose characters these are; none: monsters
    int enemyPet = 0;
    int longest = Battle::kLongest;  // rounds for each wave
    bool revives = false;            // a lost wave may be fought again, once
    Boost boost = {}, enemyBoost = {};
  };
  static Rec<BattlePosInfo> Begin(Account& me, const Setup& setup);
  static int64_t NewId(World& world);  // for a battle that only the server sees

  RunningBattle(Account& me, const std::string& kind, int64_t progressId);  // refuses if another one runs
  RunningBattle(Account& me, const std::string& kind);                      // where clients do not name it

  // A wave: the next one, or the last one again if its answer was lost. `ended` runs once, when the last wave is won or one is
  // lost; what it gives goes into the field's result.
  using Ended = std::function<void(BattleField& last)>;
  Rec<BattleField> Next(int wave, int petId, const Ended& ended);
  Rec<BattleField> Revive(const Ended& ended);

  // Enemies that learn: what they can do now, and how well they know their skill.
  void EnemiesAre(const Battle::Side& grown) { grown_ = grown; }

  int64_t What(int index) const { return index < what_.size() ? what_[index] : 0; }
  TeamPosInfo& Own() const;  // as they stand now
  TeamPosInfo& Enemies(int wave = 1) const;

 private:
  Rec<BattleField> Play(int wave, int petId, const Ended& ended);
  Account& me_;
  Rec<BattlePosInfo>& lineUps_;
  List<int64_t>& what_;
  List<int64_t>& rules_;  // enemy, his pet, rounds, revivals left, by how much both sides are stronger, ally
  Rec<BattleField>& wave_;
  Battle::Side grown_;
};
}  // namespace server
