#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "entities/Mall.h"
#include "features/shop/ShopMallController.h"
#include "net/List.h"

class ShopMallView : public EasyBaseView<ShopMallController> {
 public:
  FIELDS(Toggle, tabs);
  FIELD(ScrollView, scrollView);
  FIELD(Grid, grid);
  FIELD(SceneObject, shopItem);
  FIELD(SceneObject, refresh);  // new special offers, for a fixed price

  void InitView() override;
  void InitData() override;
  void ReqGoods();    // every offer anew
  void UpdateProp();  // the rows of the chosen tab
  HANDLER(OnClickTab, const UiEvent& e);
  HANDLER(RefreshShopMall);
  bool IsGone(const Mall& mall) const;  // none are left; special offers stay when the player has bought them
  bool IsSpecial() const { return cutItemType == ShopMallController::SPECIAL; }

 private:
  void GetMallList(List<Mall> list);
  void TakeSpecialOffers(List<Mall>& list);
  void OnDragFinished();
  void AddItemToGrid();  // the next page
  bool HasPages() const;

  int cutItemType = ShopMallController::PROP;
  std::map<int, List<Mall>> groupItemDic;  // the offers by their tab
  int next = 0;                            // the first offer that the grid has not looked at
  float gridTop = 0;
};
