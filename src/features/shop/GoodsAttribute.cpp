/*
 * Shows one offer with its price, lets the player choose a count, and buys or compounds it. Show
 * creates the view, hands over the callbacks and runs init, which ends with Add(0) to write the
 * first count and cost. A tap on buy goes to the caller's callback, hands back the count for
 * compounding, or checks limit and diamonds and sends a request. A successful reply shows the
 * awards, and Finish then tells the caller and closes. buyNum is shared by these steps, and Add is
 * the one place that changes it.
 */
#include "config/ItemIds.h"
#include "config/XmlSysConfig.h"
#include "engine/ui/Sprite.h"
#include "entities/Award.h"
#include "entities/DollHouseItem.h"
#include "entities/ItemBase.h"
#include "entities/Mall.h"
#include "entities/MallConst.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "entities/TinyAwardConfig.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/shop/GoodsAttributeController.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqMall.h"
#include "requests/ReqPlayerPermit.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/AwardStrip.h"
#include "ui/HoldToRepeat.h"
#include "ui/MessageController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/PropItem.h"

class GoodsAttribute : public EasySmallView {
 public:
  FIELD(Label, title);
  FIELD(Label, caption);  // of its button
  FIELD(Label, lbName);
  FIELD(Label, lbOwned);
  FIELD(Label, lbExplain);
  FIELD(Label, lbCount);
  FIELD(Label, lbCost);
  FIELD(Sprite, spCost);
  FIELD(PropItem, propItem);
  FIELD(Transform, countBlock);
  FIELD(Transform, plusTenGo);
  FIELD(Transform, plusOne);
  FIELD(Transform, MinusOne);
  FIELD(AwardStrip, giftItems);

  // callBack takes no count and on some paths stands for the purchase itself; callBackWhitParam
  // receives the chosen count.
  Callback<> callBack;
  Callback<int> callBackWhitParam;

  void init(const Rec<Mall>& mall, int type, bool isShowPlusTen);
  HANDLER(OnClickBuy);
  HANDLER(OnClickPlusOne);
  HANDLER(OnClickPlusTen);
  HANDLER(OnClickMinusOne);
  HANDLER(Close);

 private:
  void Describe();
  void ShowGift();
  void Add(int count);
  bool IsWithinLimit();
  bool HasDiamonds();
  void Request();
  void CallBackBuyGoods(const List<Award>& awards);
  Routine Finish();

  Rec<Mall> mMall;
  // owned is the number held when the window opened. It is not updated, so after a purchase it
  // still tells whether the piece is the first.
  int buyNum = 1, sourcesType = 0, owned = 0;
  bool isShowPlus = true;  // more than one can be bought
};
POPUP(GoodsAttribute, AppearEffect(SHRINK, true));

namespace {
constexpr int kFirstRole = 3001, kLastRole = 3999, kRoleCards = 3000, kCardsOfRole = 10;
constexpr float kCountAlone = -4;  // its place without buttons beside it
constexpr int kMostReleasedSteps = 3;

// Furniture goes to the doll house, everything else into the bag.
int OwnedOf(int goodsId) {
  // Currencies appear as the negative of their award kind, and gold is the one counted here.
  if (goodsId == -Award::TYPE_GOLD) return UserInstance::UserData()->gold;
  if (!ItemIds::IsFurniture(goodsId)) return UserInstance::GetCountInPack(goodsId);
  const auto piece =
      UserInstance::instance->playerExtra->houseItemList.Find([goodsId](auto& own) { return own->itemId == goodsId; });
  return piece ? piece->num : 0;
}

// Before the charge screen comes because the server missed diamonds: what could not be paid is not asked again.
[[maybe_unused]] const bool registered = SessionHooks::CloseItemDetails.Set([] {
  if (auto& open = GlobalManager::instance->goodsAttributeController->goView) open->Object().Destroy();
});
}  // namespace

void GoodsAttributeController::Show(const Rec<Mall>& mall, int type, Callback<> back, bool isShowPlusTen,
                                    bool isAutoBuy) {
  // Taken out before the check for null, so that a callback meant for this call can't stay behind
  // for the next one.
  auto bought = std::exchange(callBackWhitParam, {});
  if (!mall) return;
  // Captures by copy, because the view may arrive after Show has returned and its arguments are
  // gone.
  CreateViewAysc("Common/Prefab_GoodsAttribute", [=](Ref<GoodsAttribute> view) {
    view->callBack = back, view->callBackWhitParam = bought;
    view->init(mall, type, isShowPlusTen);
    view->InitWindow();
    NewbieGuideView::Join("goodsAttribute", view.get(), {{"OnClickBuy", &GoodsAttribute::OnClickBuy}});
    // Comes last: the purchase needs the offer and the callbacks that the lines above have set.
    if (isAutoBuy) view->OnClickBuy();
  });
}

void GoodsAttributeController::Close() { CloseWindow(); }
void GoodsAttributeController::OnClickBuy() {
  if (goView) goView->OnClickBuy();
}

// --- What it shows

void GoodsAttribute::init(const Rec<Mall>& mall, int type, bool isShowPlusTen) {
  mMall = mall, sourcesType = type, isShowPlus = isShowPlusTen;
  // Without the plus buttons the count stays at 1, so its block moves to where it stands alone.
  if (!isShowPlus) {
    countBlock->SetLocalPosition({kCountAlone, countBlock->LocalPosition().y, 0});
    for (auto* button : {&plusTenGo, &plusOne, &MinusOne}) (*button)->SetActive(false);
  }
  if (type == GoodsAttributeController::COMPOUND) title->SetText("合成"), caption->SetText("合成");
  lbName->SetText(mall->name);
  owned = OwnedOf(mall->goodsId);
  lbOwned->SetText(owned);
  // Other currencies show their number where they are spent.
  lbOwned->Object().Parent()->SetActive(mall->goodsId > 0 || mall->goodsId == -Award::TYPE_GOLD);
  Describe();
  // Goods that the caller buys name their price by a kind of award, the others by a kind of money.
  spCost->SetName((isShowPlus ? "-" : "award/") + std::to_string(mall->costType));
  propItem->Init(mall);
  if (mall->num < 2) propItem->num->SetText("");
  for (auto* plus : {&plusTenGo, &plusOne}) HoldToRepeat::BindBesideClick(*plus, On(this, &GoodsAttribute::Add));
  // The repeat reports positive steps, which are turned round here to count down.
  HoldToRepeat::BindBesideClick(MinusOne, On(this, [this](int steps) { Add(-steps); }), kMostReleasedSteps);
  // Adds nothing, but writes the count and cost labels and applies the bounds.
  Add(0);
}

void GoodsAttribute::Describe() {
  if (mMall->goodType == MallConst::GROUP_GIFT) return ShowGift();
  // Whole role cards take their name and text from the role instead of the item row.
  if (mMall->goodsId >= kFirstRole && mMall->goodsId <= kLastRole && ItemIds::IsWholeRoleCard(mMall->goodsId)) {
    // Card 3120 gives (3120 - 3000) / 10 = 12 as the role's id.
    const auto role = XmlSysConfig::FindRole((mMall->goodsId - kRoleCards) / kCardsOfRole);
    if (role) lbName->SetText(role->name);
    return lbExplain->SetText(role ? role->description : "");
  }
  const auto item = Global->GetItemBaseById(mMall->goodsId);
  lbExplain->SetText(item ? item->info : "");
}

void GoodsAttribute::ShowGift() {
  lbExplain->SetText("购买将会获得：");
  // A gift without a config keeps its heading but fills no strip.
  if (mMall->tinyAwardConfig) giftItems->Show(mMall->tinyAwardConfig->awardInfo);
}

void GoodsAttribute::Add(int count) {
  const bool compounds = sourcesType == GoodsAttributeController::COMPOUND;  // others meet their limit when they buy
  // The count can't fall below 1: 3 with -10 gives 1.
  buyNum = std::max(1, buyNum + count);
  // With a limit of 5, 1 + 10 is cut to 5. A limit of 0 still shows 1, and OnClickBuy then refuses
  // it.
  if (compounds) buyNum = std::min(buyNum, std::max<int>(1, mMall->limitNum));
  lbCount->SetText(buyNum);
  // Multiplied in 64 bits, because a large count could overflow an int.
  lbCost->SetText(int64_t{mMall->cost} * buyNum);
}

void GoodsAttribute::OnClickPlusOne() { Add(1); }
void GoodsAttribute::OnClickPlusTen() { Add(10); }
void GoodsAttribute::OnClickMinusOne() { Add(-1); }
void GoodsAttribute::Close() { CloseWindow(); }

// --- Buying

void GoodsAttribute::OnClickBuy() {
  // Here the caller does the buying, and the window is left open.
  if (!isShowPlus) return callBack();
  // Compounding sends no request from here. It passes the count on and closes, but only if no
  // plain callback was given; with one, the purchase below is taken.
  if (sourcesType == GoodsAttributeController::COMPOUND && !callBack) {
    if (buyNum > mMall->limitNum) return;
    callBackWhitParam(buyNum);
    return Close();
  }
  // The order matters: a count above the limit is corrected before its cost is compared with the
  // diamonds.
  if (IsWithinLimit() && HasDiamonds()) Request();
}

bool GoodsAttribute::IsWithinLimit() {
  // The offer's own buyNum is what was bought before, the member is what is wanted now. Limit 10
  // with 7 bought leaves 3.
  const int left = mMall->limitNum - mMall->buyNum;
  if (mMall->limitType == MallConst::LIMIT_NIL || buyNum <= left) return true;
  if (left < 1) return Dialog().Show("购买数量超出限购数量"), false;
  // Wanting 5 with 3 left adds -2 and shows 3. The method still returns false, so the player sees
  // the new count and has to tap again.
  Add(left - buyNum);
  Dialog().Show("购买数量超出限购数量，已为您重设为最大数量");
  return false;
}

bool GoodsAttribute::HasDiamonds() {
  // Other currencies aren't checked here and go straight on to the request.
  if (mMall->costType != MallConst::COST_TYPE_DIAMOND) return true;
  if (UserInstance::UserData()->diamond >= int64_t{mMall->cost} * buyNum) return true;
  GlobalManager::GoToBuyDiamond();
  return false;
}

void GoodsAttribute::Request() {
  const auto bought = On(this, &GoodsAttribute::CallBackBuyGoods);
  const int id = mMall->mallId, cost = mMall->costType, type = mMall->buyType;
  // For the league currencies the callback takes the place of a request. The kind of money is
  // tested before the kind of purchase, so it decides when both would match.
  if (cost == MallConst::COST_TYPE_LEAGUE || cost == MallConst::COST_TYPE_PERSON_LEAGUE) callBack();
  else if (cost == Award::TYPE_PERMIT_PERTAL) ReqPlayerPermit().ExchangeGoods(bought, id, buyNum);
  else if (type == MallConst::BUY_TYPE_PERMIT || type == Award::TYPE_PERMIT_EXP)
    ReqPlayerPermit().BuyPermitGoods(bought, id, buyNum, type);
  else ReqMall().BuyMallGood(bought, id, buyNum);
}

void GoodsAttribute::CallBackBuyGoods(const List<Award>& awards) {
  // An empty reply counts as no purchase: the window stays open and no callback runs.
  if (awards.empty()) return;
  // The show is for a first piece: it must be furniture, not owned when the window opened, and
  // really among the awards.
  const bool isNewFurniture = mMall->goodType == MallConst::GROUP_HOUSE_ITEM && owned == 0 &&
                              awards.Find([&](auto& award) { return award->itemId == mMall->goodsId; });
  if (isNewFurniture) {
    OpenWindow<GetSingleRoleConroller>(
        [this](auto& show) { show.type = GetSingleType::FITMENT, show.RoleId = mMall->goodsId; });
  } else {
    ShowAwards(awards);
  }
  StartRoutine(Finish());
}

Routine GoodsAttribute::Finish() {
  // Waits out the frame in which the awards were opened before the caller is told and this window
  // closes.
  co_await EndOfFrame();
  callBack();
  // Reads buyNum before Close, with the view still there.
  callBackWhitParam(buyNum);
  Close();
}
