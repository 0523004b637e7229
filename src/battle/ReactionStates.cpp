#include "battle/ReactionStates.h"

#include "entities/AttackerSnap.h"

void CharactorState_Protect::Start() {
  if (aks && !aks->isAlive) chara->Object().Add<CharactorState_Die>()->runner = runner;
  else Finish();
}
void CharactorState_Die::Start() { Finish(); }
void CharactorState_OrdinaryTreat::Start() { Finish(); }
