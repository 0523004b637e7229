#pragma once
#include "battle/CharactorState.h"

struct ICloseup;

// The unit takes its other form. When it begins, Runner_Shift::OnHitEnemy is called.
class CharactorState_Shift : public CharactorState {
 public:
  bool isShift = true;  // false: back to the normal form
  void Start() override;
  void OnDestroy() override;

 private:
  void RunAnim();
  void ShowCloseup();
  void Begin();
  void Shifting();
  void SetShowHideRole(bool show);
  bool isNewbie_ = false;
  Rec<ICloseup> closeup_;
};
