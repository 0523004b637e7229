#include "features/pvp/SuperPvpBattleMgr.h"

#include "battle/BattleHooks.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "entities/ArenaTopChange.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "entities/SuperPvpBattleInfo.h"
#include "requests/ReqSuperPvpRecord.h"
#include "state/UserInstance.h"

namespace {
PerRun<SuperPvpBattleMgr> mgr;
[[maybe_unused]] const bool registered =
    BattleHooks::RememberSecondReplay.Set([](int64_t enemy, int64_t battle) { mgr->initSecondReplay(enemy, battle); });

void Begin(RoleExecuteType type) {
  BattleInstance::instance->CURR_BATTLE_GATEID = 0;
  auto loading = New<BattleBeforeLoadingController>();
  loading->battleType = type;
  loading->TurnBattle();
}
}  // namespace

SuperPvpBattleMgr& SuperPvpBattleMgr::superPvpBattleMgr() { return *mgr; }

void SuperPvpBattleMgr::Replay(const Match& match, int rank, RoleExecuteType first) {
  auto info = New<SuperPvpBattleInfo>();
  info->enemyPlayerId = match.enemy, info->enemyName = match.enemyName;
  info->progressIdA = match.first, info->extral = std::to_string(match.second);
  superPvpBattleInfo() = info;
  initSecondReplay(match.enemy, match.second);
  auto play = [first, rank](const Rec<BattleField>& field) { PlayStored(field, first, rank); };
  ReqSuperPvpRecord().PlayBack(On(UserInstance::Login(), play), match.first);
}

void PlayStored(const Rec<BattleField>& field, RoleExecuteType type, int rank) {
  if (!field) return;
  BattleInstance& battle = *BattleInstance::instance;
  battle.arenaTopChane = New<ArenaTopChange>();
  battle.arenaTopChane->oldRank = battle.arenaTopChane->nowRank = rank;
  battle.BATTLE_FIELD = field;
  battle.BATTLE_POSINFO = BattleInstance::CreatBattlePosInfo(field);
  Begin(type);
}

void StartPvp(const Rec<BattlePosInfo>& lineUps, RoleExecuteType type) {
  if (!lineUps) return;
  BattleInstance::PosInfo() = lineUps;
  Begin(type);
}
