#pragma once
#include "engine/Rec.h"

struct LeagueDyamicInfo;
struct PlayerExtra;

// The player has logged in: takes over all that the game server told of him, after SetUserData. The login, pictures and
// tests go this way, so that all of them show the same player.
void PlayerArrives(const Rec<PlayerExtra>& extra, const Rec<LeagueDyamicInfo>& league);
