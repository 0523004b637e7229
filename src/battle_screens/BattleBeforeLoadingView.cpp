/*
 * Loads a battle behind the loading screen and moves on to its scene. TurnBattle opens the loading
 * screen with this controller as its next module; InitView then stores the battle type and either
 * starts a loader of its own or takes over the one from the narration. Both get AfterLoadFX as
 * their LoadMore step, which picks the scene id, writes it to BattleInstance and starts the scene.
 * The gate must stand in BattleInstance before that step runs.
 */
#include "assets/FxsLoader.h"
#include "battle/BattleInstance.h"
#include "battle/LeaveBattle.h"
#include "battle_screens/BattleBeforeLoadingController.h"
#include "config/XmlSysConfig.h"
#include "engine/Scenes.h"
#include "engine/Texts.h"
#include "entities/ChallengeDefine.h"
#include "entities/GateDefine.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/LandLoadingView.h"
#include "ui/LoadingManager.h"

// Stands behind the loading screen and loads the battle.
class BattleBeforeLoadingView : public EasyBaseView<BattleBeforeLoadingController> {
 public:
  Rec<FxsLoader> loader;
  void InitView() override;

 private:
  Routine DoStartLoad();
  Routine DoStartWaitGuideLoading();
  Routine AfterLoadFX();
  void LoadInScene();
};

namespace {
SCREEN(BattleBeforeLoadingController, BattleBeforeLoadingView, PrefabAttr("BattleLoading/Prefab_LoadingBattle"),
       NoStaticTop);

constexpr int kStarBoard = 10003;  // its row lists the scenes of all its gates: "gate,scene;…"

Rec<ChallengeDefine> Challenge(int gateId) {
  return XmlSysConfig::ChallengeDefineList().Find([&](auto& row) { return row->gateId == gateId; });
}

// With "5,2;6,3" in the row, gate 6 gets "3". Entries without a comma or a readable number are
// skipped, and an unlisted gate gets "1".
std::string StarScene(int gateId) {
  const Rec<ChallengeDefine> row = Challenge(kStarBoard);
  if (row)
    for (const std::string& entry : Texts::Split(row->fightScence, ";")) {
      const std::vector<std::string> parts = Texts::Split(entry, ",");
      if (int gate = 0; parts.size() > 1 && FromText(parts[0], gate) && gate == gateId) return parts[1];
    }
  return "1";
}

// The scene of the battle that is about to begin; without a row of its own the last battle's scene stays.
std::string SceneId() {
  const BattleInstance& battle = *BattleInstance::instance;
  const RoleExecuteType type = battle.BATTLE_TYPE;
  // The first match wins, so guide step 0, 0 gives "4" whatever row the gate has.
  if (type == RoleExecuteType::PVE_LEAGUE_MINE_MONSTER) return "6";
  if (UserInstance::Guider().IsStep(0, 0)) return "4";
  if (BattleInstance::IsPVP()) return "3";
  if (type == RoleExecuteType::PVE_STARPVE) return StarScene(battle.CURR_BATTLE_GATEID);
  std::string scene;
  if (type == RoleExecuteType::PVE_CHALLENGE || type == RoleExecuteType::PVE_DREAM_TOWER) {
    if (const auto row = Challenge(battle.CURR_BATTLE_GATEID)) scene = row->fightScence;
  } else if (const auto gate = XmlSysConfig::SingleGateDefine(battle.CURR_BATTLE_GATEID)) scene = gate->fightScence;
  // A row with an empty scene counts like no row.
  return scene.empty() ? battle.BATTLE_SCENE_ID : scene;
}

// Only fills the loading screen's slot for a few moments; the scene itself is loaded by
// EnterScene.
Routine LoadScenceLevel(Ref<LandLoadingView>) { co_await EndOfFrame(); }
}  // namespace

void BattleBeforeLoadingController::TurnBattle() {
  Rec<BattleBeforeLoadingController> me(this);
  UIManager::CrossScenceLoading(
      [me](LandLoadingController& loading) {
        loading.startLoading = [] {};
        loading.nextModule = me;
        loading.autoFinish = true;
      },
      "Loading", 0.1f);
}

Routine BattleBeforeLoadingController::TurnBattleLater() {
  while (!PrevFinishedStartLoad) co_await EndOfFrame();
  TurnBattle();
}

void BattleBeforeLoadingView::InitView() {
  LoadingManager::SubLoad(0.1f, 0.4f);
  BattleBeforeLoadingController& opened = *GetController();
  BattleInstance::instance->BATTLE_TYPE = opened.battleType;
  if (opened.IsGuideLoading) {
    // ReplaceLoader must be set here. It is driven from elsewhere, so only its LoadMore is
    // replaced and its Finish flag watched.
    loader = opened.ReplaceLoader;
    loader->LoadMore = [me = Ref(this)] { return me->AfterLoadFX(); };
    loader->beforeLoadMoreWait = false;
    StartRoutine(DoStartWaitGuideLoading());
  } else {
    loader = New<FxsLoader>();
    loader->dict = Global->fxs;
    StartRoutine(DoStartLoad());
  }
}

Routine BattleBeforeLoadingView::DoStartLoad() {
  // Set before GetLoadingFxs, so the step is in place when the loader comes to it.
  loader->LoadMore = [me = Ref(this)] { return me->AfterLoadFX(); };
  LoadingManager::SubLoad(0.35f, 0.7f);
  co_await EndOfFrame();
  co_await loader->GetLoadingFxs(true);
  co_await EndOfFrame();
  LoadingManager::FinishNoSetValue(this);
}

Routine BattleBeforeLoadingView::DoStartWaitGuideLoading() {
  while (!loader->Finish) co_await EndOfFrame();
  LoadingManager::Finish(this);
}

Routine BattleBeforeLoadingView::AfterLoadFX() {
  LoadInScene();
  co_return;
}

// A scene that cannot be loaded leads back to where the battle was started.
static Routine EnterScene(std::string name) {
  Rec<SceneLoad> load = Scenes::Load(name);
  // Both outcomes end the wait; with Done alone a failed load would hang here.
  co_await Until([load] { return load->Done() || load->Failed(); });
  if (load->Failed()) co_await LeaveBattle(false);
}

void BattleBeforeLoadingView::LoadInScene() {
  // A reference, so the choice is stored in BattleInstance. SceneId returns before the assignment
  // and can still read the last battle's scene.
  std::string& scene = BattleInstance::instance->BATTLE_SCENE_ID;
  scene = SceneId();
  auto loading = New<LandLoadingController>();
  loading->autoFinish = false;  // the battle scene's entry ends it
  loading->asyncLoadingStart = &LoadScenceLevel;
  UIManager::TurnNextMoudleWithLoading(loading, nullptr, 0.9f, 1);
  // Runs on PersistInstance and not on this view, which the change of scene may remove.
  PersistInstance::Instance().StartRoutine(EnterScene("Fight_" + (scene.empty() ? "1" : scene)));
}
