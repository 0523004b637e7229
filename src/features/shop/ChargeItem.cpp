/*
 * Fills one tile of the charge screen and answers its tap. Init lets ShowCard refine the text and
 * price of cards, while InitMonthCard and InitDonateCard fill simpler tiles. Whichever ran leaves
 * the offer in mMall, which OnClickBuyBtn reads, so one of them must come before a tap. The tap
 * opens a panel, refuses with a toast, or places an order.
 */
#include "features/shop/ChargeItem.h"

#include "boot/platform/VqSDKController.h"
#include "entities/Mall.h"
#include "entities/MallConst.h"
#include "entities/Vip.h"
#include "features/shop/ChargeAndVIPView.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(ChargeItem);

constexpr int kFullPrice = 99;  // percent; below it the offer wears its discount
constexpr int64_t kDay = 24 * 60 * 60 * 1000;

// Tests the ids as a range. A further timed card must lie between these two and also get a case in
// EndOf, otherwise its end is 0 and it counts as run out.
bool IsTimedCard(int id) { return id >= MallConst::MALL_ITEM_补领卡 && id <= MallConst::MALL_ITEM_蓝钻; }
int64_t EndOf(int card, const Vip& vip) {
  switch (card) {
    case MallConst::ID_MONTH_CARD: return vip.monthCard;
    case MallConst::MALL_ITEM_补领卡: return vip.secondAwardCard;
    case MallConst::MALL_ITEM_红钻: return vip.redCard;
    case MallConst::MALL_ITEM_绿钻: return vip.greenCard;
    case MallConst::MALL_ITEM_蓝钻: return vip.blueCard;
    default: return 0;
  }
}
std::string Yuan(const Mall& mall) { return "￥" + std::to_string(mall.cost); }
}  // namespace

bool ChargeItem::IsOffered(const Mall& mall, const Vip& vip) {
  // Other offers pass at once; the extreme card passes until its id is found among the player's
  // charges.
  return mall.mallId != MallConst::ID_EXTREME_CARD || !std::ranges::count(vip.charge, mall.mallId);
}

int ChargeItem::GetCardHaveDay(const Mall& mall, const Vip& vip) {
  // Both times are in milliseconds. An end 3.5 days ahead divides to 3 and gives 2; a card without
  // an end gives a large negative number.
  return static_cast<int>((EndOf(mall.mallId, vip) - UserInstance::GetServerTime()) / kDay) - 1;
}

void ChargeItem::Init(const Rec<Mall>& mall, const Vip& vip) {
  mMall = mall;
  discountMark->SetActive(mall->discount <= kFullPrice);
  discount->SetText(fmt::format("{}折", mall->discount / 10));
  title->SetText(mall->name);
  icon->mainTextureLater(GameTool::GetChargeIconByItemId(mall->mallId));
  lbCost->SetText(Yuan(*mall));
  spTip->SetActive(mall->goodType == MallConst::RECOMMEND_ITEM && mall->mallId != MallConst::ID_DONATE);
  // Comes last because it overwrites the price set above for the month card and the donation.
  ShowCard(vip);
}

void ChargeItem::ShowCard(const Vip& vip) {
  const int id = mMall->mallId;
  const bool isMonthCard = id == MallConst::ID_MONTH_CARD;
  const bool isCard = isMonthCard || IsTimedCard(id) || id == MallConst::ID_EXTREME_CARD ||
                      id == MallConst::ID_DONATE || id == MallConst::MALL_ITEM_AD卡;
  // An empty text makes Describe hide the label altogether.
  Describe(isCard || mMall->goodType == MallConst::RECHARGE_DOUBLE_ITEM ? mMall->giftContent : "");
  if (id == MallConst::ID_DONATE) lbCost->SetText("立即打赏");
  if (isMonthCard) lbCost->SetText("购买月卡");
  if (!isMonthCard && !IsTimedCard(id)) return;
  monthHaveDay = GetCardHaveDay(*mMall, vip);
  // When the days fall short of the bounds here, the gift text set above stays.
  if (isMonthCard && monthHaveDay > 0) Describe(fmt::format("月卡生效中，剩余：{}天", monthHaveDay));
  if (!isMonthCard && monthHaveDay >= 2) Describe(fmt::format("生效中，剩余：{}天", monthHaveDay));
}

void ChargeItem::Describe(const std::string& text) {
  description->Object().SetActive(!text.empty());
  description->SetText(text);
}

void ChargeItem::InitMonthCard(const Rec<Mall>& mall) {
  mMall = mall;
  title->SetText(mall->name);
  icon->mainTextureLater(GameTool::GetChargeIconByItemId(MallConst::ID_MONTH_CARD));
  lbCost->SetText(Yuan(*mall));
  Describe(mall->giftContent);
}
void ChargeItem::InitDonateCard(const Rec<Mall>& mall) {
  mMall = mall;
  title->SetText(""), icon->SetEnabled(false);
  lbCost->SetText(Yuan(*mall));
  Describe(mall->name);
}

void ChargeItem::OnClickBuyBtn() {
  // The tile must sit below a ChargeAndVIPView in the scene, for the panels belong to that view.
  ChargeAndVIPView& screen = *Object().GetInParents<ChargeAndVIPView>();
  if (mMall->mallId == MallConst::ID_DONATE) return screen.OpenDonatePanel();
  if (mMall->mallId == MallConst::ID_MONTH_CARD) {
    if (monthHaveDay < 1) return screen.OpenBuyPanel();
    return Toast("请等月卡到期后再进行购买");
  }
  screen.CloseBuyPanel();
  VqSDKController::ins()->RequestCreateOrder(mMall, mMall->mallId, mMall->cost, "", {});
}
