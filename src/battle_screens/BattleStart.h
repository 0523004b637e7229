#pragma once
#include <cstdint>

// Starts battles that several screens start.
namespace BattleStart {
// The fight at a gate, with a friend's help or none (0). What the server refuses is shown, and the screen stays.
void Gate(int gateId, int mode, int64_t helper);
}  // namespace BattleStart
