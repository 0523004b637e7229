/*
 * Opens the pass screen, switches its tabs and keeps the figures above them up to date. Choosing a
 * tab requests its data, and the replies are handled by the view's other methods. Every permit
 * record passes through GetPlayerPermit, which replaces the one the tabs work with. A check in
 * each frame starts the loading again on a new day and redraws the end of the season when it
 * changes.
 */
#include "features/pass/PermitView.h"

#include "engine/Texts.h"
#include "requests/ReqPlayerPermit.h"
#include "state/DisplayHelper.h"
#include "ui/StaticModelController.h"

SCREEN(PermitController, PermitView, Window, PrefabAttr("Permit/Prefab_Permit", REMOTE, NEW));

void PermitView::InitView() {
  top->mainTextureLaterNoCache(GameTool::GetBigBackground("Passport/TOP"));
  left->mainTextureLaterNoCache(GameTool::GetBigBackground("Passport/Left_BG"));
  bg->mainTextureLaterNoCache(GameTool::GetBigBackground("Passport/BG"));
  ShowEnd();
}

void PermitView::InitData() {
  once = true;
  // The awards also bring the player record and the dot of their tab, so they are needed behind
  // other tabs too. If their tab is the current one, the next call asks for them.
  if (currentIndex != Awards) ReqAwardPanelDate();
  GotoPanelByIndex(currentIndex);
}

// A new day has its own tasks, and may begin a new season. When that ends, the hub learns a moment later.
void PermitView::LateUpdate() {
  UpdateBigAward();
  if (today.HasBegun()) InitData();
  if (SeasonEnd() != shownEnd) ShowEnd();
}

void PermitView::TabOnClick(const UiEvent& e) {
  // Switching tabs may report the toggle that goes off as well; only the one that goes on counts.
  if (e.on) GotoPanelByIndex(Texts::ToInt(e.source->Get<Toggle>()->param));
}

void PermitView::GotoPanelByIndex(int index) {
  currentIndex = index;
  if (index == Awards) ReqAwardPanelDate();
  else if (index == Tasks) InitTaskItems();
  else if (index == Exchange) ReqExchangePanel();
  else ReqMallPanel();
  StaticModelController::CheckHideTop(*controller);
}

// --- Level, experience and petals stand above all tabs

void PermitView::ReqTopPanelDate() { ReqPlayerPermit().GetUserPermitInfo(On(this, &PermitView::GetPlayerPermit)); }

void PermitView::GetPlayerPermit(const Rec<PlayerPermit>& record) {
  constexpr int kForSomething = 10;  // petals
  if (!record) return;
  // Must come before the record is replaced. Level 0 means nothing was loaded yet: from 0 to 12
  // asks for nothing, from 12 to 13 reloads the awards. The reply then carries the same level, so
  // the requests end there.
  if (player && player->level && player->level < record->level) ReqAwardPanelDate();  // what the new levels bring
  player = record;
  RedPoint& points = UserInstance::instance->RedPoint;
  points.hasExchange = player->totalPetal >= kForSomething;
  ShowDot(Exchange, points.hasExchange == 1);
  totalPetal->SetText(std::to_string(player->totalPetal) + " 个");
  level->SetText(player->level);
  exeStick->SetText(std::to_string(player->exp) + "/" + std::to_string(player->totalExp));
  // A totalExp of 0 leaves the bar empty instead of dividing by it.
  exeBar->SetValue(player->totalExp ? static_cast<float>(player->exp) / static_cast<float>(player->totalExp) : 0);
  clickBuyPassport->Object().SetActive(player->buySeniorMagicCard == PlayerPermit::BUY_未购买 && player->mall);
  if (player->mall) price->SetText("￥" + std::to_string(player->mall->cost));
}

void PermitView::ShowDot(Tab tab, bool on) { DisplayHelper::ShowRedPoint(&tabList[tab]->Object(), on); }

// Its track opens at once.
void PermitView::ClickBuyPassPort() {
  if (player->mall) Order(player->mall, On(this, &PermitView::ReqAwardPanelDate));
}
