#pragma once
#include "engine/Callback.h"

// Sharing a battle with friends for a reward, where the platform has that. One that is under way ignores another.
namespace Sharing {
// `back` runs when the player has come back from sharing, `reward` once the game is connected again.
void Start(Callback<> back, Callback<> reward);
void Remember(bool elite, int gateId);  // a victory at this gate has been shared
}  // namespace Sharing
