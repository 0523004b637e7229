#include "battle/AttackStates.h"

#include "battle/Runners.h"

void CharactorState_Attack::Start() {
  if (Runner_Attack* attack = dynamic_cast<Runner_Attack*>(runner.get())) attack->OnAttckerHit(*chara, ae);
  Finish();
}
void CharactorState_Attack::Update() { CharactorState::Update(); }

void CharactorState_AttackBillistic::UseCustomHit(Rec<BattleLine> line, std::vector<Ref<Charactor>> defencers) {
  bl = std::move(line);
  defencerList = std::move(defencers);
}
