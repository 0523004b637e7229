/*
 * Starts the replay of a stored match and keeps the ids with which it goes on. Replay notes the
 * second battle before it asks for the first; the id of the third is learnt only when the record
 * of the second arrives.
 */
#include "features/pvp/SuperPvpBattleMgr.h"

#include "battle/BattleHooks.h"
#include "battle_screens/BattleStart.h"
#include "entities/BattleField.h"
#include "entities/SuperPvpBattleInfo.h"
#include "requests/ReqSuperPvpRecord.h"
#include "state/UserInstance.h"

namespace {
PerRun<SuperPvpBattleMgr> mgr;
// Needed only for its initializer, which sets the hook when the program starts; mgr is looked up
// at each call.
[[maybe_unused]] const bool registered =
    BattleHooks::RememberSecondReplay.Set([](int64_t enemy, int64_t battle) { mgr->initSecondReplay(enemy, battle); });
}  // namespace

SuperPvpBattleMgr& SuperPvpBattleMgr::superPvpBattleMgr() { return *mgr; }

void SuperPvpBattleMgr::Replay(const Match& match, int rank, RoleExecuteType first) {
  auto info = New<SuperPvpBattleInfo>();
  info->enemyPlayerId = match.enemy, info->enemyName = match.enemyName;
  info->progressIdA = match.first, info->extral = std::to_string(match.second);
  initSecondReplay(match.enemy, match.second);
  auto play = [first, rank, info](const Rec<BattleField>& field) {
    BattleStart::Enter({.type = first, .wave = field, .match = info, .rank = rank});
  };
  ReqSuperPvpRecord().PlayBack(On(UserInstance::Login(), play), match.first);
}
