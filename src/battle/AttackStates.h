#pragma once
#include "battle/CharactorState.h"

class BaseAttackConst;

// An ordinary attack: run to the target, strike, and tell the runner at the impact (Runner_Attack::OnAttckerHit). The
// runner puts the attacker back.
class CharactorState_Attack : public CharactorState {
 public:
  Ref<Charactor> target;
  AnimState attackState = AnimState::f_Hit;
  Rec<AttackConst> ac;  // how it looks; may be none
  float moveTime = 0.3f;

  void Start() override;
  void Update() override;
};

// Strikes from where it stands.
class CharactorState_AttackNoBillistic : public CharactorState_Attack {
 public:
};

// The same, with a line from the attacker to the target.
class CharactorState_AttackLink : public CharactorState_Attack {
 public:
};

// Something flies to the target.
class CharactorState_AttackBillistic : public CharactorState_Attack {
 public:
  // For the play types that hit all defenders of the line.
  void UseCustomHit(Rec<BattleLine> line, std::vector<Ref<Charactor>> defencers);
  Rec<BattleLine> bl;
  std::vector<Ref<Charactor>> defencerList;
};
