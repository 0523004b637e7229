#pragma once
#include "engine/ui/Blocker.h"
#include "features/challenges/tower/DreamTowerBattleRoleView.h"
#include "features/challenges/tower/DreamTowerGateBuffItem.h"
#include "features/pve/SweepView.h"
#include "ui/Guard.h"

struct ChallengeInfo;

// Puts the team together and begins the fight, or wins the floor at once where that is allowed.
class DreamTowerBattleTeam : public Component {
 public:
  FIELDS(DreamTowerGateBuffItem, gateBuffItems);
  FIELD(DreamTowerBattleRoleView, battleRoleView);
  FIELD(SceneObject, sweepBtn);
  FIELD(SweepView, sweepView);
  FIELD(Blocker, busy);  // while the buffs of a fight are shown
  HANDLER(DoStartFight);
  HANDLER(OnClickSweep);
  HANDLER(OnClickContinue);

  Ref<DreamTowerView> dreamTowerView;
  void DoInit(DreamTowerView& view);

 private:
  using Buffs = List<DreamPagodaBuff>;
  void OnClickGateBuff(const Rec<DreamPagodaBuff>& buff);
  void OnAfterBattleData(const Rec<BattleField>& bf, const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci,
                         const Buffs& activeBuffs);
  void OnAfterSweepData(const Rec<BattleField>& bf, const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci,
                        const Buffs& activeBuffs);
  void StartBattle(const Rec<BattleField>& bf);
  Routine ReadyBattleAnim(Buffs activeBuffs, Callback<> after);
  Guard mayAsk_{2.5};
};
