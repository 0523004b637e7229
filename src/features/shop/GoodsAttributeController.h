#pragma once
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

struct Mall;
class GoodsAttribute;

// The one pop-up through which every priced offer is bought: how many, for how much, and what was obtained.
//   auto& shop = *GlobalManager::instance->goodsAttributeController;
//   shop.callBackWhitParam = On(this, &MallView::Bought);   gets the count bought; it ends with the pop-up
//   shop.Show(mall);
// Goods that the caller buys himself, one at a time (arena, tower); the caller closes the pop-up by Close():
//   shop.Show(mall, GoodsAttributeController::MALL, On(this, &ArenaView::BuyGoods), false, skipsConfirming);
// A count to compound, up to the offer's limitNum: callBackWhitParam gets it, and nothing is bought.
//   shop.Show(mall, GoodsAttributeController::COMPOUND);
class GoodsAttributeController : public EasySmallController<GoodsAttribute> {
 public:
  enum Source { MALL, LOCKS, COMPOUND };
  Callback<int> callBackWhitParam;
  // `back` runs after a purchase, or buys in place of the pop-up: when only one can be bought, and for contributions to
  // a league.
  void Show(const Rec<Mall>& mall, int type = MALL, Callback<> back = {}, bool isShowPlusTen = true,
            bool isAutoBuy = false);
  void Close();
  void OnClickBuy();  // presses the open pop-up's button, as the guide does
};
