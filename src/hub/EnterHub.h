#pragma once
#include "engine/Callback.h"

// The ways into the hub: after the login, after the first battle, and out of the newbie guide.
void EnterHub();  // loads the main scene with the hub, behind the loading screen
// The guide is over: the server is told, the player's place is outside it from now on, and a player with a single doll
// gets the guide's first team. `saved` runs when that has been stored, or at once.
void FinishGuide(Callback<> saved = {});
