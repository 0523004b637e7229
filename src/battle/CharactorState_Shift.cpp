#include "battle/CharactorState_Shift.h"

void CharactorState_Shift::Start() {
  chara->ChangeModel(isShift);
  Finish();
}
