/*
 * Sets a player's opening values, from level and money to the energy price of a gate and the size
 * of his teams, with one row of kStart for each kind of start.
 */
#include "server/game/Feature.h"
#include "server/game/Rules.h"

// What a player begins with.
namespace server {
namespace {
struct Start {
  int level, vip, gold, diamond, power, energy;
};
// Prepare uses the value of Prepared as the index, so the rows must stand in the order of that
// enum.
constexpr Start kStart[] = {{1, 0, 10000, 100, 0, 121},
                            {60, 6, 8'000'000, 30000, 480000, Rules::MaxEnergy},
                            {60, 6, 8'000'000, 30000, 480000, Rules::MaxEnergy},
                            {120, 9, 30'000'000, 60000, 900000, Rules::MaxEnergy}};

void Prepare(Account& me, Prepared as) {
  const Start& start = kStart[static_cast<int>(as)];
  Player& p = *me.player;
  p.level = start.level, p.vipLevel = start.vip, p.gold = start.gold, p.diamond = start.diamond;
  p.power = start.power;
  p.serverId = 1, p.head = 1, p.friendCountMax = 50;
  p.energy = start.energy, p.engeryRecover = Rules::kEnergySeconds;
  p.lastEnergyRecoverTime = p.serverTime = World::Now();
  p.levelMaxExp = Rules::ExpOfLevel(p.level);

  PlayerExtra& x = *me.extra;
  // The Prepare of Collection.cpp writes up to six rIds by index, so the lists need their size
  // before it runs.
  x.playerDefaultRole->rIds.resize(6), x.playerDefaultRole->gIds.resize(6);
  x.playerDefendRole->rIds.resize(6);
  x.gameWorldConfig->vitNormal = 6, x.gameWorldConfig->vitElite = 12, x.gameWorldConfig->eliteDaily = 3;
}

const Feature player([](Functions&) {}, Prepare, -100);  // the features build on it
}  // namespace
}  // namespace server
