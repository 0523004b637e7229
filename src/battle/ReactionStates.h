#pragma once
#include "battle/CharactorState.h"

struct AttackConst;
struct AttackerSnap;
struct ICloseup;

// A struck unit reacts. If its snapshot says that it is dead, CharactorState_Die takes over, also the report.
class CharactorState_Protect : public CharactorState {
 public:
  AnimState protectState = AnimState::f_HurtNormal;  // or miss, or none
  Rec<AttackerSnap> aks;                             // the unit after the line; may be none
  bool isShakeCamera = false;
  void Start() override;

 private:
  void Dodge();
  void OnOver();
};

// It falls and lies there; beaten enemies of the story are gone then. A boss falls in slow motion.
class CharactorState_Die : public CharactorState {
 public:
  bool showDieFx = true;  // with voice and effect
  void Start() override;

 private:
  void ShowDieFx();
  void Over();
  void ShowNextHead();
  Rec<ICloseup> closeup_;
};

// A healer's ordinary attack heals: at its hit Runner_OrdinaryTreat::PlayHit is called.
class CharactorState_OrdinaryTreat : public CharactorState {
 public:
  Ref<Charactor> target;
  Rec<AttackConst> ac;  // how it looks; may be none
  void Start() override;

 private:
  void Hit();
  void Over();
};
