#pragma once
#include "battle/CharactorState.h"

// A struck unit reacts. If its snapshot says that it is dead, CharactorState_Die takes over, also the report.
class CharactorState_Protect : public CharactorState {
 public:
  AnimState protectState = AnimState::f_HurtNormal;  // or miss, or none
  Rec<AttackerSnap> aks;                             // the unit after the line; may be none
  bool isShakeCamera = false;
  void Start() override;
};

class CharactorState_Die : public CharactorState {
 public:
  bool showDieFx = true;  // with voice and effect
  void Start() override;
};

// A healer's ordinary attack heals: at its hit Runner_OrdinaryTreat::PlayHit is called.
class CharactorState_OrdinaryTreat : public CharactorState {
 public:
  Ref<Charactor> target;
  Rec<AttackConst> ac;  // how it looks; may be none
  void Start() override;
};
