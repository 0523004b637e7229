/*
 * Turns the chosen recipe into a request and shows what came of it. The player's way leads from
 * OnClickCompoundButton through a picker for the number to CombinePiece; the guide's way is
 * GuiderCompound. Both raise isCompounding and the blocker, and both end in Free, after a refusal,
 * a failure or the end of ShowResult. The product is read from Current() again after the reply, so
 * the choice must not change in between.
 */
#include "assets/SoundLoaders.h"
#include "entities/Award.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "features/collection/CompoundView.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/shop/GoodsAttributeController.h"
#include "features/shop/ShopMallController.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPack.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/Replies.h"
#include "ui/UIManager.h"

// How many, the request, and what it has made.

namespace {
constexpr int kFirstCard = 3000, kLastCard = 3999, kGuided = 3200;

bool IsCard(int itemId) { return itemId > kFirstCard && itemId <= kLastCard; }

void OfferGold() {
  if (!Global->ShowCharge()) return Toast("金币不足");
  Dialog().Show("提示", "金币不足， 请前往充值？",
                [] { OpenWindow<ShopMallController>([](auto& mall) { mall.type = mall.GOLD; }); }, {});
}
}  // namespace

void CompoundView::OnClickCompoundButton() {
  if (isCompounding) return Toast("正在合成中....!");
  const Rec<Combine> recipe = Current();
  // Does nothing while another screen is on top, so that a second tap can't open the picker over
  // it.
  if (!recipe || recipe->toInfo.empty() || UIManager::getCurrUIController() != controller) return;
  if (UserInstance::UserData()->gold < recipe->gold) return OfferGold();
  const int most = Recipes::MostTimes(*recipe);
  if (most < 1) return Toast("所需的碎片不足，赶紧点击碎片查看来源去获取吧!");

  // The picker takes a shop row, so one is made up here: the price is for one making, and limitNum
  // carries the most that the pieces allow.
  auto offer = New<Mall>();
  offer->mallId = offer->goodsId = recipe->toInfo[0]->itemId;
  offer->name = GameTool::GetNameByItemId(offer->goodsId);
  offer->cost = recipe->gold, offer->costType = Award::TYPE_GOLD, offer->limitNum = most;
  auto& picker = *GlobalManager::instance->goodsAttributeController;
  picker.callBackWhitParam = On(this, &CompoundView::CombinePiece);
  picker.Show(offer, GoodsAttributeController::COMPOUND);
}

void CompoundView::CombinePiece(int buyNum) {
  const Rec<Combine> recipe = Current();
  if (buyNum <= 0 || !recipe) return;
  combineNum = buyNum, isCompounding = true, guided_ = false;
  const int product = recipe->toInfo[0]->itemId;
  // Asked before the request goes out, because afterwards she may already be among the player's
  // characters. Card 3051 belongs to character 51 / 10 = 5.
  isNewRole = IsCard(product) && !UserInstance::MyRole((product - kFirstCard) / 10);
  blocker->Object().SetActive(true);
  ReqPack(WhenRefused(On(this, &CompoundView::Free)))
      .Combine(On(this, &CompoundView::GetCompoundResult), recipe->id, buyNum);
}

void CompoundView::GuiderCompound() {
  if (isCompounding) return Toast("正在合成中....!");
  const Rec<Combine> recipe = Current();
  if (!recipe) return;
  // The guide checks neither gold nor pieces here and asks for one. isNewRole can stay as it is,
  // since ShowProduct looks at guided_ first.
  isCompounding = guided_ = true;
  blocker->Object().SetActive(true);
  ReqGuide(WhenRefused(On(this, &CompoundView::Free)))
      .CombineTiePi(On(this, &CompoundView::GetCompoundResult), recipe->id, 1);
}

void CompoundView::GetCompoundResult(bool success) {
  // Free isn't called here on success: ShowResult does that itself when it ends, which keeps the
  // blocker up during the effect.
  if (success) return static_cast<void>(StartRoutine(ShowResult()));
  Free();
  Toast("合成失败....");
}

void CompoundView::Free() {
  combineNum = 0, isCompounding = false;
  blocker->Object().SetActive(false);
  compoundFx->SetActive(false);
}

Routine CompoundView::ShowResult() {
  Finally free([this] { Free(); });  // also when the screen is left meanwhile
  GameTool::PlaySoundEffect("uiCommon/CompoundProp");
  compoundFx->SetActive(true);
  co_await Seconds(1.5);
  compoundFx->SetActive(false);
  ShowProduct();
  UpdateAllData();
}

void CompoundView::ShowProduct() {
  const Rec<Combine> recipe = Current();
  const Rec<Award>& made = recipe->toInfo[0];
  if (!guided_ && !IsCard(made->itemId)) {
    // A copy, because the award belongs to the recipe and its number must stay unchanged.
    // combineNum still holds the request's number, as Free runs only after this.
    auto all = New<Award>(*made);
    all->num = std::max(combineNum, 1);
    return ShowAwards({all});
  }
  auto fill = [&](GetSingleRoleConroller& show) {
    // The guide gets its own card whatever the recipe made, on a full screen instead of in a
    // window.
    show.isEnable = !guided_;
    show.RoleId = guided_ ? kGuided : made->itemId;
    show.type = guided_ || isNewRole ? GetSingleType::ROLE : GetSingleType::GOTROLE;
  };
  guided_ ? Open<GetSingleRoleConroller>(fill) : OpenWindow<GetSingleRoleConroller>(fill);
}
