/*
 * Resets BattleInstance, fills it from a Battle and opens the loading screen. Gate asks the server
 * first; the granted line-ups then pass through the GateFight overload of Enter into the plain
 * one.
 */
#include "battle_screens/BattleStart.h"

#include "assets/FxsLoader.h"
#include "battle/BattleInstance.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "entities/ArenaTopChange.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "requests/ReqBattle.h"

Rec<BattleBeforeLoadingController> BattleStart::Prepare(const Battle& battle) {
  const std::string scene =
      BattleInstance::instance->BATTLE_SCENE_ID;  // stays where the new battle has none of its own
  BattleInstance& next = BattleInstance::Reset();
  next.BATTLE_SCENE_ID = scene;
  next.BATTLE_TYPE = battle.type;
  next.replayed = battle.replayed;
  // Given line-ups win over those built from the wave, which is stored either way.
  next.BATTLE_POSINFO = battle.lineUps ? battle.lineUps : BattleInstance::CreatBattlePosInfo(battle.wave);
  next.BATTLE_FIELD = battle.wave;
  next.CURR_BATTLE_GATEID = battle.gate;
  next.CURR_BATTLE_MODEL = battle.mode;
  next.PVP_FIGHT_INFO = battle.opponent;
  next.helpPlayerPet = battle.lentPets;
  next.superPvpBattleInfo = battle.match;
  // Rank 0 means no arena change at all; otherwise both ranks start out equal.
  if (battle.rank) {
    next.arenaTopChane = New<ArenaTopChange>();
    next.arenaTopChane->oldRank = next.arenaTopChane->nowRank = battle.rank;
  }
  auto loading = New<BattleBeforeLoadingController>();
  loading->battleType = battle.type;
  return loading;
}

void BattleStart::Enter(const Battle& battle) {
  // Prepare makes no such check, so its other callers must bring line-ups or a wave themselves.
  if (battle.lineUps || battle.wave) Prepare(battle)->TurnBattle();
}

void BattleStart::Gate(GateFight fight) {
  auto begin = [fight](const Rec<BattlePosInfo>& lineUps) { Enter(fight, lineUps); };
  ReqBattle().StartFight(begin, fight.gateId, fight.mode, fight.helper, fight.pet);  // for the screen that is open now
}

void BattleStart::Enter(const GateFight& fight, const Rec<BattlePosInfo>& lineUps) {
  // Called before anything is released or reset, so the callback still finds the old battle.
  fight.leaving();
  FxsLoader::ReleaseBattleRes();
  Enter({.type = fight.type, .lineUps = lineUps, .gate = fight.gateId, .mode = fight.mode});
}
