/*
 * Sets figures of the player's first team on a stage and lets each play its pose. Awake does it
 * all once, from the line-up with which the battle started; without one the stage stays empty.
 */
#include "battle_screens/ResultStage.h"

#include "battle/BattleInstance.h"
#include "engine/draw3d/Animator.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/Attacker.h"
#include "entities/BattlePosInfo.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"
#include "figures/Figures.h"

namespace {
COMPONENT(ResultStage);
}

void ResultStage::Awake() {
  StageBehind::Awake();
  const Rec<BattlePosInfo>& start = BattleInstance::PosInfo();
  if (!start || start->left.empty()) return;
  const List<Attacker>& team = start->left[0]->attackers;
  const std::vector<std::string> names = Texts::Split(poses.value, ",");
  // The shorter list decides: five units with three poses give three figures.
  for (int i = 0; i < std::min(team.size(), static_cast<int>(names.size())); ++i) {
    const FigureLook look{team[i]->roleInfo->modelId, team[i]->roleInfo->modelExtra};
    const Ref<SceneObject> place = Stage()->Child("place" + std::to_string(i));
    // A clone is placed, so the prototype stays unchanged for others.
    Figures::Prototype(look)->Clone(place.get())->Get<Animator>()->Play(names[static_cast<size_t>(i)], 0);
  }
}
