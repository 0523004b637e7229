#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/WidgetTween.h"
#include "ui/StageView.h"

class DreamTowerView;
struct NpcRole;

// The floor that is being fought for, with its boss as he stands now.
class DreamTowerMonsterPanel : public Component {
 public:
  FIELD(Label, hpLabel);
  FIELD(ProgressBar, progressbar);
  FIELD(Label, gateNameLabel);
  FIELD(Label, resetCountInfoLabel);
  FIELD(Label, resetButtonLabel);
  FIELD(StageView, bossPos);
  FIELD(Label, dreamSyncLabel);  // the run's stars
  HANDLER(OnClickAttackBtn);
  HANDLER(OnGiveUp);

  Ref<DreamTowerView> dreamTowerView;
  void DoInit(DreamTowerView& view);
  void ShowNewStar(int stars);

 private:
  void InitBloodStrip(const NpcRole& npcRole);
  void CreateBossModel(const NpcRole& npcRole);
  void ShowReset();
  void DoGiveUp();
};
