#pragma once
#include "features/challenges/DifficultyItem.h"

class DreamTowerView;

// The ten difficulties, of which one is chosen for the next run.
class DreamTowerEnterSelectPanel : public Component {
 public:
  FIELD(UITexture, scene);
  FIELD(SceneObject, gateGrid);
  FIELD(SceneObject, gateItem);
  FIELD(SceneObject, propGrid);
  FIELD(SceneObject, propItem);
  FIELD(Label, label_RemaiNum);
  FIELD(Label, diffiLabel);
  FIELD(Label, dailyBestStar);
  FIELD(Label, title);

  Ref<DreamTowerView> dreamTowerView;
  void InitView(DreamTowerView& view);
  void ShowBasicLoot(int difficulty);  // what each of its floors brings
};
