#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "entities/Award.h"
#include "entities/Mall.h"
#include "ui/PropItem.h"

// A shop that sells for a currency of its own: a window that both arenas and the tower include.
//   <include template="UIPrefab/Arena/Exchange" field="exchangePanel" coin="苹果币"/>
//   exchangePanel->Open({.query = …, .buy = …, .refresh = …, .costType = Award::TYPE_SCORE, .coin = "苹果币", .coins = …});
struct ExchangeShop {
  std::function<void(Callback<List<Mall>, List<int32_t>>)> query;
  std::function<void(Callback<List<Award>>, int mallId)> buy;
  std::function<void(Callback<List<int32_t>>)> refresh = {};            // the same offers once more
  std::function<void(Callback<List<Mall>, List<int32_t>>)> renew = {};  // or others
  int refreshCost = 50;
  int costType = 0;            // how its prices are shown; 0: as the offers say
  std::string coin;            // what the player calls the currency
  std::function<int()> coins;  // how much of it he has
  bool countsOne = true;       // "X1" is shown too
};

// One offer.
class ArenaGoodsItem : public Component {
 public:
  FIELD(PropItem, propItem);
  FIELD(Label, titleName);
  FIELD(Label, price);
  FIELD(Sprite, coinIcon);
  FIELD(Label, num);
  FIELD(SceneObject, soldout);
  FIELD(SceneObject, haveGo);  // the player owns this garment
  HANDLER(OnClickBuy);

  void Init(const Rec<Mall>& offer, class ExchangePanel& panel, bool isBought);

 private:
  void Buy();
  void Bought(const List<Award>& awards);
  Rec<Mall> mall;
  Ref<class ExchangePanel> panel_;
};

class ExchangePanel : public Component {
 public:
  FIELD(SceneObject, goodsGrid);
  FIELD(SceneObject, goodsItem);
  FIELD(SceneObject, skipConfirmGo);
  FIELD(Label, candyIcon);
  FIELD(Label, nextTime);
  HANDLER(RefreshAreanGoods);
  HANDLER(OnClickSkipConfirm);
  HANDLER(CloseExchangePanel);

  void Open(ExchangeShop shop);
  bool SkipConfirm() const { return skipConfirmGo->Active(); }
  void SetLabels();
  void LoadAnew();
  const ExchangeShop& Shop() const { return shop_; }
  void Press(int row);  // for the guide

 private:
  void Show(const List<Mall>& offers, const List<int32_t>& bought);
  void Fill(const List<int32_t>& bought);
  ExchangeShop shop_;
  List<Mall> mallList;
};
