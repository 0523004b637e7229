#include "battle/MoveStates.h"

#include "battle/Runner.h"

void CharactorState_GoInStage::Start() {
  Destroy();
  chara->model->SetActive(true);
  Over(*chara);
}
void CharactorState_GoInStageOfSummon::Start() {
  chara->model->SetActive(true);
  Destroy();
}
void CharactorState_Idle::Start() { Destroy(); }
void CharactorState_Run::Start() {
  Destroy();
  chara->Object().SetPosition(chara->stagePosition->Position());
  Over(*chara);
}
void CharactorState_MoveTo::Start() {
  chara->Object().SetPosition(toPos);
  if (runner) runner->ReadyInterveneOver();
  Finish();
}
void CharactorState_MoveBack::Start() {
  chara->Object().SetPosition(chara->stagePosition->Position());
  Finish();
}
