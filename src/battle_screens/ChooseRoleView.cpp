/*
 * Shows a screen whose button runs the callback that its opener supplied. The controller carries
 * the opener's choices and adjusts them when a model comes back to it; InitView turns them into
 * texts and switches. A click covers the screen with a mask for two seconds before it can be used
 * again.
 */
#include "battle_screens/ChooseRoleController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/PvpFightInfo.h"
#include "ui/SoundPlayer.h"

class ChooseRoleView : public EasyBaseView<ChooseRoleController> {
 public:
  FIELD(Button, btnStart);
  FIELD(Label, makeWarlab);
  FIELD(Label, labRivalPower);
  FIELD(SceneObject, DisableAllMask);
  HANDLER(OnClickStart);
  void InitView() override;
  void Release() { DisableAllMask->SetActive(false); }  // a fight that was refused may be tried again
};

namespace {
SCREEN(ChooseRoleController, ChooseRoleView, Window, PrefabAttr("ChooseRole/Prefab_ChooseRole"));
}

void ChooseRoleController::DoinitBack(Rec<BaseModel> back) {
  EasyBaseController::DoinitBack(back);
  if (!back) return;
  // Moves on to the following gate, 7 to 8 for example, in the model alone; gateId keeps its
  // value.
  if (back->GetBool("Next")) model->SetInt("curGateId", model->GetInt("curGateId") + 1);
  if (back->GetBool("isUpgradeReplay")) executeType = RoleExecuteType::PVE_PRO_REPAY;
}

void ChooseRoleView::InitView() {
  const ChooseRoleController& opened = *GetController();
  makeWarlab->SetText(opened.hanging ? "开战" : "挂机");
  labRivalPower->Object().SetActive(static_cast<bool>(opened.fighterInfo));
  if (opened.fighterInfo) labRivalPower->SetText(fmt::format("敌方战力：{}", opened.fighterInfo->fighting));
  // OnClickStart calls the callback without a test and relies on this.
  btnStart->SetEnabled(static_cast<bool>(opened.start));
  DisableAllMask->SetActive(false);
  SoundPlayer::PlayBGM("Main_background");
}

void ChooseRoleView::OnClickStart() {
  constexpr float kAnswered = 2;
  // Mask and timer come before the callback, so a second tap can't start the same fight twice.
  DisableAllMask->SetActive(true);
  Invoke(&ChooseRoleView::Release, kAnswered);
  GetController()->start();
}
