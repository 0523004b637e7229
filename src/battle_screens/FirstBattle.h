#pragma once
#include "ui/BaseController.h"

// A new player's first battle: recorded, with nothing to decide. It is made ready while the opening narration plays, and
// leads to the hub.
namespace FirstBattle {
bool Prepare();  // false: there is no such record
void Start();    // the narration has ended
void Leave();    // to the hub
// Where nobody shows the guide, the battle runs without it. Then the guide counts as taken, the player gets his first team,
// and the hub opens.
bool Alone();
void End();
}  // namespace FirstBattle
