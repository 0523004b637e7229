/*
 * Shows the two draw pools and sends the draws. InitView requests the pools, and
 * GetMagicShopNewInfo fills them when the reply comes. A draw first stores its way, pool and count
 * in the view, because DrawKind and the share counters work from these fields afterwards. Draws
 * from the newbie guide skip BuyNew and set the pool and count themselves, but end in the same
 * BuyCallBack.
 */
#include "features/shop/TenLuckyDrawView.h"

#include "boot/platform/WXShare.h"
#include "engine/Texts.h"
#include "entities/ActivityControl.h"
#include "entities/LastingInfo.h"
#include "entities/MagicShopNew.h"
#include "entities/PlayerExtra.h"
#include "requests/ReqGuide.h"
#include "requests/ReqMagicShop.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"

SCREEN(TenLuckyDrawController, TenLuckyDrawView, PrefabAttr("TenLuckyDraw/Prefab_TenLuckyDraw", REMOTE, NEW),
       NoBackAppearEffect);

namespace {
constexpr int PICK_POOL_普通卡池 = 1, PICK_POOL_高级卡池 = 2;
constexpr int kDrawsToCharacter = 10;
constexpr int kPromotedCharacter = 15;  // its activity
// Indexed by DrawKind, so the order has to follow the constants of MagicShopNew. The first slot
// belongs to 0, when nothing was drawn yet.
constexpr const char* kShareKeys[] = {"", "ordinaryOneCount", "ordinaryTenCount", "seniorOneCount", "seniorTenCount"};

Rec<PickPool> PoolOf(const MagicShopNew& ms, int id) {
  const Rec<PickPool> pool = ms.pools.Find([id](auto& p) { return p->id == id; });
  // A pool that is not in the reply becomes a fresh record instead of null, so the callers can
  // pass it on without a check.
  return pool ? pool : New<PickPool>();
}
// Divides as floating point, so 1500 gives 1.5 and the fraction is kept.
double Seconds(int64_t ms) { return static_cast<double>(ms) / 1000; }
}  // namespace

bool TenLuckyDrawController::CheckModuleEnable() {
  if (Global->TenLuckyEnabled()) return true;
  return Toast("暂未开放，敬请期待"), false;
}
void TenLuckyDrawController::OnShow() {
  if (view) view->JoinGuide();
}

void TenLuckyDrawView::InitView() {
  ReqMagicShop().QueryPickPool(On(this, &TenLuckyDrawView::GetMagicShopNewInfo));
  SetRedPoint();
  ShowPromotion();
  green->Fold(true), blue->Fold(true);
  // Taken here as well as in BuyNew, because draws of the guide do not pass through BuyNew.
  beforeFaceLevel = UserInstance::UserData()->faceLevel;
}

void TenLuckyDrawView::JoinGuide() {
  if (UserInstance::Guider().IsNewFunctionAppend() || !NewbieGuideView::Open()) return;
  using View = TenLuckyDrawView;
  // Does for the guide what BuyNew does for a button: it stores the pool and a count of one, then
  // returns the callback for the request. It runs inside the guide's actions, so the fields change
  // when the step is taken and not when it is joined.
  const auto reveal = [](View* view, int pool) {
    view->pickPoolId = pool, view->buyCount = 1;
    return On(view, &View::BuyCallBack);
  };
  NewbieGuideView::Join(
      "tenLuckyDrawView", this,
      {{"OnClick_Leave", &View::OnClick_Leave},
       {"ClickBack", &View::ClickBack},
       {"MagicShopBuy1", [reveal](View* view) { ReqGuide().MagicShopBuy1(reveal(view, PICK_POOL_普通卡池)); }},
       {"MagicShopBuy2", [reveal](View* view) { ReqGuide().MagicShopBuy2(reveal(view, PICK_POOL_高级卡池)); }}});
}

// --- What can be drawn

void TenLuckyDrawView::GetMagicShopNewInfo(const Rec<MagicShopNew>& ms) {
  const auto& lasting = UserInstance::instance->playerExtra->lastingInfo;
  const int draws = lasting ? lasting->drawTimes : 0;
  // After 23 draws the remainder is 3 and the label says 7. After 20 it says 10, never 0. Without
  // lasting info the draws count as 0, which also gives 10.
  blueNum->SetText(
      fmt::format("再购买[fff000]{}[-]次，必获得[f96422]角色[-]", kDrawsToCharacter - draws % kDrawsToCharacter));
  // Only this pool gets counts: with normalTotal 5 and normalTimes 2 it is given 3 and 5.
  green->Init(PoolOf(*ms, PICK_POOL_普通卡池),
              {Seconds(ms->normalCountdown), ms->normalTotal - ms->normalTimes, ms->normalTotal});
  blue->Init(PoolOf(*ms, PICK_POOL_高级卡池), {Seconds(ms->premiumCountdown)});
  SetRedPoint();
}

void TenLuckyDrawView::SetRedPoint() {
  const RedPoint& red = UserInstance::instance->RedPoint;
  green->ShowRedPoint(red.hasNormalOneFreeTime), blue->ShowRedPoint(red.hasPremiumOneFreeTime);
}

// "24#橙色角色概率提升": the size of its letters may stand before the text.
void TenLuckyDrawView::ShowPromotion() {
  // Without the running activity the text is empty, which hides the promotion.
  const auto running = UserInstance::instance->playerExtra->activityList.Find(
      [](auto& activity) { return activity->id == kPromotedCharacter; });
  const std::string text = running ? Texts::Trim(running->description) : "";
  promotion->SetActive(!text.empty());
  const auto parts = Texts::Split(text, "#");
  // Exactly two parts are needed for a size, and the first must be a number; otherwise the font
  // stays as it is. The last part is shown in each case, so a text without "#" appears whole.
  if (parts.size() == 2)
    if (auto size = Texts::Parse<int>(parts[0])) rightLabelPromotion->SetFontSize(static_cast<float>(*size));
  rightLabelPromotion->SetText(parts.empty() ? "" : parts.back());
}

void TenLuckyDrawView::OnClick_Green() { Toggle(*green, *blue); }
void TenLuckyDrawView::OnClick_Blue() { Toggle(*blue, *green); }
void TenLuckyDrawView::Toggle(DrawPool& pool, DrawPool& other) {
  // An active info is taken to mean that the pool is folded, so a tap then unfolds it. The value
  // is read before Fold is called. The other pool is folded either way, so two are not left open
  // together.
  const bool unfolds = pool.info->ActiveSelf();
  pool.Fold(!unfolds), other.Fold(true);
}
void TenLuckyDrawView::ToggleSkipAnim() {
  const bool skips = !SkipAnim();
  // The ticks themselves hold the setting, and SkipAnim reads the first one. All have to change
  // together, or the two panels would disagree.
  for (auto& tick : skipAnimIndicator) tick->SetActive(skips);
}
void TenLuckyDrawView::OnDisplayAwardButtonClick() {
  panel_disPlayAward->Object().SetActive(!panel_disPlayAward->Object().ActiveSelf());
}

// --- Drawing

void TenLuckyDrawView::OnClickDraw(const UiEvent& e) {
  auto button = e.source->GetInParents<TenLuckyDrawButton>();
  BuyNew(button->buyWay, button->poolId, button->count);
}

void TenLuckyDrawView::BuyNew(int way, int pool, int count) {
  // Stands before the fields are written, so a refused tap does not change the values that the
  // pending draw's callback will need.
  if (!isClick.Pass()) return;
  buyWay = way, pickPoolId = pool, buyCount = count;
  beforeFaceLevel = UserInstance::UserData()->faceLevel;
  ReqMagicShop().BuyNew(On(this, &TenLuckyDrawView::BuyCallBack), way, pool, count);
  // Has to follow the assignments above, since it picks the share counter through DrawKind.
  OfferSharing();
}

int TenLuckyDrawView::DrawKind() const {
  if (!buyCount) return 0;
  const int one = pickPoolId == PICK_POOL_普通卡池 ? MagicShopNew::NORMAL_ONE : MagicShopNew::PREMIUM_ONE;
  // A draw of ten is the constant after the single one, so each pair in MagicShopNew must stay
  // adjacent. Any count other than 0 or 1 is treated as ten.
  return buyCount == 1 ? one : one + 1;
}
void TenLuckyDrawView::OfferSharing() {
  isShare = Global->ShareEnable() && WXShare->contractCounts[kShareKeys[DrawKind()]] > 0;
}
// Charges the kind of the last stored draw, so it has to run before another draw replaces the
// fields.
void TenLuckyDrawView::CountShare() { --WXShare->contractCounts[kShareKeys[DrawKind()]]; }
