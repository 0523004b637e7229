#pragma once
#include "engine/Component.h"

// Sharing a battle with friends for a reward, where the platform has that.
namespace Sharing {
// `back` runs when the player has come back from sharing, `reward` when the game is connected again; both while the view
// lives. One that is under way ignores another.
void Start(Callback<> back, Callback<> reward, Component& view);
void Remember(bool elite, int gateId);  // a victory at this gate has been shared
}  // namespace Sharing
