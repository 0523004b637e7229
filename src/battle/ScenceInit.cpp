/*
 * Takes a battle scene from loading to its first line. Start registers the component and runs
 * Enter, a routine that prepares cameras, panels and music, creates the Live replay, places the
 * stage, builds the teams and hands over to Begin. Begin picks one of three openings: a guide
 * lesson, a dialogue or a plain march in. The order of the steps matters, because PlaceStage, the
 * teams and the screen all work on the l that was made before them.
 */
#include "battle/ScenceInit.h"

#include "battle/BattleHooks.h"
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/ScenePosField.h"
#include "battle_view/CameraManager.h"
#include "config/Newcomer.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "entities/Attacker.h"
#include "entities/BattlePosInfo.h"
#include "entities/GateTalkInfo.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"
#include "state/ChapterRules.h"
#include "state/GuideEnd.h"
#include "state/UserInstance.h"
#include "ui/LoadingManager.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(ScenceInit);
PerRun<Ref<ScenceInit>> current;

// The battle points of battles that do not begin at the first one.
constexpr int kPvpPoint = 1, kBossPoint = 2;
constexpr float kPvpTurn = -41;

// Ids are compared as text, so "10" finds 7 and not the entry of "1". An id that is not in the
// table gets 1.
int MusicOf(const std::string& scene) {
  constexpr std::pair<std::string_view, int> kMusic[] = {{"1", 1}, {"2", 2}, {"3", 2}, {"4", 3}, {"5", 2},
                                                         {"6", 4}, {"7", 5}, {"8", 4}, {"9", 1}, {"10", 7}};
  for (auto [id, music] : kMusic)
    if (id == scene) return music;
  return 1;
}
}  // namespace

Ref<ScenceInit> ScenceInit::instance() { return *current; }

void ScenceInit::Start() {
  *current = this;
  // Enter uses closeCamera without a check, so it must be fetched before the routine starts.
  closeCamera = Get<CloseCamera>();
  StartRoutine(Enter());
}

Routine ScenceInit::Enter() {
  UIManager::ShowRollNotice();
  UIManager::ShowUserSpeak();
  co_await NextFrame();
  const CameraManager& cameras = *CameraManager::Instance();
  for (const Ref<Camera>& camera :
       {Ref<Camera>(closeCamera->closeCamera), CameraManager::MainCamera(), Ref<Camera>(cameras.sceneCamera)})
    GameTool::SetCarmeraX(camera, true);
  GameTool::SetCarmeraX(closeCamera->summonCamera, false);
  // The header's 27 holds only until here; from now on it is what the scene's main camera really
  // has.
  DEFAULT_MAIN_CAMERA_FOV = CameraManager::MainCamera()->fieldOfView;
  MakeBarPanel();

  PlayBattleBGM();
  l = SceneObject::Create("Live")->Add<Live>();
  co_await EndOfFrame();
  l->currPosInfo = BattleInstance::PosInfo();
  PlaceStage();
  co_await l->CreatTeams();
  LoadingManager::XMove(0.3f);
  auto screen = New<BattleController>();
  screen->live = l;
  if (screen->Type().view) UIManager::NextModuleLoading(screen);
  LoadingManager::XMove(0.9f);
  co_await LoadingManager::FinishLoading(this);

  // The camera takes its place only after loading has finished, and before Begin sets the units
  // moving.
  UseCameraPos(l->IsBoss() ? *carmerPos2 : *carmerPos1);
  Begin();
}

// What belongs to the units lies under all screens.
void ScenceInit::MakeBarPanel() {
  const Ref<UIRoot> interface = UIRoot::Current();
  // Without an interface both panels stay empty, which is why ShowBars checks for hpBarPanel.
  if (!interface) return;
  // The depth also chooses the name: -2 makes hpBarPanel, -1 makes textPanel. Whoever changes the
  // depth of the bars must change the comparison below too.
  for (auto [panel, depth] : {std::pair(&hpBarPanel, -2), std::pair(&textPanel, -1)}) {
    *panel = SceneObject::Create(depth == -2 ? "hpBarPanel" : "textPanel", &interface->Object());
    (*panel)->Add<Panel>()->SetDepth(depth);
  }
}

// An ordinary first wave stays where the scene has it. The guide's step 0, 0 is treated like a
// boss, and the boss wins over a battle between players: if both hold, point 2 is used and nothing
// is turned.
void ScenceInit::PlaceStage() {
  ScenePosField& scene = *ScenePosField::Ins();
  const bool atBoss = l->IsBoss() || UserInstance::Guider().IsStep(0, 0);
  if (!atBoss && !BattleInstance::IsPVP()) return;
  SceneObject& point = ScenePosField::At(scene.battlePoss, atBoss ? kBossPoint : kPvpPoint);
  // Battles between players have the wood on another side: the board turns with the camera.
  if (!atBoss) point.SetAngles({0, kPvpTurn, 0});
  // Both holders copy the point's rotation, so the turn above has to be set before this loop.
  for (SceneObject* each : {scene.teamPoss.get(), scene.cameras.get()}) {
    each->SetPosition(point.Position());
    each->SetRotation(point.Rotation());
  }
}

// Copies position and rotation once. The camera is not attached, so moving the place afterwards
// does not take the camera along.
void ScenceInit::UseCameraPos(SceneObject& place) {
  currCamerPos = &place;
  SceneObject& eye = CameraManager::MainCamera()->Object();
  eye.SetPosition(place.Position());
  eye.SetRotation(place.Rotation());
}

// --- How the battle begins

// A gate's first dialogue is shown until the gate has been won once.
void ScenceInit::Begin() {
  // True means that Guider has already sent the units in, itself or through ShowDialogue; going on
  // would start the entry a second time.
  if (Guider()) return;
  const BattleInstance& battle = *BattleInstance::instance;
  const bool talks = battle.BATTLE_TYPE != RoleExecuteType::TEST && !BattleInstance::IsPVP() &&
                     battle.CURR_BATTLE_MODEL <= 0 && ChapterHelper::FindTalk(battle.CURR_BATTLE_GATEID, 1) &&
                     ChapterHelper::FindGateStar(battle.CURR_BATTLE_GATEID, false) < 1;
  if (talks) ShowDialogue();
  else l->GoInStage(On(l.get(), &Live::BeginBattle));
}

// Lessons of the newbie guide that take place in battles. True: the guide lets the battle begin.
bool ScenceInit::Guider() {
  const BattleInstance& battle = *BattleInstance::instance;
  PlayerGuiderInstance& guide = UserInstance::Guider();
  if (battle.BATTLE_TYPE == RoleExecuteType::TEST) return false;
  // The guide's first battle. isGrider_ must be set before the dialogue, because its end copies
  // the flag into isOver.
  if (guide.IsStep(0, 0)) {
    UserInstance::instance->battleSpeed = 1;
    BattleHud::ins().ButtonShow(false);
    isGrider_ = true;
    ShowDialogue();
    return true;
  }
  if (!guide.IsStep(16, 5)) {
    // Pairs of gate and the guide's big step. Gate 4, for example, leads to step 17, 0, provided
    // that CURR_MODEL is 0 and the gate has no star yet.
    constexpr std::pair<int, int> kLessons[] = {{4, 17},
                                                {Newcomer::kGate, 19}};  // of a gate that is fought for the first time
    auto lesson = std::ranges::find(kLessons, battle.CURR_BATTLE_GATEID, &std::pair<int, int>::first);
    if (lesson == std::end(kLessons) || UserInstance::instance->CURR_MODEL != 0 ||
        ChapterHelper::FindGateStar(lesson->first, false) > 0)
      return false;
    // A player who declined the guide fights an ordinary battle, so the answer is false even where
    // the guide is moved on.
    if (GuideEnd::WasDeclined()) {
      if (lesson->first == Newcomer::kGate) guide.Next(Newcomer::kFirstLesson, 0);  // the victory tells who joins
      return false;
    }
    // A copy by value, since guide refers to the live state that Next is about to change. If
    // OpenGuide fails, both this copy and the row taken out below are put back.
    const PlayerGuiderInstance before = guide;
    GuiderInfoLinked* const row = std::exchange(UserInstance::instance->guiderCurrent, nullptr);
    guide.Next(lesson->second, 0);
    guide.AfterNext = nullptr;
    if (!BattleHooks::OpenGuide()) {  // nobody shows the lesson: as if there were none
      guide = before;
      UserInstance::instance->guiderCurrent = row;
      return false;
    }
    // No callback: the end of the entry does not call BeginBattle here, as it does in Begin.
    l->GoInStage({});
    return true;
  }
  // Nothing has been changed for step 16, 5, so there is nothing to put back on failure.
  if (!BattleHooks::OpenGuide()) return false;
  l->GoInStage({});
  return true;
}

// Whoever has left or lost it: the words for his victory must not come at another one.
void ScenceInit::OnDestroy() {
  // 17 and 19 are the big steps that Guider enters from its table of lessons.
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  if (guide.IsBigStep(17) || guide.IsBigStep(19) || guide.IsStep(20, 0)) UserInstance::ResumeGuide();
}

void ScenceInit::ShowDialogue() {
  // Goes in three stages: the units enter without bars, arrived sets isOver and opens the talk,
  // and talked sets isOver anew, shows the bars and begins the battle. After an ordinary dialogue
  // isOver becomes false; in the guide's first battle it stays true.
  ShowBars(false);
  auto talked = [this] {
    l->isOver = isGrider_;
    ShowBars(true);
    l->BeginBattle();
  };
  // Holds its own copy of talked, because both may run after this function has returned.
  auto arrived = [this, talked] {
    l->isOver = true;
    BattleScreens::Talk(1, false, On(this, talked));
  };
  l->GoInStage(On(this, arrived));
}

// --- Small things

void ScenceInit::ShowBars(bool on) {
  if (hpBarPanel) hpBarPanel->SetActive(on && BattleHud::ins().ShowsHp());
}
void ScenceInit::SetSpeedLine(bool on) {
  if (speedLine) speedLine->SetActive(on);
}
void ScenceInit::PlayBattleBGM() {
  SoundPlayer::PlayBGM("SceneBGM/Scene_" + std::to_string(MusicOf(BattleInstance::instance->BATTLE_SCENE_ID)));
}

void ScenceInit::ClearLiveDataAndReleaseMem() {
  const Ref<ScenceInit> scene = instance();
  if (!scene || !scene->l) return;
  // The teams are reached through l, so l itself is destroyed last. Without a scene or a replay
  // nothing happens.
  for (const Ref<Team>& team : scene->l->teams) {
    if (!team) continue;
    for (const Ref<Charactor>& unit : team->charactors)
      if (unit) unit->Object().Destroy();
    team->Object().Destroy();
  }
  scene->l->Object().Destroy();
}
