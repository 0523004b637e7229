/*
 * Shows one screen with two sides, the offers for money and the pages of VIP levels. Each load
 * asks the server for the offers and the player's VIP state, and only the reply fills the header
 * and opens the side the controller asks for. One button swaps the sides, and the field behind it
 * holds the side to show next. VIP pages are clones that slide past each other one at a time.
 * Pop-ups are told to hide on each load and to show again when the player leaves.
 */
#include "features/shop/ChargeAndVIPView.h"

#include "config/XmlSysConfig.h"
#include "engine/Tween.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/VipConst.h"
#include "features/gifts/FirstChargeController.h"
#include "features/shop/ChargeItem.h"
#include "features/shop/VipItem.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqOrder.h"
#include "state/DisplayHelper.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/Open.h"

SCREEN(ChargeAndVIPController, ChargeAndVIPView, PrefabAttr("ChargeAndVIP/Prefab_ChargeAndVIP", REMOTE), AppleIOSLimit,
       PARAM(gotoPanel));

namespace {
using PanelType = ChargeAndVIPController::PanelType;
constexpr int MaxVipLevel = 25;
// Registered at start-up, so that other code can open the screen by number: 0 is CHARGE, 1 is VIP.
[[maybe_unused]] const bool registered = SessionHooks::OpenCharge.Set(
    [](int panel) { Open<ChargeAndVIPController>([=](auto& charge) { charge.gotoPanel = PanelType(panel); }); });
constexpr float kBeside = 750, kSlide = 0.5f;  // where pages come from, and how long that takes
enum FirstCharge { NotYet, CanTake, Taken };

EventController& Hub() { return *GlobalManager::instance->eventController; }
int MyLevel() { return UserInstance::UserData()->vipLevel; }
int64_t Charged() { return UserInstance::UserData()->player->sumCharge; }
// Stays at 25 for a player who is already there.
int NextLevel() { return std::min(MyLevel() + 1, MaxVipLevel); }
int64_t ChargeOf(int level) {
  const auto row = XmlSysConfig::FindVipByLevel(level);
  // A level without a config row costs 0, which ShowHeader takes as nothing left to reach.
  return row ? row->totalRecharge : 0;
}
}  // namespace

void ChargeAndVIPController::ToCharge() {
  Open<ChargeAndVIPController>([](auto& screen) { screen.gotoPanel = CHARGE; });
}
void ChargeAndVIPController::DoRefresh() {
  // The reply reads gotoPanel again, so it has to be set before the reload. Without it, a screen
  // opened on VIP would return there.
  gotoPanel = CHARGE;
  if (view) view->Reload();
}

void ChargeAndVIPView::InitView() {
  Hub().UserDataChangeEvent.Add(On(this, &ChargeAndVIPView::UpdateDesLabel));
  SessionHooks::RefreshChargeScreens.Add(On(this, &ChargeAndVIPView::Reload));
  Reload();
}

void ChargeAndVIPView::Reload() {
  ReqOrder().QueryOrderMall(On(this, &ChargeAndVIPView::CallBackMallData));
  Hub().hideEasySmallViewEvent();
}

void ChargeAndVIPView::InitData() {
  const Rec<Vip>& vip = UserInstance::instance->playerExtra->vip;
  // Without VIP data the player counts as not having charged, so the button shows without a red
  // dot.
  const int state = vip ? vip->firstCharge : NotYet;
  btnFirstCharge->Object().SetActive(state != Taken);
  DisplayHelper::ShowRedPoint(&btnFirstCharge->Object(), state == CanTake);
}

void ChargeAndVIPView::CallBackMallData(const List<Mall>& malls, const Rec<Vip>& vip) {
  mMallInfo = malls, myVip = vip;
  // Sets the side to open, which the switch below then shows. The data must be stored first, as
  // the switch does nothing while myVip is null.
  curPanl = GetController()->gotoPanel;
  ShowHeader();
  OnClickSwitchVipAndCharge();
}

// --- The header

void ChargeAndVIPView::ShowHeader() {
  const int level = MyLevel();
  UpdateDesLabel();
  btnFirstCharge->Object().SetActive(myVip->firstCharge == NotYet);
  const int64_t needed = ChargeOf(NextLevel());
  lbProgress->SetText(fmt::format("{}/{}", Charged(), needed));
  // The test for needed also keeps the division below from dividing by zero.
  const bool isFull = level >= MaxVipLevel || needed <= 0;
  // Both are cast first, as whole numbers would give 0 until the level is reached: 300 of 1200
  // fills a quarter.
  progress->SetValue(isFull ? 1 : static_cast<float>(Charged()) / static_cast<float>(needed));
  curMedal->SetActive(level < MaxVipLevel);
  curLevel->SetText(level), nextLevel->SetText(NextLevel());
}

void ChargeAndVIPView::UpdateDesLabel() {
  // The order matters: at the top level NextLevel is the level itself, so the difference at the
  // end would mean nothing. Otherwise, with 1000 needed and 700 charged, the text asks for 300
  // more.
  if (MyLevel() >= MaxVipLevel) return lbDescription->SetText("[CEA680]最高VIP等级");
  if (MyLevel() == 0) return lbDescription->SetText("[CEA680]再充值任意金额可成为");
  lbDescription->SetText(
      fmt::format("[CEA680]再充值[-][FECC45]{}[-][CEA680]钻石可成为", ChargeOf(NextLevel()) - Charged()));
}

void ChargeAndVIPView::OnClickFirstCharge() { OpenWindow<FirstChargeController>(); }

void ChargeAndVIPView::OnClickSwitchVipAndCharge() {
  if (!myVip) return;  // not loaded yet
  monthCardPanel->SetActive(false);
  // curPanl is the side to show now, and is turned to the other one below. With CHARGE, the offers
  // appear, the button reads VIP特权 and the next press shows VIP.
  const bool charges = curPanl == ChargeAndVIPController::CHARGE;
  chargePanel->SetActive(charges), vipPanel->SetActive(!charges);
  btnSwitch->SetText(charges ? "VIP特权" : "充值");
  curPanl = charges ? ChargeAndVIPController::VIP : ChargeAndVIPController::CHARGE;
  // Level 0 has no page of its own, so such a player starts at page 1.
  if (charges) ShowMalls();
  else ShowVip(std::max(1, MyLevel()));
}

// --- Charging

void ChargeAndVIPView::ShowMalls() {
  List<Mall> offers;
  for (auto& mall : mMallInfo)
    if (ChargeItem::IsOffered(*mall, *myVip)) offers.push_back(mall);
  // Sorted by goodRank, and by mallId where ranks are equal: (1, 7) comes before (2, 3).
  std::ranges::sort(offers, {}, [](auto& mall) { return std::pair(mall->goodRank, mall->mallId); });
  FillGrid<ChargeItem>(chargeGrid, chargeItem, offers,
                       [this](ChargeItem& row, const Rec<Mall>& mall) { row.Init(mall, *myVip); });
}

void ChargeAndVIPView::OpenBuyPanel() {
  monthCardPanel->SetActive(true);
  // The list is asked for once in the view's life. The flag is set on sending, so closing and
  // opening the panel again does not ask twice.
  if (!std::exchange(isGetMonthData, true)) ReqOrder().QueryMonthCardList(On(this, &ChargeAndVIPView::FillMonthCards));
}
void ChargeAndVIPView::FillMonthCards(const List<Mall>& malls) {
  FillGrid<ChargeItem>(monthCardGrid, monthCardItem, malls,
                       [](ChargeItem& row, const Rec<Mall>& mall) { row.InitMonthCard(mall); });
}
void ChargeAndVIPView::CloseBuyPanel() { monthCardPanel->SetActive(false); }

void ChargeAndVIPView::OpenDonatePanel() {
  donatePanel->SetActive(true);
  // Loaded once, in the same way as the month cards.
  if (!std::exchange(isGetDonateData, true)) ReqOrder().QueryDonationList(On(this, &ChargeAndVIPView::FillDonations));
}
void ChargeAndVIPView::FillDonations(const List<Mall>& malls) {
  FillGrid<ChargeItem>(donateGrid, donateItem, malls,
                       [](ChargeItem& row, const Rec<Mall>& mall) { row.InitDonateCard(mall); });
}
void ChargeAndVIPView::CloseDonatePanel() { donatePanel->SetActive(false); }

// --- VIP levels

Ref<SceneObject> ChargeAndVIPView::AddPage(int level) {
  Ref<SceneObject> page = vipItem->Clone(vipPages.get());
  page->SetActive(true);
  // The second argument tells whether this level is listed in the player's vipBonus. Without a
  // config row the page stays as the prefab has it.
  if (auto row = XmlSysConfig::FindVipByLevel(level))
    page->Get<VipItem>()->Init(row, std::ranges::count(myVip->vipBonus, level) > 0);
  return page;
}

void ChargeAndVIPView::ShowVip(int level) {
  // The player may switch sides during a slide, when two pages exist. Both go, and isMoving is
  // reset so that the arrows work again.
  for (auto& page : {oldVipItem, newVipItem})
    if (page) page->Destroy();
  isMoving = false;
  curIndex = std::min(level, MaxVipLevel);
  oldVipItem = AddPage(curIndex);
}

void ChargeAndVIPView::OnClickNext() { SlideTo(curIndex + 1, kBeside); }
void ChargeAndVIPView::OnClickPrevious() { SlideTo(curIndex - 1, -kBeside); }

void ChargeAndVIPView::SlideTo(int level, float from) {
  // A press during a slide is ignored, since there is room for only one incoming page. At level 1
  // and at level 25 the outward arrow does nothing.
  if (isMoving || level < 1 || level > MaxVipLevel) return;
  isMoving = true;
  curIndex = level;
  newVipItem = AddPage(level);
  // For the next level the new page starts at 750 and moves to 0 while the old one moves to -750;
  // going back mirrors this.
  newVipItem->SetLocalPosition({from, 0, 0});
  Tween::MoveLocal(newVipItem.get(), {0, 0, 0}, kSlide);
  // Both moves take equally long, so one callback is enough to finish the slide.
  Tween::MoveLocal(oldVipItem.get(), {-from, 0, 0}, kSlide)->OnDone(On(this, &ChargeAndVIPView::Slid));
}
void ChargeAndVIPView::Slid() {
  oldVipItem->Destroy();
  // Empties newVipItem as it hands the page over. Otherwise both fields would name the same page
  // and ShowVip would destroy it twice.
  oldVipItem = std::exchange(newVipItem, {});
  isMoving = false;
}

void ChargeAndVIPView::ClickBack() {
  // Sent before the base class handles going back.
  Hub().showEasySmallViewEvent();
  StopRoutines();
  BaseView::ClickBack();
}
void ChargeAndVIPView::ClickHome() {
  BaseView::ClickHome();
  // Sent after the base class has handled going home, the reverse of ClickBack, so listeners that
  // look at the open screens run after that step.
  Hub().showEasySmallViewEvent();
}
