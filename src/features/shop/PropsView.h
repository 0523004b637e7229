#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "features/shop/ExperiencePanel.h"
#include "features/shop/PropsController.h"
#include "features/shop/UseCountPanel.h"
#include "net/List.h"
#include "ui/LoopScrollView.h"
#include "ui/PropItem.h"

struct UseEffect;

// Tabs and details (PropsView.cpp), and the ways to use a thing (PropsUse.cpp).
class PropsView : public EasyBaseView<PropsController> {
 public:
  FIELDS(Toggle, tabs);
  FIELD(LoopScrollView, loopList);
  FIELD(PageItem, page);
  FIELD(SceneObject, emptyPanel);
  FIELD(Label, emptyLabel);
  // --- The chosen thing
  FIELD(SceneObject, details);
  FIELD(PropItem, propItem);
  FIELD(Label, lbName);
  FIELD(Label, lbHave);
  FIELD(SceneObject, priceIcon);
  FIELD(Label, lbPrice);
  FIELD(Label, lbInfo);
  FIELD(Label, lbGot);
  FIELDS(Button, actions);
  // --- Over it
  FIELD(UseCountPanel, countPanel);
  FIELD(ExperiencePanel, experiencePanel);

  void InitView() override;
  void InitData() override { UpdateUIData(); }  // another screen may have used what is here
  HANDLER(OnClickTab, const UiEvent& e);
  HANDLER(OnClickControlButton, const UiEvent& e);
  void UpdateUIData();  // after something may have been used or sold
  void GetUsePropResult(const List<UseEffect>& effects);

 private:
  void ClassfiyPropDataSingleType();
  void InitCurBagTypeData(int type);
  std::vector<int> Things();  // the ids in the tab that shows
  void UpdateItemDetailInfoById(const Rec<Pack>& pack, int index);
  void Choose(PropItem& cell, int index);
  void ShowActions();

  void Use();
  bool IsOwnedAlready() const;  // and the player was told
  void UseHouseCard();
  void UseTrialCard();
  void UseChoicePack();
  void UseLoudspeaker();
  void GoToCombine();
  void SoldResult(bool success);
  void ShowObtained(const UseEffect& effect);

  std::map<int, List<Pack>> bagData;  // by the kind of item
  int currType = 0, curIndex = 0;
  Rec<Pack> curPack;
  Rec<ItemBase> curItemBase;
  Ref<PropItem> chosen_;
  int tmpFaceLv = 0;  // before furniture was used
};
