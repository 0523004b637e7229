#pragma once
#include "battle/CharactorState.h"

// Shows up at its place. Reports to Over.
class CharactorState_GoInStage : public CharactorState {
 public:
  Callback<Charactor&> Over;
  void Start() override;

 protected:
  void TakePlace();
  void OnMoveInStage();
};
// Runs in from behind its place.
class CharactorState_GoInStageOfPVP : public CharactorState_GoInStage {
 public:
  void Start() override;
};
// A summoned creature shows up; nobody waits for it.
class CharactorState_GoInStageOfSummon : public CharactorState {
 public:
  void Start() override;

 private:
  void Show();
};

class CharactorState_Idle : public CharactorState {
 public:
  void Start() override;
};

// Runs to its place, which has moved on. Reports to Over.
class CharactorState_Run : public CharactorState {
 public:
  Callback<Charactor&> Over;
  float runTime = 1.5f;
  void Start() override;

 private:
  void OnOver();
};

// Steps to a point: a protector before the one it protects (then Runner::ReadyInterveneOver is called, and its end
// reported), or one who got up again.
class CharactorState_MoveTo : public CharactorState {
 public:
  glm::vec3 toPos{0};
  void Start() override;

 private:
  void OnMoveOver();
  void Ready();
};

// Is put back to its place, at once.
class CharactorState_MoveBack : public CharactorState {
 public:
  void Start() override;
};
