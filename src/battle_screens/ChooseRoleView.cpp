#include "battle/BattleInstance.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "battle_screens/ChooseRoleController.h"
#include "engine/ui/Label.h"
#include "entities/BattleField.h"
#include "entities/PvpFightInfo.h"
#include "ui/SoundPlayer.h"

class ChooseRoleView : public EasyBaseView<ChooseRoleController> {
 public:
  FIELD(Label, makeWarlab);
  FIELD(Label, labRivalPower);
  FIELD(SceneObject, DisableAllMask);
  HANDLER(OnClickStart);
  void InitView() override;
};

namespace {
SCREEN(ChooseRoleController, ChooseRoleView, PrefabAttr("ChooseRole/Prefab_ChooseRole"), PARAM(gateId), PARAM(common),
       PARAM(hanging), PARAM(executeType), PARAM(fighterInfo), PARAM(pvpRecordId));
}

void ChooseRoleController::DoinitBack(Rec<BaseModel> back) {
  EasyBaseController::DoinitBack(back);
  if (!back) return;
  if (back->GetBool("Next")) model->SetInt("curGateId", model->GetInt("curGateId") + 1);
  if (back->GetBool("isUpgradeReplay")) executeType = RoleExecuteType::PVE_PRO_REPAY;
}

void ChooseRoleView::InitView() {
  const ChooseRoleController& opened = *GetController();
  makeWarlab->SetText(opened.hanging ? "开战" : "挂机");
  labRivalPower->Object().SetActive(static_cast<bool>(opened.fighterInfo));
  if (opened.fighterInfo) labRivalPower->SetText(fmt::format("敌方战力：{}", opened.fighterInfo->fighting));
  DisableAllMask->SetActive(false);
  SoundPlayer::PlayBGM("Main_background");
}

// The battle that was prepared goes on to its loading.
void ChooseRoleView::OnClickStart() {
  if (!BattleInstance::PosInfo()) return;
  DisableAllMask->SetActive(true);
  BattleInstance& battle = *BattleInstance::instance;
  battle.CURR_BATTLE_GATEID = GetController()->gateId;
  battle.CURR_BATTLE_MODEL = GetController()->common ? 0 : 1;
  auto loading = New<BattleBeforeLoadingController>();
  loading->battleType = RoleExecuteType::PVE_WAR;
  loading->TurnBattle();
}
