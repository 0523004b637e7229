#include "battle_screens/FirstBattle.h"

#include "assets/FxsLoader.h"
#include "battle/BattleInstance.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "config/DbUtil.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "hub/HubHooks.h"
#include "net/RemoteContext.h"
#include "requests/ReqBattle.h"
#include "requests/ReqGuide.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

namespace {
PerLogin<Rec<BattleBeforeLoadingController>> waiting;
const bool registered =
    HubHooks::PrepareFirstBattle.Set(&FirstBattle::Prepare) && HubHooks::StartFirstBattle.Set(&FirstBattle::Start);

// Who has only the first character in his line-up gets his first team.
void MakeFirstTeam() {
  const Rec<PlayerDefaultRole>& lineUp = UserInstance::instance->playerExtra->playerDefaultRole;
  std::vector<int> placed;
  for (int id : lineUp->rIds)
    if (id) placed.push_back(id);
  if (placed != std::vector{1}) return;
  lineUp->rIds = {1, 3, 2, 0, 0, 0};
  ReqBattle().SaveBattleArray(nullptr, lineUp->rIds, lineUp->gIds);
}

void EndGuide() {
  auto ended = New<PlayerGuide>();
  ended->bigStep = PlayerGuiderInstance::kFinished;
  ReqGuide(EmptyContext::GetDefault()).UpdateStep(nullptr, ended->bigStep, ended->smallStep);
  UserInstance::Guider().Init(*ended);
  MakeFirstTeam();
}
}  // namespace

bool FirstBattle::Prepare() {
  const Rec<BattlePosInfo> lineUps = DbUtil::Load<BattlePosInfo>("GuideFirst");
  const Rec<BattleField> record = DbUtil::Load<BattleField>("GuideFirst");
  if (!lineUps || !record) return EndGuide(), false;
  BattleInstance& battle = *BattleInstance::instance;
  battle.CURR_BATTLE_GATEID = 1;
  battle.CURR_BATTLE_MODEL = 0;
  battle.BATTLE_FIELD = record;
  battle.BATTLE_POSINFO = lineUps;

  auto loading = New<BattleBeforeLoadingController>();
  loading->battleType = RoleExecuteType::PVP_WAR;
  loading->IsGuideLoading = true;
  auto loader = New<FxsLoader>();
  loader->beforeLoadMoreWait = true;
  loader->dict = Global->fxs;
  loading->ReplaceLoader = loader;
  *waiting = loading;
  PersistInstance::Instance().StartRoutine(loader->GetGuideLoadingFxs());
  PersistInstance::Instance().StartRoutine(loading->TurnBattleLater());
  return true;
}

void FirstBattle::Start() {
  if (*waiting) (*waiting)->PrevFinishedStartLoad = true;
}
bool FirstBattle::Running() { return *waiting && UserInstance::Guider().IsStep(0, 0); }

void FirstBattle::End() {
  *waiting = nullptr;
  EndGuide();
  UIManager::TurnNextMoudleWithLoading(ScreenNamed("MainGameController").Make(), nullptr, 0.85f, 1);
  UIManager::LoadLevel("Main");
}
