#pragma once
#include "battle/CharactorState.h"

struct AttackConst;
class BaseAttackConst;
struct BattleLine;

// An ordinary attack: run to the target, strike, and tell the runner at the impact (Runner_Attack::OnAttckerHit). The
// runner puts the attacker back. An attack whose clip never ends is over after some seconds.
class CharactorState_Attack : public CharactorState {
 public:
  Ref<Charactor> target;
  AnimState attackState = AnimState::f_Hit;
  Rec<AttackConst> ac;  // how it looks; may be none
  float moveTime = 0.3f;

  void Start() override;
  void Update() override;
  void OnDestroy() override;

 protected:
  virtual void RunAnim();   // once the guide lets it
  virtual void Launch() {}  // of those that strike from where they stand: the strike is released
  void StrikeHere();
  void Hit();  // the impact
  void Over();
  Ref<BaseAttackConst> bac;  // its effects

 private:
  void OnMoveOnAttackPosition();
  void Begin();
  void GuiderTap();
  bool guiderEnabled_ = false;
  bool strikesHere_ = false, isOver_ = false;
  float noBackTime_ = 0;
};

// Strikes from where it stands.
class CharactorState_AttackNoBillistic : public CharactorState_Attack {
 protected:
  void RunAnim() override { StrikeHere(); }
  void Launch() override { Hit(); }
};

// The same, with a line from the attacker to the target.
class CharactorState_AttackLink : public CharactorState_Attack {
 protected:
  void RunAnim() override { StrikeHere(); }
  void Launch() override;
};

// Something flies to the target.
class CharactorState_AttackBillistic : public CharactorState_Attack {
 public:
  // For the play types that hit all defenders of the line.
  void UseCustomHit(Rec<BattleLine> line, std::vector<Ref<Charactor>> defencers);

 protected:
  void RunAnim() override { StrikeHere(); }
  void Launch() override;

 private:
  void LaunchByMagic();
  void Arrived();
  void HitAll();
  Rec<BattleLine> bl_;
  std::vector<Ref<Charactor>> defencerList_;
};
