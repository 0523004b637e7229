/*
 * Lets the player pick one award of a gift pack and the number of packs to open. The controller
 * takes the caller's callback, creates the view and passes both callback and config to it. The
 * view parses lootInfo into awardList, fills the grid from it and keeps the choice as an index
 * into that list. Confirming sends the request, and a result that is not empty goes to the
 * callback before the pop-up closes.
 */
#include "config/XmlSysConfig.h"
#include "engine/ui/Label.h"
#include "entities/Award.h"
#include "entities/AwardConfig.h"
#include "entities/ItemBase.h"
#include "entities/PetConfig.h"
#include "entities/UseEffect.h"
#include "features/shop/UseSpecialGiftPackController.h"
#include "requests/ReqPack.h"
#include "state/AwardText.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/FastCountInputer.h"
#include "ui/FillGrid.h"
#include "ui/PropItem.h"

class UseSpecialGiftPack : public EasySmallView {
 public:
  FIELD(Label, lbName);
  FIELD(Label, lbNum);
  FIELD(PropItem, propItem);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, choice);
  FIELD(Label, useInfoLabel);
  FIELD(FastCountInputer, fastCountInputer);

  // The view's own callback, handed over by the controller, which keeps none after show.
  Callback<const List<UseEffect>&> callBackWhitParam;
  void init(const Rec<AwardConfig>& config);
  HANDLER(onClickUsePack);
  HANDLER(Close);

 private:
  void onClickItem(PropItem& item);
  void Describe(const Award& award);
  void OnUseSpecialPackRet(const List<UseEffect>& effects);
  Rec<AwardConfig> awardConfig;
  List<Award> awardList;
  // The item that is marked. It changes together with selectIndex, which is its place in
  // awardList.
  Ref<PropItem> chosen_;
  int selectIndex = 0;
};
POPUP(UseSpecialGiftPack, AppearEffect(SHRINK, true));

void UseSpecialGiftPackController::show(const Rec<AwardConfig>& config) {
  // Taken out even when there is no config, so a callback cannot linger and answer for a later
  // pack. Callers therefore have to set it before each show.
  auto result = std::exchange(callBackWhitParam, {});
  if (!config) return;
  // The view arrives later, so config and result are captured by value. It is filled before
  // ShowWindow, so it does not appear empty.
  CreateViewAysc("Common/Prefab_UseSpecialGiftPack", [this, config, result](Ref<UseSpecialGiftPack> view) {
    view->callBackWhitParam = result;
    view->init(config);
    ShowWindow();
  });
}

void UseSpecialGiftPack::init(const Rec<AwardConfig>& config) {
  awardConfig = config;
  lbName->SetText(config->name);
  lbNum->SetText(UserInstance::GetCountInPack(config->id));
  propItem->InitTexture(config->subType);
  fastCountInputer->Init(config->id);
  fastCountInputer->DoReset();
  // Has to be set before the grid is filled, because the first item is chosen during the filling
  // and Describe reads the list.
  awardList = AwardText::stringToAwardList(config->lootInfo);
  FillGrid<PropItem>(grid, choice, awardList, [this](PropItem& item, const Rec<Award>& award, int index) {
    item.Show(award);
    item.index = index;
    item.OnTap(On(this, &UseSpecialGiftPack::onClickItem));
    // The first award is chosen from the start, so a player who taps nothing still has a valid
    // choice.
    if (index == 0) onClickItem(item);
  });
}

void UseSpecialGiftPack::onClickItem(PropItem& item) {
  // The old mark goes before the new one is set, so tapping the chosen item again leaves it
  // marked. On the first call there is none.
  if (chosen_) chosen_->SetChosen(false);
  item.SetChosen(true);
  chosen_ = &item, selectIndex = item.index;
  Describe(*awardList[selectIndex]);
}

void UseSpecialGiftPack::Describe(const Award& award) {
  auto write = [this](const std::string& name, const std::string& info) {
    useInfoLabel->SetText("[563933]" + name + "[-]\n" + info);
  };
  // Pets are looked up in a table of their own. An id that is not found leaves the previous text
  // standing.
  if (award.type == Award::TYPE_PET) {
    if (auto pet = XmlSysConfig::FindPetConfigById(award.itemId)) write(pet->name, pet->description);
  } else if (auto item = Global->GetItemBaseById(award.itemId)) {
    write(item->name, item->info);
  }
}

void UseSpecialGiftPack::onClickUsePack() {
  // An empty list has no entry for selectIndex to point at, so nothing is sent.
  if (awardList.empty()) return;
  const Award& award = *awardList[selectIndex];
  // The request names the award by id, number and type, not by its place in the list.
  ReqPack().UseSpecialPackMulti(On(this, &UseSpecialGiftPack::OnUseSpecialPackRet), awardConfig->subType, award.itemId,
                                award.num, award.type, fastCountInputer->useCount);
}
void UseSpecialGiftPack::OnUseSpecialPackRet(const List<UseEffect>& effects) {
  // An empty result leaves the pop-up open, and the callback is not run.
  if (effects.empty()) return;
  callBackWhitParam(effects);
  Close();
}
void UseSpecialGiftPack::Close() { CloseWindow(); }
