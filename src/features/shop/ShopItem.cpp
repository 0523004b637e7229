/*
 * Fills one row of the mall from a Mall record and handles the tap on it. Init stores the record
 * before anything else, because the steps for the limit, the mark and the time all read mMall. A
 * tap leads either to an offer to charge or to the goods dialog. The bought count comes back
 * through CallBackByGoods, which adds it to the stored record and then either fills this row again
 * or has the ShopMallView above it request a new list.
 */
#include "features/shop/ShopItem.h"

#include "entities/Mall.h"
#include "entities/MallConst.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleGarment.h"
#include "features/shop/GoodsAttributeController.h"
#include "features/shop/ShopMallView.h"
#include "net/session/SessionHooks.h"
#include "state/UserInstance.h"
#include "ui/Countdown.h"
#include "ui/MessageController.h"

namespace {
COMPONENT(ShopItem);

std::string Mark(const Mall& mall) {
  const int discount = mall.discount;
  switch (mall.labelType) {
    case MallConst::LABEL_HOT: return "热卖";
    case MallConst::LABEL_NEW: return "新品";
    case MallConst::LABEL_DISCOUNT:
      // A multiple of ten is shortened, so 80 gives "8折!" while 85 stays "85折!". At 100 the text
      // is empty, and ShowMark then hides the tag.
      return discount == 100 ? "" : fmt::format("{}折!", discount % 10 ? discount : discount / 10);
    case MallConst::LABEL_VIP: return fmt::format("VIP{}", mall.limitVIP);
    default: return "";
  }
}
std::string TimeLeft(TimeSpan left) {
  if (left.Days() > 0) return fmt::format("剩余:{}天", left.Days());
  return fmt::format("剩余:{}小时{}分", left.Hours(), left.Minutes());
}
}  // namespace

void ShopItem::Init(const Rec<Mall>& mall) {
  mMall = mall;
  label_Name->SetText(mall->name);
  propItem->times = "×";
  propItem->Init(mall);
  // Comes after propItem->Init so that a single piece shows no number, whatever Init put there.
  if (mall->num < 2) propItem->num->SetText("");
  cost->SetName("-" + std::to_string(mall->costType));
  lbCost->SetText(mall->cost);
  const auto& garments = UserInstance::instance->playerExtra->roleGarmentList;
  haveGo->SetActive(static_cast<bool>(garments.Find([&](auto& g) { return g->garmentId == mall->goodsId; })));
  ShowLimit();
  ShowMark();
  ShowTime();
}

void ShopItem::ShowLimit() {
  // With limitNum 5 and buyNum 2, left is 3 and a player limit reads "限购 3/5". A player limit that
  // is used up hides the price and blocks the tap; a server limit only changes the text.
  const int left = mMall->limitNum - mMall->buyNum;
  const bool isMine = mMall->limitType == MallConst::LIMIT_PLAYER,
             isStock = mMall->limitType == MallConst::LIMIT_SERVER;
  const bool isBought = isMine && left < 1;
  buyNum->SetText(isBought  ? "已购买"
                  : isMine  ? fmt::format("限购 {}/{}", left, mMall->limitNum)
                  : isStock ? fmt::format("剩余数：{}", left)
                            : "");
  price->SetActive(!isBought);
  Get<TapArea>()->SetCollider(!isBought);
}

void ShopItem::ShowMark() {
  const std::string mark = Mark(*mMall);
  tip->SetActive(!mark.empty());
  promotionLabel->SetText(mark);
}

void ShopItem::ShowTime() {
  timeLeft->SetActive(mMall->hasLimitTime);
  Ref<ShopMallView> screen = Object().GetInParents<ShopMallView>();
  // Special offers are listed even after their end time, so a past end can reach this line; it
  // starts no countdown.
  if (mMall->hasLimitTime && mMall->limitEndTime > UserInstance::GetServerTime())
    Countdown::Until(label_time, mMall->limitEndTime, On(screen.get(), &ShopMallView::UpdateProp), &TimeLeft);
}

void ShopItem::OnClick() {
  if (mMall->labelType == MallConst::LABEL_VIP && mMall->limitVIP > UserInstance::UserData()->vipLevel)
    return Dialog().OfferCharge("VIP等级不足", "Vip等级不足", "VIP等级不足，是否提高VIP等级？", "确定",
                                [] { SessionHooks::OpenCharge(SessionHooks::CHARGE); });
  GoodsAttributeController& shop = *GlobalManager::instance->goodsAttributeController;
  // The dialog controller is shared by the rows, so each tap puts in its own callback before Show.
  shop.callBackWhitParam = On(this, &ShopItem::CallBackByGoods);
  shop.Show(mMall);
}

void ShopItem::CallBackByGoods(int count) {
  ShopMallView& screen = *Object().GetInParents<ShopMallView>();
  mMall->buyNum += count;
  // With limitNum 3, buyNum 1 and a count of 2 the offer is used up, so a new list is requested,
  // unless it is a special offer with a player limit.
  if (screen.IsGone(*mMall)) screen.ReqGoods();
  else Init(mMall);
}
