/*
 * Sells gold or energy in one pop-up, whose texts, offers and counters come from a table row
 * picked by the kind being sold. The controller replaces any open pop-up, loads a new one and
 * fills it before it appears. Buying checks the day's limit and then the diamonds, sends the
 * number of the purchase, and the reply updates the shared daily counter and redraws the panel.
 * Sharing the game is a second way to the same goods. The callback given on opening is kept in the
 * controller and runs after the window has closed.
 */
#include "assets/SoundLoaders.h"
#include "battle_screens/Sharing.h"
#include "boot/platform/WXShare.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/DailyInfo.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/VipConst.h"
#include "features/shop/BuyGoldEnergyController.h"
#include "features/shop/ChargeAndVIPController.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqMall.h"
#include "state/EventController.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/ScreenHooks.h"
#include "ui/UIImgNum.h"

namespace {
// The values index kSales and the paired widget lists and are also sent with the share claim, so
// their order must not change.
enum BuyType { Gold, Energy };
constexpr int kNormalCrit = 10;  // tenths
constexpr float kLargeCrit = 1.1f;
constexpr double kStars = 5;  // seconds
constexpr float kOverPrice = 16;

// What differs between the two.
struct Sale {
  int firstOffer, lastOffer;  // of the day's purchases
  const char *buy, *usedUp;
  const char *shareCount, *effect;
  int DailyInfo::* times;
  int32_t VipConst::* count;
};
constexpr Sale kSales[] = {{101, 199, "摇一摇", "今日摇钱树次数已经用完", "goldCount", "GetGold",
                            &DailyInfo::buyGoldTimes, &VipConst::buyGold},
                           {201, 299, "购买", "今日购买体力次数已耗尽", "strengthCount", "GetEnergy",
                            &DailyInfo::buyEnergyTimes, &VipConst::buyEnergy}};

EventController& Hub() { return *GlobalManager::instance->eventController; }

// The offer of the day's next purchase; after the last one the price stays.
Rec<Mall> OfferOf(const Sale& sale, int bought) {
  const List<Mall>& offers = UserInstance::instance->playerExtra->mallInfo;
  // Nothing bought yet gives 101 for gold, two bought give 103, and from 98 on it stays at 199.
  const int id = std::min(sale.firstOffer + bought, sale.lastOffer);
  Rec<Mall> last;
  for (auto& offer : offers) {
    if (offer->mallId == id) return offer;
    // Remembers the last offer of this kind in list order, for when the wanted id is not in the
    // list. If the list ends at 110, the 15th purchase still gets an offer. With none of this kind
    // the result is null.
    if (offer->mallId >= sale.firstOffer && offer->mallId <= sale.lastOffer) last = offer;
  }
  return last;
}
}  // namespace

// How many times more gold it was, flying up.
class BuyGoldEnergyCritFly : public Component {
 public:
  FIELD(UIImgNum, goldGridBase);
  FIELD(Label, lbGold);

  void Show(int crit, int gold) {
    // crit is in tenths: 25 reads ×2.5, while 30 reads ×3 without a decimal.
    goldGridBase->SetText(fmt::format("×{:.{}f}", crit / 10.f, crit % 10 ? 1 : 0));
    lbGold->SetText("+" + std::to_string(gold));
    auto grow = Get<TweenScale>();
    // The steps add up: from 30 the text grows to 1.1 times its usual size, from 50 to 1.21 times.
    // This changes the component itself, so it must run on a clone.
    for (int large : {30, 50})
      if (crit >= large) grow->to *= kLargeCrit;
  }
};

class BuyGoldEnergyView : public EasySmallView {
 public:
  FIELDS(SceneObject, panels);  // of gold, of energy; the same for all of these
  FIELDS(Label, lbTimes);
  FIELDS(Label, lbCost);
  FIELDS(SceneObject, price);
  FIELDS(SceneObject, costIcon);
  FIELDS(Label, lbHave);
  FIELDS(Button, btnBuy);
  FIELDS(Label, lbBuy);
  FIELDS(SceneObject, share);
  FIELD(Label, critDesc);
  FIELD(SceneObject, FxStars);
  FIELD(SceneObject, goldCritBase);

  void Show(BuyType type);
  HANDLER(OnClickBuyButton);
  HANDLER(OnClickShare);
  HANDLER(CallBackOnClickClose);
  void AfterWindowClosed() override {
    // The counterpart of hideHenshinModelEvent in Show; the two have to stay paired.
    Hub().showHenshinModelEvent();
    GlobalManager::instance->buyGoldEnergyController->CloseCallBack();
  }

 private:
  const Sale& Mine() const { return kSales[mBuyType]; }
  template <class T>
  const Ref<T>& Of(const std::vector<Ref<T>>& both) const {
    // Needs both widgets wired in the prefab, gold first.
    return both[mBuyType];
  }
  // Read anew on every call, so it follows KeepTimes. Without daily data it counts as nothing
  // bought.
  int buyTimes() const { return UserInstance::DailyInfo() ? (*UserInstance::DailyInfo()).*Mine().times : 0; }
  bool HasTimes() const { return buyTimes() < maxCount; }
  void Fill();
  void KeepTimes(const Rec<DailyInfo>& daily);
  void BuyGold(const Rec<DailyInfo>& daily, int crit, int gold);
  void BuyEnergy(const Rec<DailyInfo>& daily, bool success);
  void Celebrate();
  void HideStars() { FxStars->SetActive(false); }
  void ClaimShared();
  void Shared(bool success);

  BuyType mBuyType = Gold;
  int maxCount = 0;
};
POPUP(BuyGoldEnergyView, AppearEffect(SHRINK, 0.2f, 0.2f, true));
namespace {
COMPONENT(BuyGoldEnergyCritFly);
}

// --- Opening

void BuyGoldEnergyController::BuyGold(Callback<> closed) { Open(false, std::move(closed)); }
void BuyGoldEnergyController::BuyEnergy(Callback<> closed) { Open(true, std::move(closed)); }
void BuyGoldEnergyController::Open(bool energy, Callback<> closed) {
  // The old view goes first, as the controller holds only one view and one callback. A callback
  // given now replaces the earlier one.
  if (goView) goView->Object().Destroy();
  CloseCallBack = std::move(closed);
  CreateViewAysc("Common/Prefab_BuyGoldEnergy", [this, energy](Ref<BuyGoldEnergyView> view) {
    // Filled before ShowWindow, so the window does not appear with the prefab's own texts.
    view->Show(energy ? Energy : Gold);
    ShowWindow();
  });
}

namespace {
// Runs at start-up for its side effect. The second hook is set only if the first Set returns true.
[[maybe_unused]] const bool registered = ScreenHooks::buyGold.Set([] {
  GlobalManager::instance->buyGoldEnergyController->BuyGold();
}) && ScreenHooks::buyEnergy.Set([] { GlobalManager::instance->buyGoldEnergyController->BuyEnergy(); });
}  // namespace

void BuyGoldEnergyView::Show(BuyType type) {
  mBuyType = type;
  const auto vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // The limit depends on the VIP level. A level without a config row gets 0, which turns the buy
  // button into the way to the VIP screen.
  maxCount = vip ? (*vip).*Mine().count : 0;
  for (size_t i = 0; i < panels.size(); ++i) panels[i]->SetActive(i == type);
  // Needs sharing to be enabled and a share of this kind to be left.
  Of(share)->SetActive(Global->ShareEnable() && WXShare->currencyShareCounts[Mine().shareCount] > 0);
  Fill();
  Hub().hideHenshinModelEvent();
}

void BuyGoldEnergyView::Fill() {
  const Rec<Mall> offer = OfferOf(Mine(), buyTimes());
  const bool free = offer && offer->cost == 0;
  Of(lbBuy)->SetText(HasTimes() ? Mine().buy : "查看VIP");
  // Shows what is left, not what was used: 2 bought of 5 reads 3/5.
  Of(lbTimes)->SetText(HasTimes() ? fmt::format("今日可用摇钱树（{}/{}）", maxCount - buyTimes(), maxCount)
                                  : Mine().usedUp);
  Of(price)->SetActive(HasTimes());
  // Moves the button's text up to make room for the price, and back to the middle when the price
  // is hidden.
  Of(lbBuy)->Object().SetLocalPosition({0, HasTimes() ? kOverPrice : 0, 0});
  if (!offer) return;
  Of(costIcon)->SetActive(!free);
  Of(lbCost)->SetText(free ? "本次免费" : std::to_string(offer->cost));
  Of(lbHave)->SetText(offer->num);
  if (mBuyType == Gold) critDesc->SetText(free ? "30%概率暴击2~5倍" : "30%概率暴击5~10倍");
}

// --- Buying

void BuyGoldEnergyView::OnClickBuyButton() {
  // With the day's purchases used up, the button leads to the charge screen and closes the pop-up;
  // where charging is not shown, a toast is all.
  if (!HasTimes()) {
    if (!Global->ShowCharge()) return Toast("今日次数已用完");
    Open<ChargeAndVIPController>();
    return CallBackOnClickClose();
  }
  const Rec<Mall> offer = OfferOf(Mine(), buyTimes());
  if (offer && offer->cost > UserInstance::UserData()->diamond) return GlobalManager::GoToBuyDiamond();
  // The number of the purchase asked for, counted from 1: after two purchases it sends 3.
  const int next = buyTimes() + 1;
  if (mBuyType == Energy) return ReqMall().BuyEnergy(On(this, &BuyGoldEnergyView::BuyEnergy), next);
  // Off and on again restarts the effect if it is still active from the last purchase.
  FxStars->SetActive(false), FxStars->SetActive(true);
  ReqMall().BuyGold(On(this, &BuyGoldEnergyView::BuyGold), next);
}

void BuyGoldEnergyView::KeepTimes(const Rec<DailyInfo>& daily) {
  // Copies only the counter of the kind on sale into the shared data. Fill runs even without daily
  // data.
  if (daily && UserInstance::DailyInfo()) (*UserInstance::DailyInfo()).*Mine().times = (*daily).*Mine().times;
  Fill();
}

void BuyGoldEnergyView::BuyGold(const Rec<DailyInfo>& daily, int crit, int gold) {
  // Comes before the checks, so the count on screen is brought up to date even when no gold was
  // given.
  KeepTimes(daily);
  // A crit of 0 means that no purchase took place; 10 is the plain amount, and only more than that
  // gets the flying text.
  if (crit == 0) return Toast("正在同步摇钱树剩余次数，请重试");
  Celebrate();
  if (crit <= kNormalCrit) return;
  // A clone for each crit keeps the hidden original at its own size for the next one.
  Ref<SceneObject> fly = goldCritBase->Clone(goldCritBase->Parent());
  fly->SetActive(true);
  fly->Get<BuyGoldEnergyCritFly>()->Show(crit, gold);
}

void BuyGoldEnergyView::BuyEnergy(const Rec<DailyInfo>& daily, bool success) {
  KeepTimes(daily);
  if (success) Celebrate();
}

void BuyGoldEnergyView::Celebrate() {
  if (mBuyType == Gold) Invoke(&BuyGoldEnergyView::HideStars, kStars);
  // The effect is put into the panel on show. If it cannot be loaded, the sound still plays.
  if (auto effect = Template::Load(std::string("GamePrefab/UIFxs/") + Mine().effect)) effect->Clone(Of(panels).get());
  GameTool::PlaySoundEffect("uiCommon/BuyGold");
}

// --- One more for sharing the game

void BuyGoldEnergyView::OnClickShare() { Sharing::Start({}, On(this, &BuyGoldEnergyView::ClaimShared)); }
void BuyGoldEnergyView::ClaimShared() {
  // Taken off when sharing is done, before the server has replied.
  --WXShare->currencyShareCounts[Mine().shareCount];
  ReqDailyInviteInfo().GetGoldOrStrength(On(this, &BuyGoldEnergyView::Shared), mBuyType, buyTimes() + 1);
}
void BuyGoldEnergyView::Shared(bool success) {
  if (!success) return;
  Fill();
  Celebrate();
  Of(share)->SetActive(false);
}

void BuyGoldEnergyView::CallBackOnClickClose() {
  // Stops what is still scheduled, such as hiding the stars, before the window goes.
  StopRoutines();
  CloseWindow();
}
