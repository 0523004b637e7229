/*
 * Draws one part of a missed reward as taken, ready to take, or for sale. Init and InitAll both
 * call Show for the common look and then replace texts and click handlers, so their own settings
 * must come after that call. The claim state is a set of bits, of which each of the two tests its
 * own.
 */
#include "features/gifts/ReplenishmentItem.h"

#include "battle_screens/Sharing.h"
#include "boot/platform/VqSDKController.h"
#include "entities/Mall.h"
#include "entities/PlayerSecondAward.h"
#include "features/activities/ADPlayHelper.h"
#include "state/Global.h"

COMPONENT(ReplenishmentItem);

// Taken wins over canTake, so just one of Getted, GetButton and BuyButton is on.
void ReplenishmentItem::Show(const std::string& award, bool taken, bool canTake, Callback<> claim) {
  Object().SetActive(true);
  grid->Show(award);
  Getted->SetActive(taken);
  GetButton->Object().SetActive(!taken && canTake);
  GetButton->SetText("领取");
  GetButton->onClick.Set([claim](TapArea&) { claim(); });
  BuyButton->Object().SetActive(!taken && !canTake);
  adSprite->SetActive(ADPlayHelper::IsOpen());
}
void ReplenishmentItem::SetTaken() {
  GetButton->Object().SetActive(false);
  Getted->SetActive(true);
}

void ReplenishmentItem::Init(const std::string& award, int state, Callback<> claim) {
  // One state number covers both parts, so the free bit is masked out. canTake is fixed to true,
  // and the free part is therefore never for sale.
  Show(award, state & PlayerSecondAward::TYPE_AWARD_FREE, true, claim);
  CardDes->SetText("免费的部分");
  // Without sharing, the plain label and handler from Show remain. With it, the claim is handed to
  // Sharing as its callback.
  if (!Global->ShareEnable()) return;
  GetButton->SetText("分享领取");
  GetButton->onClick.Set([claim](TapArea&) { Sharing::Start({}, claim); });
}

void ReplenishmentItem::InitAll(const std::string& award, int state, int days, const Rec<Mall>& mall, Callback<> claim,
                                Callback<> paid) {
  // Day 0 still counts as having the card: 0 can be taken and reads 0 days left, while -1 shows
  // the buy button.
  Show(award, state & PlayerSecondAward::TYPE_AWARD_PAY, days >= 0, claim);
  CardDes->SetText(days < 0 ? "购买补领月卡" : "特权剩余 " + std::to_string(days) + " 天");
  BuyButton->SetText(mall ? "￥" + std::to_string(mall->cost) : "");
  BuyButton->onClick.Set([mall, paid](TapArea&) {
    // Without a Mall entry the price is blank and a tap orders nothing.
    if (mall) VqSDKController::ins()->RequestCreateOrder(mall, mall->mallId, mall->cost, "", paid);
  });
}
