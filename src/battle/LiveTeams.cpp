/*
 * Builds the two teams from the line-ups and answers what the current wave's enemies are.
 * CreatTeams runs once for both sides; for later waves CreatTeam is called for the right side
 * alone.
 */
#include "battle/BattleFx.h"
#include "battle/BattleHud.h"
#include "battle/Live.h"
#include "battle/ScenePosField.h"
#include "entities/Attacker.h"
#include "entities/BattlePosInfo.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"

// The line-ups, and the teams made of them.

Routine Live::CreatTeams() {
  // The models of all waves are loaded here, not just those of the first.
  for (const auto* side : {&currPosInfo->left, &currPosInfo->right})
    for (const auto& lineUp : *side)
      for (const auto& unit : lineUp->attackers)
        for (const std::string& model : BattleFx::ModelsOf(*unit)) co_await BattleFx::Load(model);
  co_await CreatTeam(true, currPosInfo->left.empty() ? nullptr : currPosInfo->left[0]);
  co_await CreatTeam(false, LineUpOfWave(currWave));
}

Routine Live::CreatTeam(bool left, Rec<TeamPosInfo> lineUp) {
  const Ref<SceneObject> object = SceneObject::Create(left ? "teamleft" : "teamright");
  const Ref<Team> team = object->Add<Team>();
  team->live = this;
  team->index = left ? 0 : 1;
  team->isLeft = left;
  if (lineUp) co_await team->CreatChara(lineUp);
  // Replaces the former team in this slot without destroying it; that is left to the caller.
  teams[static_cast<size_t>(team->index)] = team;
  const Ref<Team>& rival = teams[left ? 1 : 0];
  // The first team made finds no rival yet; the second one links both.
  team->rivalTeam = rival;
  if (rival) rival->rivalTeam = team;
  co_await EndOfFrame();
}

// Of a wave beyond the last one it is that one's.
Rec<TeamPosInfo> Live::LineUpOfWave(int wave) const {
  const List<TeamPosInfo>& waves = currPosInfo->right;
  // With three waves, 4 gives the third and 0 the first.
  return waves.empty() ? nullptr : waves[std::clamp(wave, 1, waves.size()) - 1];
}

Rec<TeamPosInfo> Live::GetRightPosInfo() const {
  if (!currPosInfo || currPosInfo->right.size() < currWave) return nullptr;
  const Rec<TeamPosInfo>& lineUp = currPosInfo->right[currWave - 1];
  // An empty entry falls back to the first wave's line-up; a wave beyond the last gives null.
  return lineUp ? lineUp : currPosInfo->right[0];
}

bool Live::IsBoss() const {
  if (!currPosInfo || currPosInfo->right.size() < currWave) return false;
  const Rec<TeamPosInfo>& lineUp = currPosInfo->right[currWave - 1];
  if (!lineUp || lineUp->attackers.empty()) return false;
  const Rec<TinyRole>& first = lineUp->attackers[0]->roleInfo;
  return first && first->npcType == 1;
}
