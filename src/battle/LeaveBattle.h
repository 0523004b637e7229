#pragma once
#include "engine/Routine.h"

// The way out of every battle, for result screens and the screen over the battle: all that belongs to it goes, and the
// screen that it was started from shows again, or the hub when that one is not there any more.
Routine LeaveBattle(bool won);
Routine LeaveBattleFor(const char* screen);  // by its controller's name
