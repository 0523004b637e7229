#pragma once
#include "ui/StageBehind.h"

// Three of those who fought on the player's side, behind the screen that tells how it ended. They stand on a stage of
// their own, which hides the battle's.
class ResultStage : public StageBehind {
 public:
  VALUE(std::string, poses, "");  // one for each place
  void Awake() override;
};
