/*
 * Presents the role named by the first config row of the period, with texts, icons and a model on
 * the stage. Open compares that row with Info().roleId and draws at once if they agree. Otherwise
 * it tells the server first, and the reply sets roleId and clears the red point. InitRoleShowPanel
 * reads the role from Info().roleId alone, so it must run after that.
 */
#include "config/XmlSysConfig.h"
#include "entities/AwardConfig.h"
#include "entities/PlayerActivity.h"
#include "entities/RoleConfig.h"
#include "features/activities/ActivityPanel.h"
#include "features/characters/ModelAnimationControl.h"
#include "requests/ReqActivity.h"
#include "state/GameTool.h"
#include "ui/GotoHelper.h"
#include "ui/StageView.h"

namespace {
// The character who is easier to meet now. Who has seen her is told so to the server.
class FeaturedRole : public ActivityPanel {
 public:
  FIELD(Label, RName);
  FIELD(Label, RPhaseLabel);
  FIELD(Label, RClassLabel);
  FIELD(Label, RStarLabel);
  FIELD(Label, RElementLabel);
  FIELD(Label, RIntroduceLabel);
  FIELD(Label, RSpecialLabel);
  FIELD(Sprite, RClassIcon);
  FIELD(Sprite, RStar);
  FIELD(Sprite, RElementIcon);
  FIELD(StageView, stage);
  FIELD(SceneObject, about);
  HANDLER(OnClickGotoModuleRight);
  void Open() override;

 private:
  void InitRoleShowPanel();
};
COMPONENT(FeaturedRole);

void FeaturedRole::Open() {
  const List<AwardConfig> periods = Rows(AwardConfig::TYPE_本期橙色);
  // Without a period there is nobody to show, and nothing is asked of the server.
  if (periods.empty()) return;
  if (Info().roleId == periods[0]->subType) return InitRoleShowPanel();
  auto keep = [](const Rec<PlayerActivity>& mine) {
    Info().roleId = mine->roleId;
    Points().hasNewRoleAward = 0;
  };
  ReqActivity().UpdateSubType(On(this, keep, &FeaturedRole::InitRoleShowPanel));
}

void FeaturedRole::InitRoleShowPanel() {
  const Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(Info().roleId);
  // An id without a config hides the whole description instead of leaving old texts on it.
  about->SetActive(!!role);
  if (!role) return;
  RName->SetText(role->name);
  // The phase asked for is one below the quality: quality 4 gives phase 3.
  RPhaseLabel->SetText(GameTool::GetPhaseStrByPhase(role->quality - 1));
  RClassLabel->SetText(GameTool::GetClassStrByClass(role->roleClass));
  RClassIcon->SetName("class_" + std::to_string(role->roleClass));
  RStarLabel->SetText(role->star);
  RStar->SetName("star_" + std::to_string(role->starId));
  RElementLabel->SetText(GameTool::GetElementNameById(role->element));
  RElementIcon->SetName("element_" + std::to_string(role->element));
  RIntroduceLabel->SetText(role->description);
  RSpecialLabel->SetText(role->attribute);
  ModelAnimationControl::ShowForActivity(stage->Place(), role);
}

void FeaturedRole::OnClickGotoModuleRight() { GotoHelper(this).OnClickTenLucky(); }
}  // namespace
