/*
 * Shows a small tip with the picture, name and text of an item or a character while its icon is
 * held. Details builds a fresh tip for each press and fills it by the id that the icon carries.
 */
#include "config/XmlSysConfig.h"
#include "engine/ui/Label.h"
#include "entities/ItemBase.h"
#include "entities/RoleConfig.h"
#include "features/shop/GoodsDetailsController.h"
#include "state/Global.h"
#include "ui/PropItem.h"

class GoodsDetailsView : public EasySmallView {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbExplain);
  FIELD(PropItem, propItem);

  void ShowItem(int id) {
    const auto item = Global->GetItemBaseById(id);
    // An unknown id leaves the tip as the prefab has it.
    if (!item) return;
    propItem->InitTexture(id);
    lbTitle->SetText(item->name), lbExplain->SetText(item->info);
  }
  void ShowRole(int id) {
    const auto role = XmlSysConfig::FindRole(id);
    if (!role) return;
    propItem->InitRoleTexture(id);
    lbTitle->SetText(role->name), lbExplain->SetText(role->description);
  }
};
POPUP(GoodsDetailsView, AppearEffect(FADE, true));

void GoodsDetailsController::Details(TapArea& icon, bool pressed, bool isRole) {
  // Runs for press and release alike: a release only removes the tip, and a new press never leaves
  // two standing.
  if (goView) goView->Object().Destroy();
  if (!pressed) return;
  Ref<SceneObject> tip = UIManager::ShowPanel("Common/Prefab_GoodsDetails");
  goView = tip ? tip->Get<GoodsDetailsView>() : nullptr;
  if (!goView) return;
  UIManager::ShowGeneralPopupTips(&icon.Object(), tip.get());
  UIManager::BringForward(*tip, UIManager::kObtainedDepth);
  ShowWindow();
  const int id = icon.Parameter<int>();
  if (isRole) goView->ShowRole(id);
  else goView->ShowItem(id);
}
