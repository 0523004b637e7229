/*
 * Fills the screen after a fight between players from what BattleInstance still holds: the result
 * comes from its field, the rival from PVP_FIGHT_INFO, and the own name from UserInstance. Each
 * award in the result becomes a GoodsOnClick row. Closing the screen chooses by battle type where
 * to turn back to, then loads the main scene.
 */
#include "battle/BattleInstance.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/Award.h"
#include "entities/BattleField.h"
#include "entities/BattleResult.h"
#include "entities/PvpFightInfo.h"
#include "not_used_yet/PVPEndController.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/UIManager.h"

// One award of a fight: its picture and how many.
class GoodsOnClick : public Component {
 public:
  FIELD(Sprite, icon);
  FIELD(Label, numLabel);

  void SetAw(const Rec<Award>& award) {
    aw = award;
    // An award type other than 0 names a shared picture, so type 3 shows "award/3". With type 0
    // the item's id alone is the name.
    icon->SetName(award->type ? "award/" + std::to_string(award->type) : std::to_string(award->itemId));
    // A count of 0 leaves the label empty instead of showing a 0.
    numLabel->SetText(award->num ? std::to_string(award->num) : "");
  }
  Rec<Award> aw;
};

class PVPEndView : public EasyBaseView<PVPEndController> {
 public:
  FIELD(UITexture, slefHead);
  FIELD(UITexture, rivalHead);
  FIELD(Label, labSlefName);
  FIELD(Label, labRivalName);
  FIELD(Label, labSelfLabel);
  FIELD(Label, labRivalLabel);
  FIELD(SceneObject, propGrid);
  FIELD(SceneObject, good);
  HANDLER(OnClick);

  void InitView() override;
};
SCREEN(PVPEndController, PVPEndView, PrefabAttr("PVPEnd/Prefab_PVPEnd", REMOTE, NEW), NoStaticTop);

void PVPEndView::InitView() {
  const Rec<BattleField>& field = BattleInstance::Field();
  // The field may be null and so may its result. Then won is false, the own picture stays as it
  // was and the award list is empty.
  const Rec<BattleResult> result = field ? field->result : nullptr;
  const bool won = result && result->leftWin;
  labSelfLabel->SetText(won ? "胜利" : "失败"), labRivalLabel->SetText(won ? "失败" : "胜利");
  const Rec<PvpFightInfo>& rival = BattleInstance::instance->PVP_FIGHT_INFO;
  // Names are free text, so markup is turned off before they are set.
  for (auto* name : {&labSlefName, &labRivalName}) (*name)->SetMarkup(false);
  labSlefName->SetText(UserInstance::UserData()->name), labRivalName->SetText(rival ? rival->name : "");
  if (result) slefHead->mainTextureLater(GameTool::GetBigHeadIconByItemId(result->mvpRoleId));
  if (rival) rivalHead->mainTextureLater(GameTool::GetBigHeadIconByItemId(rival->head));
  FillGrid<GoodsOnClick>(propGrid, good, result ? result->list : List<Award>(),
                         [](GoodsOnClick& row, const Rec<Award>& award) { row.SetAw(award); });
}

void PVPEndView::OnClick() {
  switch (BattleInstance::instance->BATTLE_TYPE) {
    case RoleExecuteType::PVP_WAR: UIManager::TurnBackScene("PVPSearchController", nullptr); break;
    case RoleExecuteType::PVP_REV:
    case RoleExecuteType::PVP_REPLAY: UIManager::TurnBackScene("EmailController", nullptr); break;
    default: break;
  }
  // Reached for every battle type, since the cases only break out of the switch; a type without a
  // case of its own names no screen to turn back to.
  UIManager::LoadLevel("Main");
}
