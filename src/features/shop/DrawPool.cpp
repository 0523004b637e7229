/*
 * Shows a draw pool with a button for one draw and one for ten, and decides how each is paid.
 * DrawPool::Init sets the ten at once, while the single draw is either free now or paid until a
 * countdown ends in OfferFree. A button keeps buyWay, poolId and count, which is what the code
 * that performs the draw reads from it.
 */
#include "features/shop/DrawPool.h"

#include "entities/MagicShopNew.h"
#include "state/DisplayHelper.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/CommTipsController.h"
#include "ui/Countdown.h"

namespace {
COMPONENT(DrawPool);
COMPONENT(TenLuckyDrawButton);

// A pool without a ticket has an id below 1 and counts as none held, so its buttons ask for
// currency.
int Tickets(const PickPool& pool) { return pool.ticket >= 1 ? UserInstance::GetCountInPack(pool.ticket) : 0; }
}  // namespace

std::string TsToString(TimeSpan ts) {
  // 3909 seconds give 1 hour, 65 % 60 = 5 minutes and 9 seconds, hence 01:05:09.
  const int64_t seconds = static_cast<int64_t>(ts.TotalSeconds()), hours = seconds / 3600;
  const std::string rest = fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60);
  return hours ? fmt::format("{:02}:{}", hours, rest) : rest;
}

// --- A button

void TenLuckyDrawButton::Init(const PickPool& pool, int draws) {
  count = draws;
  const int held = Tickets(pool);
  // Tickets pay for the whole draw or not at all: 9 held for ten draws shows the full price in
  // currency.
  const bool withTickets = held >= draws;
  buyWay = withTickets ? MagicShopNew::EXCHANGE_BUY : MagicShopNew::NORMAL_BUY;
  Show(pool, withTickets);
  price->SetText(withTickets  ? fmt::format("{} / {}", held, draws)
                 : draws == 1 ? std::to_string(pool.priceOne)
                              : std::to_string(pool.priceTen));
}
void TenLuckyDrawButton::InitFree(const PickPool& pool) {
  count = 1;
  buyWay = MagicShopNew::FREE_BUY;
  Show(pool, false);
  price->SetText("免费");
}
void TenLuckyDrawButton::Show(const PickPool& pool, bool withTickets) {
  poolId = pool.id;
  costSprite->Object().SetActive(!withTickets);
  ticketIcon->Object().SetActive(withTickets);
  costSprite->SetName("-" + std::to_string(pool.poolType));
  if (withTickets) ticketIcon->mainTextureLater(GameTool::GetTextureByItemId(pool.ticket));
  // ShowTicket reads this id back, so Show must have run before the icon is tapped.
  ticketIcon->Object().GetOrAdd<TapArea>()->parameter = pool.ticket;
}
void TenLuckyDrawButton::ShowTicket() {
  GlobalManager::instance->commTipsController->ShowItemTips(ticketIcon->Get<TapArea>()->Parameter<int>());
}

// --- A pool

void DrawPool::Init(const Rec<PickPool>& p, const Free& free) {
  pool = p, free_ = free;
  ten->Init(*pool, 10);
  // With no free draws left there is no countdown, since its end would bring nothing; OfferFree
  // then sets the paid button.
  if (free.wait <= 0 || free.left < 1) return OfferFree();
  one->Init(*pool, 1);
  // A total of 0 means that the pool has no daily number, so none is shown.
  const std::string left = free.total ? fmt::format(" 【{}/{}】", free.left, free.total) : "";
  // With 2 of 5 left and 3909 seconds to wait the label reads "01:05:09后免费 【2/5】".
  Countdown::For(time, free.wait, On(this, &DrawPool::OfferFree),
                 [left](TimeSpan wait) { return TsToString(wait) + "后免费" + left; });
}

void DrawPool::OfferFree() {
  time->SetText(free_.total ? fmt::format("今日免费{}/{}", free_.left, free_.total) : "免费");
  // Checked again because Init also comes here when nothing is left.
  if (free_.left >= 1) one->InitFree(*pool);
  else one->Init(*pool, 1);
}

void DrawPool::Fold(bool folded) { info->SetActive(folded), buttons->SetActive(!folded); }
void DrawPool::ShowRedPoint(bool on) { DisplayHelper::ShowRedPoint(&one->Object(), on); }
