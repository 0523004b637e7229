#pragma once
#include "features/challenges/tower/DreamTowerBattleTeam.h"
#include "features/challenges/tower/DreamTowerController.h"
#include "features/challenges/tower/DreamTowerEnterSelectPanel.h"
#include "features/challenges/tower/DreamTowerMonsterPanel.h"
#include "features/challenges/tower/DreamTowerPortalPanel.h"
#include "features/pvp/arena/ExchangePanel.h"
#include "ui/BaseView.h"

// Shows the page that belongs to the phase of the player's run. Whatever is done there is answered with a new record, which
// comes back here.
class DreamTowerView : public EasyBaseView<DreamTowerController> {
 public:
  FIELD(SceneObject, waiting);  // until the run is known
  FIELD(DreamTowerEnterSelectPanel, enterSelectPanel);
  FIELD(DreamTowerPortalPanel, portalPanel);
  FIELD(DreamTowerMonsterPanel, monsterPanel);
  FIELD(DreamTowerBattleTeam, battleTeamPanel);  // over the monster's
  FIELD(ExchangePanel, exchangePanel);
  FIELD(SceneObject, rulePanel);
  HANDLER(OnClickExchange);
  HANDLER(OnClickRank);
  HANDLER(OnClickRule);
  HANDLER(CloseRulePanel);

  Rec<DreamPagoda> dreamPagoda;
  Rec<ChallengeInfo> ci;

  void InitView() override;
  void OnEnable() override;
  void ClickBack() override;
  void OnCurrentDreamTowerData();
  void OnDreamPagodaData(const Rec<DreamPagoda>& dreamPagoda, const Rec<ChallengeInfo>& ci);
  void Keep(const Rec<DreamPagoda>& dreamPagoda, const Rec<ChallengeInfo>& ci);  // shown later
  void OnSelectGate(int index);
  void ToggleBattleTeamPanel(bool show);

 private:
  void Show(const Component& panel);
};
