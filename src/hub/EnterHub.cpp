/*
 * Opens the hub's screen and starts loading its scene, after ending a newbie guide that nothing
 * else would end; that end is reported, kept in memory and may bring a first team.
 */
#include "hub/EnterHub.h"

#include "assets/ABHelper.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "hub/MainGameController.h"
#include "requests/ReqBattle.h"
#include "state/Global.h"
#include "state/GuideEnd.h"
#include "state/Hooks.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"
#include "ui/UIManager.h"

namespace {
[[maybe_unused]] const bool registered = Hooks::EnterHub.Set(&EnterHub);
constexpr int kFirstRole = 1;
}  // namespace

void EnterHub() {
  // Who declined the guide must not stay at its beginning. The guide itself says farewell; where there is none, this ends it.
  if (!Global->hasGuide && !NewbieGuideView::overlay && !UserInstance::Guider().IsNotInGuide()) FinishGuide();
  UIManager::TurnNextMoudleWithLoading(New<MainGameController>(), nullptr, 0.85f, 1, &MainGameController::TweenIconIn);
  PersistInstance::Instance().StartRoutine(ABHelper::LoadLevelAsync("Main"));
}

void FinishGuide(Callback<> saved) {
  PlayerGuide end;
  end.bigStep = PlayerGuiderInstance::kFinished, end.smallStep = 0;
  GuideEnd::Tell();
  UserInstance::Guider().Init(end);

  const Rec<PlayerDefaultRole> team = UserInstance::instance->playerExtra->playerDefaultRole;
  // Zero marks an empty place. 1,0,0,0,0,0 counts one doll and becomes 1,3,2,0,0,0; a lone doll
  // other than 1, or a second one, leaves the team as it is.
  const bool alone = team && std::ranges::count_if(team->rIds, [](int id) { return id != 0; }) == 1;
  if (!alone || !team->rIds.Contains(kFirstRole)) return saved();
  team->rIds = {1, 3, 2, 0, 0, 0};
  ReqBattle().SaveBattleArray(saved, team->rIds, team->gIds);
  // Does not wait for `saved`: the line-up in memory has already changed, so a hub that is there
  // can show it now.
  MainGameController::ReloadTeamResources();
}
