#pragma once
#include "engine/SceneObject.h"
#include "state/ChapterRules.h"
#include "state/UserData.h"
#include "state/UserInstance.h"

// The red dots of the story's gates.
class GateCommData : public Living {
 public:
  bool GetCopyRedDot() const {  // the player has energy for a gate
    const Rec<UserData>& player = UserInstance::UserData();
    return player && player->energy > kEnough;
  }
  bool CanGetReward(int season, int chapter, int stars, bool isElite) const {  // the next star chest
    return ChapterHelper::CanGetReward(season, chapter, stars, isElite);
  }
  void SetTransformRedDotState(SceneObject& gate) const {  // single gates never have one
    if (auto dot = gate.Child("Sprite_redDot")) dot->SetActive(false);
  }

 private:
  static constexpr int kEnough = 5;
};
