/*
 * Fills the two selling tabs with the same kind of card and carries a purchase through. Buy first
 * checks whether experience would be lost and may ask the player; DoBuy then sends money offers to
 * the platform's order and the others to the shared shop pop-up. Both ways get a callback that
 * refreshes the figures above the tabs. After a purchase in the pop-up the card also updates its
 * own limit at once, without loading the list again.
 */
#include "boot/platform/VqSDKController.h"
#include "entities/MallConst.h"
#include "features/activities/SortBy.h"
#include "features/pass/PermitView.h"
#include "features/shop/GoodsAttributeController.h"
#include "requests/ReqPlayerPermit.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

// Things for petals, and petals and experience for diamonds or money.
class PermitOffer : public Component {
 public:
  FIELD(Label, goodsName);
  FIELD(Label, buyNum);
  FIELD(Label, lbCost);
  FIELD(Sprite, currency);
  FIELD(PropItem, propItem);
  FIELD(SceneObject, specialTips);
  FIELD(SceneObject, bought);
  FIELD(Button, buyBtn);

  void Init(const Rec<Mall>& mall);
  void UpdateItemLimitState();

 private:
  // Kept so that the limit can be drawn again after a purchase has raised buyNum.
  Rec<Mall> offer;
};
COMPONENT(PermitOffer);

void PermitOffer::Init(const Rec<Mall>& mall) {
  constexpr int kSunshine = 50002;
  const bool isForMoney = mall->costType == MallConst::COST_TYPE_RMB;
  offer = mall;
  goodsName->SetText(mall->name);
  propItem->Init(mall);
  // A single piece shows no number.
  if (mall->num < 2) propItem->num->SetText("");
  if (mall->goodsId == kSunshine) propItem->textureIco->Object().SetLocalScale(glm::vec3(.8f));
  specialTips->SetActive(mall->labelType == MallConst::LABEL_HOT);
  currency->Object().SetActive(!isForMoney);
  // The sprite's name is made from the cost type, so type 3 needs a sprite called "-3".
  currency->SetName("-" + std::to_string(mall->costType));
  lbCost->SetText((isForMoney ? "￥" : "") + std::to_string(mall->cost));
  UpdateItemLimitState();
}

void PermitOffer::UpdateItemLimitState() {
  const bool isLimited = offer->limitType == MallConst::LIMIT_PLAYER;
  // With a limit of 5 and 3 bought the card reads 2/5. At 5 bought the button gives way to the
  // mark, and offers without a player limit never reach that state.
  const int left = offer->limitNum - offer->buyNum;
  const bool isGone = isLimited && left < 1;
  buyNum->SetText(isLimited && !isGone ? fmt::format("限购 {}/{}", left, offer->limitNum) : "");
  buyBtn->Object().SetActive(!isGone);
  bought->SetActive(isGone);
}

void PermitView::ReqExchangePanel() {
  ReqPlayerPermit().PermitExchange(On(this, [this](List<Mall> offers) {
    SortBy(offers, [](auto& offer) { return offer->goodRank; });
    ShowOffers(*exchangeGrid, offers);
  }));
}
void PermitView::ReqMallPanel() {
  ReqPlayerPermit().PermitPreferential(On(this, [this](const List<Mall>& offers) { ShowOffers(*buyGrid, offers); }));
}

void PermitView::ShowOffers(SceneObject& grid, const List<Mall>& offers) {
  FillGrid<PermitOffer>(&grid, offerItem, offers, [this](PermitOffer& card, const Rec<Mall>& offer) {
    card.Init(offer);
    card.buyBtn->onClick.Set(On(this, [this, offer, card = Ref<PermitOffer>(&card)] { Buy(offer, card); }));
  });
}

// Experience beyond the highest level is lost.
int PermitView::Room() const { return (PlayerPermit::MAX_LEVEL - player->level) * player->totalExp - player->exp; }

void PermitView::Buy(const Rec<Mall>& offer, const Ref<PermitOffer>& card) {
  // Room takes the experience of the present level for all that follow: 2 levels to go at 1000
  // each with 300 gained leave 1700. A pack of 1500 passes, one of 2000 asks first, and at the
  // highest level there is only the message.
  const int room = Room();
  if (offer->buyType != Award::TYPE_PERMIT_EXP || offer->num <= room) return DoBuy(offer, card);
  if (room <= 0) return Toast("通行证已经满级啦");
  Dialog().Show("提示", fmt::format("再得{}点经验就满级了，多出的不会保留，是否继续？", room),
                On(this, [this, offer, card] { DoBuy(offer, card); }), {});
}

// And nobody buys more of them at a time than fit.
Rec<Mall> PermitView::Fitting(const Rec<Mall>& offer) const {
  if (offer->buyType != Award::TYPE_PERMIT_EXP) return offer;
  // A copy, because the changed limits are meant for the pop-up and must not show on the card.
  auto fitting = New<Mall>(*offer);
  // The limit includes what is already bought, hence the sum. With 3 bought, room for 1700 and
  // packs of 500, it is 3 + 3 = 6. At least one more is allowed, for the player who agreed to lose
  // the surplus.
  const int most = offer->buyNum + std::max(1, Room() / std::max<int>(1, offer->num));
  fitting->limitNum = offer->limitType == MallConst::LIMIT_NIL ? most : std::min<int>(offer->limitNum, most);
  // An unlimited offer must become a limited one here, or the computed maximum would not count.
  fitting->limitType = MallConst::LIMIT_PLAYER;
  return fitting;
}

void PermitView::DoBuy(const Rec<Mall>& offer, const Ref<PermitOffer>& card) {
  const auto refresh = On(this, &PermitView::ReqTopPanelDate);
  if (offer->costType == MallConst::COST_TYPE_RMB) return Order(offer, refresh);
  GoodsAttributeController& shop = *GlobalManager::instance->goodsAttributeController;
  // Set before the pop-up opens. It adds to the original offer, not to the copy from Fitting, so
  // the next purchase starts from the new count.
  shop.callBackWhitParam = On(card.get(), [offer, card](int count) {
    offer->buyNum += count;
    card->UpdateItemLimitState();
  });
  shop.Show(Fitting(offer), GoodsAttributeController::MALL, refresh);
}

void PermitView::Order(const Rec<Mall>& offer, Callback<> paid) {
  const std::string what = fmt::format("{},{},{}", offer->buyType, offer->num, offer->goodsId);
  VqSDKController::ins()->RequestCreateOrder(offer, offer->mallId, offer->cost, what, paid);
}
