/*
 * Tells the loading screen what the current battle needs, and makes start line-ups out of a
 * recorded wave. The hook is registered during static initialisation but reads the instance only
 * when it is called. BATTLE_TYPE, the gate and the line-ups must therefore be set before loading
 * begins.
 */
#include "battle/BattleInstance.h"

#include "assets/FxsLoader.h"
#include "entities/Attacker.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "entities/BattleTeam.h"
#include "entities/PlayerPet.h"
#include "entities/TeamPosInfo.h"
#include "state/UserInstance.h"

PerRun<BattleInstance> BattleInstance::instance;

namespace {
// What the loading screen gets ready.
const bool registered = Hooks::BattleToLoad.Set([] {
  const BattleInstance& battle = *BattleInstance::instance;
  auto load = New<BattleToLoad>();
  load->posInfo = battle.BATTLE_POSINFO;
  load->isTest = battle.BATTLE_TYPE == RoleExecuteType::TEST;
  // The star board comes first because its row in the table is PvE too: asked later, it would end
  // up with Npcs.
  load->opponents = battle.BATTLE_TYPE == RoleExecuteType::PVE_STARPVE ? BattleToLoad::StarTeam
                    : BattleInstance::IsPVE() || load->isTest          ? BattleToLoad::Npcs
                                                                       : BattleToLoad::Team;
  load->gateId = battle.CURR_BATTLE_GATEID;
  load->mode = battle.CURR_BATTLE_MODEL;
  if (load->opponents == BattleToLoad::StarTeam)
    for (const auto& pet : battle.helpPlayerPet) load->helpPets.push_back(pet->petId);
  return load;
});
}  // namespace

bool BattleInstance::IsRePlay() {
  // The guide's lesson about robbing wants its battle watched.
  if (instance->BATTLE_TYPE == RoleExecuteType::PVP_ROB && UserInstance::Guider().IsStep(28, 6)) return false;
  // Here isRePlay means that the battle may be skipped, not that it is a recording.
  return Type().isRePlay;
}

Rec<BattlePosInfo> BattleInstance::CreatBattlePosInfo(const Rec<BattleField>& bf) {
  auto lineUps = New<BattlePosInfo>();
  for (auto [team, side] : {std::pair(bf->left, &lineUps->left), std::pair(bf->right, &lineUps->right)}) {
    // Each side gets exactly one line-up; a missing team leaves it empty.
    auto lineUp = New<TeamPosInfo>();
    if (team) lineUp->attackers.Add(team->attackerSnap);
    side->push_back(lineUp);
  }
  if (bf->left && bf->left->pet) lineUps->enemyPetId = bf->left->pet->roleId;
  return lineUps;
}
