/*
 * Runs the recorded battle of the guide from loading to the hub. Prepare builds the loading
 * controller and starts it in the background, Start lets it go on, and Leave clears up and opens
 * the hub. They share the waiting controller, which is set from Prepare until Leave.
 */
#include "battle_screens/FirstBattle.h"

#include "assets/FxsLoader.h"
#include "battle/BattleFx.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "battle_screens/BattleStart.h"
#include "config/DbUtil.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "hub/EnterHub.h"
#include "hub/HubHooks.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

namespace {
PerLogin<Rec<BattleBeforeLoadingController>> waiting;
// Runs when the program starts and hands both functions to the hub's hooks, so the hub needn't
// know this code.
const bool registered =
    HubHooks::PrepareFirstBattle.Set(&FirstBattle::Prepare) && HubHooks::StartFirstBattle.Set(&FirstBattle::Start);
}  // namespace

bool FirstBattle::Prepare() {
  const Rec<BattlePosInfo> lineUps = DbUtil::Load<BattlePosInfo>("GuideFirst");
  const Rec<BattleField> record = DbUtil::Load<BattleField>("GuideFirst");
  // Both records are needed, and nothing has been changed yet when one is absent.
  if (!lineUps || !record) return false;
  auto loading =
      BattleStart::Prepare({.type = RoleExecuteType::PVP_WAR, .lineUps = lineUps, .gate = 1, .wave = record});
  loading->IsGuideLoading = true;
  auto loader = New<FxsLoader>();
  loader->beforeLoadMoreWait = true;
  loader->dict = Global->fxs;
  // The loader has to be complete and in place before the two routines start below.
  loading->ReplaceLoader = loader;
  *waiting = loading;
  PersistInstance::Instance().StartRoutine(loader->GetGuideLoadingFxs());
  PersistInstance::Instance().StartRoutine(loading->TurnBattleLater());
  return true;
}

void FirstBattle::Start() {
  // Only raises a flag for the loading controller; without a successful Prepare it does nothing.
  if (*waiting) (*waiting)->PrevFinishedStartLoad = true;
}
bool FirstBattle::Alone() { return *waiting && !NewbieGuideView::overlay && UserInstance::Guider().IsStep(0, 0); }

void FirstBattle::End() {
  FinishGuide();
  Leave();
}
void FirstBattle::Leave() {
  *waiting = nullptr;
  BattleFx::Release();
  SoundPlayer::StopBGM();
  UIManager::ToMoudleNoShow("GuiderAsideController");  // nothing of the battle stays under the hub
  EnterHub();
}
