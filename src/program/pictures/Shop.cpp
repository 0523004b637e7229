/*
 * Opens the shop, recharge, bag and draw screens and the popups that belong to them. Popups are
 * mostly reached through controllers held by the global manager and are handed records made up on
 * the spot, so they need no purchase. Full screens are pushed through UIManager, with fields such
 * as the panel or mall type set beforehand. Panels inside a screen are opened by a delayed
 * callback that finds the view under the UIManager object once it exists.
 */
#include "boot/platform/VqSDKController.h"
#include "entities/AwardConfig.h"
#include "entities/Mall.h"
#include "entities/MallConst.h"
#include "entities/TinyAwardConfig.h"
#include "features/shop/BuyGoldEnergyController.h"
#include "features/shop/ChargeAndVIPController.h"
#include "features/shop/ChargePopUpController.h"
#include "features/shop/GoodsAttributeController.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "features/shop/LimitTimeActivityTipsController.h"
#include "features/shop/LimitTimePackageController.h"
#include "features/shop/MessageChargeController.h"
#include "features/shop/MessagerRechargeController.h"
#include "features/shop/PropsView.h"
#include "features/shop/ShopMallController.h"
#include "features/shop/TenLuckyDrawView.h"
#include "features/shop/UseSpecialGiftPackController.h"
#include "features/shop/VipLevelUpContriller.h"
#include "program/Pictures.h"
#include "state/AwardText.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

namespace {
// Builds a minimal goods record priced in diamonds. Fields not set here keep their defaults, so
// callers add what their popup needs, as the gift entry does.
Rec<Mall> Offer(int goodsId, const char* name, int cost) {
  auto mall = New<Mall>();
  mall->goodsId = goodsId, mall->name = name, mall->cost = cost, mall->costType = MallConst::COST_TYPE_DIAMOND;
  return mall;
}
// gotoPanel is set before the push, which lets one controller open on either the VIP or the
// recharge panel.
void Charge(ChargeAndVIPController::PanelType panel) {
  auto screen = New<ChargeAndVIPController>();
  screen->gotoPanel = panel;
  UIManager::NextMoudle(screen);
}
}  // namespace

PICTURE(purchase, "level60") { GlobalManager::instance->goodsAttributeController->Show(Offer(15, "特级经验瓶", 180)); }
PICTURE(purchase_gift, "level60") {
  auto gift = Offer(35001, "成长礼包", 680);
  // A gift needs both its group type and an award config. The award text lists four entries; the
  // last, "3,0,200000", is kind 3, item 0, count 200000.
  gift->goodType = MallConst::GROUP_GIFT;
  gift->tinyAwardConfig = New<TinyAwardConfig>();
  gift->tinyAwardConfig->awardInfo = "0,17,10;0,15,20;0,47,5;3,0,200000";
  GlobalManager::instance->goodsAttributeController->Show(gift);
}
PICTURE(gold, "level60") { GlobalManager::instance->buyGoldEnergyController->BuyGold(); }
PICTURE(energy, "level60") { GlobalManager::instance->buyGoldEnergyController->BuyEnergy(); }
PICTURE(vip, "level60", 2) { Charge(ChargeAndVIPController::VIP); }
PICTURE(charge, "level60", 2) { Charge(ChargeAndVIPController::CHARGE); }
PICTURE(shop, "level60", 2) { UIManager::NextMoudle(New<ShopMallController>()); }
PICTURE(shop_gold, "level60", 2) {
  auto mall = New<ShopMallController>();
  // Chosen before the push; the plain shop entry leaves the type at its default.
  mall->type = ShopMallController::GOLD;
  UIManager::NextMoudle(mall);
}
PICTURE(bag, "level60", 2) { UIManager::NextMoudle(New<PropsController>()); }
PICTURE(draw, "level60", 2) { UIManager::NextMoudle(New<TenLuckyDrawController>()); }
PICTURE(packages, "level60", 2) { UIManager::NextMoudle(New<LimitTimePackageController>()); }
PICTURE(draw_reveal, "level60", 6) {
  UIManager::NextMoudle(New<TenLuckyDrawController>());
  // Looks the view up when it runs, not when it is created, because the screen has only just been
  // pushed at that point.
  auto reveal = [] {
    auto view = SceneObject::FindInScene("UIManager")->GetInChildren<TenLuckyDrawView>();
    // Skipping is toggled before the result is delivered, so it already applies when the reveal
    // begins.
    view->ToggleSkipAnim();
    // Passes a made-up result of ten awards straight to the purchase callback, so no draw is
    // requested. The second entry, "8,3060,1", becomes type 8, item 3060, count 1.
    view->BuyCallBack(AwardText::stringToAwardList(
        "0,89,5;8,3060,1;0,14,3;0,7000,10;9,9050,1;0,46,2;3,0,20000;8,3100,1;0,3010,1;0,20,1"));
  };
  // The two-second delay lets the draw screen come up before its view is searched for.
  PersistInstance::DelayExecute(2, reveal);
}
PICTURE(sources, "level60") { GlobalManager::instance->goodsDetailsGotController->GuiderShowDetails(43); }

// --- What lies over them

PICTURE(draw_odds, "level60", 3) {
  UIManager::NextMoudle(New<TenLuckyDrawController>());
  // Calls the odds button's handler one second after the push, when the view can be found.
  PersistInstance::DelayExecute(
      1, [] { SceneObject::FindInScene("UIManager")->GetInChildren<TenLuckyDrawView>()->OnDisplayAwardButtonClick(); });
}
PICTURE(bag_use, "level60", 3) {
  UIManager::NextMoudle(New<PropsController>());
  PersistInstance::DelayExecute(1, [] {
    auto view = SceneObject::FindInScene("UIManager")->GetInChildren<PropsView>();
    // Shows the count panel for the player's own pack entry of item 31, so the picture depends on
    // what the account's bag holds.
    view->countPanel->Show(UserInstance::GetPack(31), 0, {});
  });
}
PICTURE(bag_trial, "level60", 3) {
  UIManager::NextMoudle(New<PropsController>());
  PersistInstance::DelayExecute(1, [] {
    auto card = New<ExRoleCardConfig>();
    // A made-up trial card for role 6 with three different durations, 1, 3 and 7, so each option
    // can be told apart.
    card->itemId = 30060, card->roleId = 6, card->lastTime1 = 1, card->lastTime2 = 3, card->lastTime3 = 7;
    SceneObject::FindInScene("UIManager")->GetInChildren<PropsView>()->experiencePanel->InitExperi(card, false, {});
  });
}
PICTURE(choice_pack, "level60") {
  auto pack = New<AwardConfig>();
  // id and subType get the same number in one chained assignment. The loot text offers five
  // choices, each with its own item and count.
  pack->id = pack->subType = 35001, pack->name = "材料自选礼包",
  pack->lootInfo = "0,43,20;0,44,20;0,45,10;0,47,5;0,89,5";
  GlobalManager::instance->useSpecialGiftPackController->show(pack);
}
PICTURE(order, "level60") {
  SceneObject::FindInScene("UIManager")->Add<VqSDKController>();  // knows the order
  GlobalManager::instance->messageChargeController->Show();
}
PICTURE(pay_ways, "level60") { GlobalManager::instance->messagerRechargeController->Show(Offer(0, "680钻石", 68)); }
PICTURE(vip_up, "level60") { GlobalManager::instance->vipLevelUpContriller->Show(7); }
PICTURE(charge_offer, "level60") { GlobalManager::instance->ChargePopUpController->Show(); }
PICTURE(package_offer, "level60", 2) {
  auto offer = New<LimitTimeActivityTipsController>();
  // The package type must be chosen before the window opens, as nothing sets it afterwards.
  offer->packageType = LimitTimeActivityTipsController::ROLE_UPGRADE;
  UIManager::NextMoudleForNewWin(offer);
}
