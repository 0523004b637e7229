#include "battle_screens/BattleStart.h"

#include "assets/FxsLoader.h"
#include "battle/BattleInstance.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "entities/BattlePosInfo.h"
#include "requests/ReqBattle.h"

void BattleStart::Gate(int gateId, int mode, int64_t helper) {
  auto begin = [gateId, mode](const Rec<BattlePosInfo>& lineUps) {
    BattleInstance& battle = *BattleInstance::instance;
    battle.BATTLE_POSINFO = lineUps;
    battle.BATTLE_FIELD = nullptr;
    battle.CURR_BATTLE_GATEID = gateId;
    battle.CURR_BATTLE_MODEL = mode;
    FxsLoader::ReleaseBattleRes();
    auto loading = New<BattleBeforeLoadingController>();
    loading->battleType = RoleExecuteType::PVE_WAR;
    loading->TurnBattle();
  };
  ReqBattle().StartFight(begin, gateId, mode, helper, 0);  // for the screen that is open now
}
