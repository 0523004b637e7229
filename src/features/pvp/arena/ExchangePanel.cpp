/*
 * Runs the exchange window for whichever ExchangeShop it is handed. Open keeps the shop and
 * queries it, and the answer goes through Show and Fill, which make a row for each offer. A row
 * buys through the panel's shop, then marks itself as sold or, on an empty answer, has the panel
 * load the offers again.
 */
#include "features/pvp/arena/ExchangePanel.h"

#include "engine/ui/Sprite.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleGarment.h"
#include "features/activities/Obtained.h"
#include "features/shop/GoodsAttributeController.h"
#include "state/GameTool.h"
#include "state/TimeConfig.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"

namespace {
COMPONENT(ExchangePanel);
COMPONENT(ArenaGoodsItem);

constexpr int kHours[] = {12, 18, 21};

// kHours must stay ascending, since the first greater hour is taken. At 12 the answer is 18; from
// 21 on none is greater and it wraps to 12.
int NextHour() {
  const int now = TimeConfig::GetServerTime().Hour();
  const auto next = std::ranges::find_if(kHours, [now](int hour) { return hour > now; });
  return next == std::end(kHours) ? kHours[0] : *next;
}
}  // namespace

void ExchangePanel::Open(ExchangeShop shop) {
  // Stored before the query, because the answer is drawn with its prices and currency. The window
  // is activated in Show, once there is something to see.
  shop_ = std::move(shop);
  shop_.query(On(this, &ExchangePanel::Show));
}
void ExchangePanel::Show(const List<Mall>& offers, const List<int32_t>& bought) {
  mallList = offers;
  Fill(bought);
  Object().SetActive(true);
}
void ExchangePanel::CloseExchangePanel() { Object().SetActive(false); }
void ExchangePanel::OnClickSkipConfirm() { skipConfirmGo->SetActive(!SkipConfirm()); }

void ExchangePanel::SetLabels() {
  // An empty std::function cannot be called, so without coins the label shows 0.
  candyIcon->SetText(shop_.coins ? shop_.coins() : 0);
  nextTime->SetText(std::to_string(NextHour()) + ":00");
}

void ExchangePanel::Fill(const List<int32_t>& bought) {
  // Draws from mallList, so new offers have to be stored there first; a plain refresh brings just
  // the bought ids.
  FillGrid<ArenaGoodsItem>(goodsGrid, goodsItem, mallList, [&](ArenaGoodsItem& row, const Rec<Mall>& offer) {
    row.Init(offer, *this, bought.Contains(offer->mallId));
  });
  SetLabels();
}

// What was left open for long may show offers that have gone.
void ExchangePanel::LoadAnew() {
  // Unlike Show this does not activate the window, so an answer that comes after closing does not
  // open it again.
  shop_.query(On(this, [this](const List<Mall>& offers, const List<int32_t>& bought) {
    mallList = offers;
    Fill(bought);
  }));
}

void ExchangePanel::RefreshAreanGoods() {
  const auto rows = goodsGrid->GetAllInChildren<ArenaGoodsItem>();
  // Refreshing the same offers can at best free the sold ones, so with none sold it would cost
  // coins for nothing. A shop with renew gets other offers and skips this test.
  if (!shop_.renew && std::ranges::none_of(rows, [](auto& row) { return row->soldout->Active(); }))
    return Toast("现在的商品都还没有兑换，不用刷新");
  if (shop_.coins() < shop_.refreshCost)
    return Toast(shop_.coin + "不足，刷新需要" + std::to_string(shop_.refreshCost));
  auto refresh = [this] {
    // renew wins if both are given.
    if (shop_.renew) shop_.renew(On(this, &ExchangePanel::Show));
    else shop_.refresh(On(this, &ExchangePanel::Fill));
  };
  Dialog().Show("刷新", "花费" + std::to_string(shop_.refreshCost) + shop_.coin + "刷新", On(this, refresh), {});
}

void ExchangePanel::Press(int row) {
  const auto rows = goodsGrid->GetAllInChildren<ArenaGoodsItem>();
  // row counts from 0 and must not be negative; one past the end is ignored.
  if (row < static_cast<int>(rows.size())) rows[static_cast<size_t>(row)]->OnClickBuy();
}

// --- An offer

void ArenaGoodsItem::Init(const Rec<Mall>& offer, ExchangePanel& panel, bool isBought) {
  // A copy, because costType is overwritten below and the panel's list must keep the offer as it
  // came.
  mall = New<Mall>(*offer), panel_ = Ref<ExchangePanel>(&panel);
  if (panel.Shop().costType) mall->costType = static_cast<uint8_t>(panel.Shop().costType);
  propItem->InitTexture(mall);
  propItem->num->SetText("");
  titleName->SetText(mall->name), price->SetText(mall->cost);
  coinIcon->SetName("award/" + std::to_string(mall->costType));
  // A single piece shows "X1" if countsOne is set and nothing otherwise; 5 pieces show "X5" either
  // way.
  num->SetText(mall->num > 1 || panel.Shop().countsOne ? "X" + std::to_string(mall->num) : "");
  soldout->SetActive(isBought);
  haveGo->SetActive(!!UserInstance::instance->playerExtra->roleGarmentList.Find(
      [&](auto& garment) { return garment->garmentId == mall->goodsId; }));
}

void ArenaGoodsItem::OnClickBuy() {
  if (soldout->Active() || !panel_) return;
  GlobalManager::instance->goodsAttributeController->Show(mall, GoodsAttributeController::MALL,
                                                          On(this, &ArenaGoodsItem::Buy), false, panel_->SkipConfirm());
}
void ArenaGoodsItem::Buy() { panel_->Shop().buy(On(this, &ArenaGoodsItem::Bought), mall->mallId); }

void ArenaGoodsItem::Bought(const List<Award>& awards) {
  GlobalManager::instance->goodsAttributeController->Close();
  // No awards means that the purchase failed, perhaps because the offers are out of date. After a
  // success just this row and the labels change, without another query.
  if (awards.empty()) return Toast("购买失败"), panel_->LoadAnew();
  soldout->SetActive(true);
  panel_->SetLabels();
  NewbieGuideView::Open();
  ShowObtained(awards);
}
