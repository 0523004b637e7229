/*
 * Fills the row of a gate in the window that tells where an item is found, and sets its buttons by
 * the player's progress. InitGate stores the gate and ShowPVE picks the actions from stars, tries
 * left and energy. Buying energy or resetting the tries leads back to ShowPVE, while a sweep
 * refreshes the whole window.
 */
#include "config/XmlSysConfig.h"
#include "entities/DailyInfo.h"
#include "entities/GateDefine.h"
#include "entities/NpcRole.h"
#include "features/pve/GateRules.h"
#include "features/pve/SweepController.h"
#include "features/shop/BuyGoldEnergyController.h"
#include "features/shop/GoodsDetailsGotView.h"
#include "requests/ReqCareer.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"

// A gate that drops the item: on the way there, or swept from the window itself.

namespace {
constexpr int kAllStars = 3;
}  // namespace

void GoodsDetailsItemView::InitGate(GoodsDetailsGotView& window, const Rec<GateDefine>& gate, bool elite) {
  // ShowPVE and the button actions read these, so they are set first.
  superView = &window, moduleName = "PVE", gateId = gate->gateId, isElite = elite;
  ShowTexts(fmt::format("第{}季 第{}章 {}", gate->chapterId, gate->sectionId, elite ? "[d0641b][精英][-]" : ""),
            gate->name);
  const List<NpcRole>& enemies = XmlSysConfig::ShowNpcRole(gateId, elite);
  // The last enemy of the gate lends its head; a gate without enemies keeps the icon it had.
  if (!enemies.empty()) spIcon->mainTextureLater(GameTool::GetBigHeadIconByItemId(enemies.back()->modelId));
  headFrame->SetActive(true);
  ShowPVE();
}

void GoodsDetailsItemView::ShowPVE() {
  // Sweeping needs all three stars. With fewer, going there is the one action set and btn2 isn't
  // touched.
  if (ChapterHelper::FindGateStar(gateId, isElite) < kAllStars)
    return Offer("前往", On(this, &GoodsDetailsItemView::GoToGate));
  const int maxTime = ChapterHelper::FindMaxWipeTime(gateId, isElite);
  const bool hasEnergy = UserInstance::UserData()->energy >= ChapterHelper::EnergyOf(isElite);
  // With tries left the main button sweeps, without them it resets, provided there is energy for a
  // run; lacking both, it restores energy and btn2 is left alone.
  if (maxTime >= 1) OfferSweeping(maxTime);
  else if (hasEnergy) Offer("重置", On(this, &GoodsDetailsItemView::ResetTries));
  else return Offer("恢复体力", On(this, &GoodsDetailsItemView::BuyEnergy));
  btn2->Object().SetActive(true);
  btn2->SetText("扫荡");
  action2 = On(this, [this] { Sweep(1); });
}

void GoodsDetailsItemView::OfferSweeping(int maxTime) {
  auto sweep = [this, maxTime] {
    // Energy is checked at the tap, because it may have been spent since the button was drawn.
    if (UserInstance::UserData()->energy < ChapterHelper::EnergyOf(isElite)) BuyEnergy();
    else if (isElite) Sweep(maxTime);
    else superView->moreWipe->Show(On(superView.get(), &GoodsDetailsGotView::Refresh), gateId, isElite);
  };
  Offer(isElite ? fmt::format("扫荡{}次", maxTime) : "扫荡更多", On(this, sweep));
}

void GoodsDetailsItemView::Sweep(int times) {
  GlobalManager::instance->sweepController->Req(On(superView.get(), &GoodsDetailsGotView::Refresh), gateId, isElite,
                                                times);
}

void GoodsDetailsItemView::GoToGate() {
  // The window closes only if GotoFB reports success, so a refusal leaves the player where he was.
  if (ChapterHelper::GotoFB(gateId, isElite)) superView->CloseWindow();
}

void GoodsDetailsItemView::BuyEnergy() {
  // Runs ShowPVE again afterwards, since the offered action depends on the energy.
  GlobalManager::instance->buyGoldEnergyController->BuyEnergy(On(this, &GoodsDetailsItemView::ShowPVE));
}

void GoodsDetailsItemView::ResetTries() {
  auto keep = [](const List<GateTry>& tries) {
    // An empty reply leaves the known tries as they are.
    if (!tries.empty() && UserInstance::DailyInfo()) UserInstance::DailyInfo()->careerTry = tries;
  };
  // The new tries have to be stored before ShowPVE, which decides by them whether sweeping is
  // possible.
  auto reset = [this, keep] { ReqCareer().ResetGate(On(this, keep, &GoodsDetailsItemView::ShowPVE), gateId); };
  ChapterHelper::ResetEliteTimesOrUpgradeVip(gateId, On(this, reset));
}
