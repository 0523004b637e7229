#pragma once
#include <cstdint>

// The few numbers of the game that no table holds, in one place.
namespace server::Rules {
constexpr int kEnergySeconds = 360;  // for one point
constexpr int kEnergyOfLevelUp = 20;
constexpr int MaxEnergy(int level) { return 120 + level; }
int32_t ExpOfLevel(int level);  // that leads to the next one
}  // namespace server::Rules
