/*
 * Plays the result of a draw and offers what comes next. BuyCallBack stores the awards, resets
 * index and starts Reveal, which lays out cards until one needs a show; the routine then ends, and
 * the closing show starts a new one. This works because index is a member and already points at
 * the next card. After the last card RevealIsOver reports a risen face level, and FullOver brings
 * back the buttons. A draw earned by sharing returns through BuyCallBack too.
 */
#include "assets/SoundLoaders.h"
#include "battle_screens/Sharing.h"
#include "config/ItemIds.h"
#include "engine/WidgetTween.h"
#include "entities/Award.h"
#include "entities/MagicShopNew.h"
#include "features/activities/ActivityMgr.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/shop/DrawCard.h"
#include "features/shop/LimitTimeActivityTipsController.h"
#include "features/shop/TenLuckyDrawView.h"
#include "features/social/profile/FaceChangeController.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqMagicShop.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Open.h"
#include "ui/StaticModelController.h"

// What was drawn, card by card. Somebody new and new furniture have a show of their own, behind which the next card comes.

namespace {
constexpr int kPerRow = 5, kSlots = 10;
constexpr glm::vec2 kFirst{-292, 94}, kStep{146, -182};

// With the skip switch on, everything is faster.
struct Pace {
  float title, spin, card;
};
constexpr Pace kPace{2, 0.5f, 0.5f}, kFastPace{0.3f, 0.35f, 0.15f};

// Index 7 of ten is column 2, row 1: -292 + 2 * 146 = 0 and 94 - 182 = -88. A single card sits in
// the middle.
glm::vec2 PlaceOf(int index, int count) {
  return count == 1 ? glm::vec2(0) : kFirst + kStep * glm::vec2(index % kPerRow, index / kPerRow);
}
// Cards of roles count as well, although their type is neither of the first two.
bool HasShow(const Award& award) {
  return award.type == Award::TYPE_ROLE || award.type == Award::TYPE_DOLLHOUSEITEM || ItemIds::IsRoleCard(award.itemId);
}
}  // namespace

void TenLuckyDrawView::BuyCallBack(const List<Award>& awards) {
  isClick.Open();
  grid->DestroyChildren();
  ShowPanel(true);
  // The buttons stay hidden until FullOver, so no second draw can be started from them during the
  // reveal.
  for (auto* button : {&buyAgain, &shareBuyOnce, &leave}) (*button)->SetActive(false);
  // Both must be set before Reveal starts; index 0 is also what makes it wait for the title.
  index = 0, awardList = awards;
  auto title = getNewPropTitle->Get<TweenScale>();
  title->ResetToBeginning();
  if (SkipAnim()) title->JumpToEnd();
  else title->PlayForward();
  GameTool::PlaySoundEffect("uiCommon/BoxShow");
  StartRoutine(Reveal());
}

void TenLuckyDrawView::ShowPanel(bool reveals) {
  showPanel->SetActive(reveals), buyPanel->SetActive(!reveals);
  gemLabel->SetText(UserInstance::UserData()->diamond);
  // Set before CheckHideTop, which is handed this controller.
  GetController()->forceNoStaticTop = reveals;  // the stage fills the screen
  StaticModelController::CheckHideTop(*GetController());
}

Routine TenLuckyDrawView::Reveal() {
  // A run resumed after a show has an index above 0 and skips the wait for the title.
  if (index == 0) co_await Seconds((SkipAnim() ? kFastPace : kPace).title);
  // Awards beyond the ten places are not shown as cards.
  while (index < std::min(awardList.size(), kSlots)) {
    const Rec<Award> award = awardList[index];
    // Read anew for each card, so a change of the skip switch takes effect from the next one.
    const Pace& pace = SkipAnim() ? kFastPace : kPace;
    // The index moves on before the routine can end below; otherwise the same card would come
    // again after its show.
    ShowCard(index++)->Get<DrawCard>()->Spin(pace.spin);
    co_await Seconds(pace.card);
    // Noted before a possible co_return, so that RevealIsOver knows of roles from earlier runs
    // too.
    hasRole |= award->type == Award::TYPE_ROLE;
    if (!SkipAnim() && HasShow(*award)) co_return ShowRole(*award);  // it goes on when that has closed
  }
  RevealIsOver();
}

Ref<SceneObject> TenLuckyDrawView::ShowCard(int i) {
  Ref<SceneObject> card = propsItem->Clone(grid.get());
  card->SetActive(true);
  card->SetLocalPosition({PlaceOf(i, awardList.size()), 0});
  card->Get<DrawCard>()->Init(awardList[i]);
  return card;
}

void TenLuckyDrawView::ShowRole(const Award& award) {
  const int lesson = UserInstance::Guider().BigStep();
  OpenWindow<GetSingleRoleConroller>([&](auto& show) {
    show.type = award.type == Award::TYPE_DOLLHOUSEITEM ? GetSingleType::FITMENT
                : award.type == Award::TYPE_ROLE        ? GetSingleType::ROLE
                                                        : GetSingleType::GOTROLE;
    show.RoleId = award.itemId;
    show.isEnable = lesson != 1 && lesson != 2;
    // Starts a new routine rather than resuming the old one, which has ended by then.
    show.callBack = On(this, [this] { StartRoutine(Reveal()); });
  });
}

// --- Behind the last card

void TenLuckyDrawView::RevealIsOver() {
  const int step = UserInstance::Guider().BigStep();
  // During steps 1 to 9 of the guide a risen level is not announced.
  const bool hasRisen = UserInstance::UserData()->faceLevel > beforeFaceLevel && (step < 1 || step > 9);
  if (hasRisen)
    Open<FaceChangeController>([this](auto& risen) {
      // FullOver waits for this window's callback here, so the buttons come back after it.
      risen.beforeLv = beforeFaceLevel, risen.clickBack = Callback<>(On(this, &TenLuckyDrawView::FullOver));
    });
  else FullOver();
  if (hasRole) OfferPackage();
}

void TenLuckyDrawView::OfferPackage() {
  // The exchange clears the flag, so one trigger brings one offer. It is reached only if a role
  // was drawn, otherwise the flag stays set.
  if (!std::exchange(ActivityMgr->isTriggeerLimit, false)) return;
  Open<LimitTimeActivityTipsController>([](auto& offer) { offer.packageType = offer.ROLE_UPGRADE; });
}

void TenLuckyDrawView::FullOver() {
  // Takes the green pool if its id is that of the last draw, otherwise the blue one, which may be
  // null.
  const Rec<PickPool>& pool = green->pool && green->pool->id == pickPoolId ? green->pool : blue->pool;
  again->title->SetText(buyCount == 1 ? "再来1次" : "再来10次");
  // Init chooses the payment afresh, because the draw just made may have used up the tickets.
  if (pool) again->Init(*pool, buyCount == 1 ? 1 : 10);
  // Must follow Init, which puts a tap area on this icon. GetOrAdd covers the case where there was
  // no pool to initialise with.
  again->ticketIcon->Object().GetOrAdd<TapArea>()->SetCollider(false);  // whoever taps here wants more
  buyAgain->SetActive(static_cast<bool>(pool)), leave->SetActive(true);
  // Clears isShare while reading it, so the next result doesn't offer sharing unless it is set
  // again.
  shareBuyOnce->SetActive(std::exchange(isShare, false));
}

void TenLuckyDrawView::OnClick_BuyAgain() { BuyNew(again->buyWay, again->poolId, again->count); }

// The pools are queried first; the cards stay on the screen until the reply switches the panels.
void TenLuckyDrawView::OnClick_Leave() { ReqMagicShop().QueryPickPool(On(this, &TenLuckyDrawView::LeaveCallBack)); }
void TenLuckyDrawView::LeaveCallBack(const Rec<MagicShopNew>& ms) {
  ShowPanel(false);
  GetMagicShopNewInfo(ms);
}

// --- One more for sharing the game

void TenLuckyDrawView::OnClick_ShareBuyOnce() {
  if (!DrawKind()) return;
  auto away = [this] {
    for (auto* button : {&buyAgain, &shareBuyOnce, &leave}) (*button)->SetActive(false);
  };
  Sharing::Start(On(this, away), On(this, &TenLuckyDrawView::ClaimShared));
}
void TenLuckyDrawView::ClaimShared() {
  CountShare();
  // The reply takes the same path as a bought draw, so its cards are revealed in the same way.
  ReqDailyInviteInfo().SingleLottery(On(this, &TenLuckyDrawView::BuyCallBack), DrawKind());
}
