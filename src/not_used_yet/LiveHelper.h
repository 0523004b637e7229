#pragma once
#include "engine/Rec.h"

struct BattleField;

// For whoever looks for a fault in a battle: writes a wave's record to the error log, line by line in words.
namespace LiveHelper {
void Dump(const BattleField& bf);
}
