#include "battle_screens/BattleStart.h"

#include "assets/FxsLoader.h"
#include "battle/BattleInstance.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "entities/BattlePosInfo.h"
#include "requests/ReqBattle.h"

void BattleStart::Gate(GateFight fight) {
  auto begin = [fight](const Rec<BattlePosInfo>& lineUps) { Enter(fight, lineUps); };
  ReqBattle().StartFight(begin, fight.gateId, fight.mode, fight.helper, fight.pet);  // for the screen that is open now
}

void BattleStart::Enter(const GateFight& fight, const Rec<BattlePosInfo>& lineUps) {
  fight.leaving();
  BattleInstance& battle = *BattleInstance::instance;
  battle.BATTLE_POSINFO = lineUps;
  battle.BATTLE_FIELD = nullptr;
  battle.CURR_BATTLE_GATEID = fight.gateId;
  battle.CURR_BATTLE_MODEL = fight.mode;
  FxsLoader::ReleaseBattleRes();
  auto loading = New<BattleBeforeLoadingController>();
  loading->battleType = fight.type;
  loading->TurnBattle();
}
