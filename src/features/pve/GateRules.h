#pragma once
#include "engine/Callback.h"
#include "state/ChapterRules.h"

// Ways to a gate, for all features that name one.
namespace ChapterHelper {
// Opens the screen of gates at this one. False: it cannot be reached yet, and the player was told.
bool GotoFB(int gateId, bool isElite);
// For who shall win some gates: the chapter that the hub opens, or the last one whose elite gates are open.
void GoToGates(bool isElite);
// Today's elite tries are used up: offers new ones for diamonds, or a higher VIP level when there are no more today.
void ResetEliteTimesOrUpgradeVip(int gateId, Callback<> reset);
}  // namespace ChapterHelper
