#pragma once
#include <map>

#include "engine/ui/Arrangement.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "entities/DollHouseItem.h"
#include "features/house/FurnitureItem.h"
#include "features/house/UpgradeFurnitureController.h"
#include "ui/LoopScrollView.h"
#include "ui/View.h"

// A category of the player's furniture: a bar that unfolds to its pieces.
class FurnitureKind : public Component {
 public:
  FIELD(Button, bar);
  FIELD(Sprite, arrow);
  FIELD(Label, label_cnt);
  FIELD(Grid, grid_furniture);
  FIELD(FurnitureItem, item_furniture);
  void Unfold(int pieces);  // 0 folds it up
};

// Left the furniture by categories, in the middle what is chosen and what it would become, right the cards.
class UpgradeFurnitureView : public EasyBaseView<UpgradeFurnitureController> {
 public:
  FIELD(Label, label_totalFace);
  FIELD(UITexture, sprite_title);

  FIELD(ScrollView, scrollview_furniture);
  FIELD(Table, kinds);
  FIELD(FurnitureKind, item_kind);

  FIELD(SceneObject, obj_noFurniture);
  FIELD(SceneObject, obj_hasFurniture);
  FIELD(Label, label_midName);
  FIELD(Sprite, midBg);
  FIELD(Sprite, midFrame);
  FIELD(UITexture, item_upgrade);
  FIELD(Label, label_lv);
  FIELD(Label, label_addLv);
  FIELD(Label, label_face);
  FIELD(Label, label_addFace);
  FIELD(Label, label_exp);
  FIELD(ProgressBar, progressBar);
  FIELD(Grid, grid_add);  // the chosen cards
  FIELD(FurnitureItem, item_add);
  FIELD(Button, upgradeBtn);
  FIELD(Label, label_gold);

  FIELD(LoopScrollView, loopScrollView);  // all cards
  FIELD(PageItem, loopPageItem);
  FIELD(SceneObject, NoFurniture);
  FIELD(SceneObject, panel_animation);

  HANDLER(OnClickQuickPutCardsMiddleButton);
  HANDLER(OnClickUpgradeButton);
  HANDLER(OnClickUpgradeIcon);
  HANDLER(OnClickCheckButton);
  HANDLER(OnClickPhotoButton);
  HANDLER(OnClickCompoundButton);
  HANDLER(OnClickShopButton);
  HANDLER(OnClickCardsButton);
  void InitView() override;
  void InitData() override;

  void InitDetailTypeData(int kind, int index);  // unfolds a category with this piece of it chosen
  void OnFirstUpgradeFurniture();                // the guide's

 private:
  // --- What the player has
  void ShowOwn();
  void GetOwnFurnitrueData();
  void GetOwnFurnitureCardData();
  void ShowCharm();
  Rec<DollHouseItem> Chosen() const;

  // --- Choosing
  void ShowKinds();
  void OnClickTypeButton(int kind);
  void PackUpList();
  void OnClickFurItem(int index);
  void UpdateFurniture();
  void OnClickFurCardsItem(int position);
  void ShowChosenCards();
  void DropCards();
  void UpdateSelectIconToMidById();

  // --- Upgrading
  bool JudgeUpgradeCondition();
  List<int> Consumed();
  void UpgradeCallBack(const Rec<DollHouseItem>& dollHouseItem);
  void ShowIsOver();
  void ShowInfo(const List<DollHouseItem>& own);
  void Guider();
  void JoinGuide();

  std::vector<List<DollHouseItem>> dollHouseItemList;  // by category
  std::vector<int> furnitureCards;                     // one entry for each card
  std::map<int, int> selIdList;                        // the chosen ones: place among the cards, item
  int curType = -1, curIndex = 0, selectItemId = 0;
  int consGold = 0;
  int maxLevelWarning = 0;            // the piece for which feeding beyond the last level was agreed to
  int faceLevelBefore = 0;            // the player's charm level before the upgrade
  List<DollHouseItem> dollHouseData;  // for the piece's card; asked for once
  bool isGuider = false;
};
