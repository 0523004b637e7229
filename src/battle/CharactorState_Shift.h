#pragma once
#include "battle/CharactorState.h"

// The unit takes its other form. When it begins, Runner_Shift::OnHitEnemy is called.
class CharactorState_Shift : public CharactorState {
 public:
  bool isShift = true;  // false: back to the normal form
  void Start() override;
};
