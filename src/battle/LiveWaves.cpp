/*
 * Brings the teams on stage and leads from one wave to the next. ClickNext moves the player's team
 * and the camera to the next battle point and swaps the beaten enemies for new ones; InitNextWave
 * lets these walk on, and NextExecuter then shows a boss and a dialogue before the summon choice.
 * The wave number rises only when the new enemies have arrived: what runs earlier must ask for
 * currWave + 1, what runs later relies on the new value.
 */
#include "battle/BattleFx.h"
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/Closeup.h"
#include "battle/Live.h"
#include "battle/ReactionStates.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "battle_view/CameraManager.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "entities/BattleField.h"
#include "entities/GateTalkInfo.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/AudioPlay.h"

namespace {
constexpr const char* kSteps = "battleCommon/Run";
constexpr float kWay = 1.5f;          // seconds to the next battle point
constexpr float kLongestCloseup = 6;  // real seconds; then a boss's entrance is cut
}  // namespace

// --- The teams walk on

void Live::GoInStage(Callback<> arrived) {
  const bool runsIn = BattleInstance::IsPVP() && !UserInstance::Guider().IsStep(0, 0);
  if (runsIn) SweepCamera();
  // Set before either team starts, since each arrival counts down: 2, 1, 0. The callback runs
  // once, with the slower team.
  arriving_ = 2;
  auto one = [this, arrived = std::move(arrived)] {
    if (--arriving_ == 0) arrived();
  };
  for (const Ref<Team>& team : teams) team->GoInStage(runsIn, On(this, one));
}

// The camera comes in from the side.
void Live::SweepCamera() {
  constexpr float kAside = 5, kTime = 2.5f;
  SceneObject& eye = CameraManager::MainCamera()->Object();
  // The final place is read before the camera is moved aside; the tween leads back to it. As each
  // step looks at the same middle, the view swings round instead of sliding.
  const glm::vec3 place = eye.Position();
  // What it will look at in the end, as far away as the middle of the stage.
  const glm::vec3 middle = place + eye.Forward() * glm::distance(place, ScenePosField::Ins()->cameras->Position());
  eye.SetPosition(place + glm::vec3(kAside, 0, 0));
  // Keeps the finger from turning the stage while the tween moves the camera; the end of the tween
  // allows it again.
  isOver = true;
  auto look = [this, middle, eye = Ref<SceneObject>(&eye)] {
    eye->LookAt(middle);
    UpdateHpBarPos();
  };
  auto end = [this] {
    ScenceInit& scene = *ScenceInit::instance();
    scene.UseCameraPos(*scene.currCamerPos);
    UpdateHpBarPos();
    isOver = false;
  };
  Tween::Move(&eye, place, kTime)->OnUpdate(On(this, look))->OnDone(On(this, end))->EndWith(this);
}

// --- On to the next wave

Routine Live::ClickNext() {
  Tidy();
  co_await Seconds(0.1);
  BattleHud& hud = BattleHud::ins();
  hud.UpdateData(0);
  hud.SetButtonEnable(false);
  hud.NextWave();

  ScenePosField& scene = *ScenePosField::Ins();
  const glm::vec3 point = ScenePosField::At(scene.battlePoss, bf->wave).Position();
  scene.teamPoss->SetPosition(point);
  Team& left = TeamOf(true);
  left.ClearBuff();
  left.ClearShift();
  left.RunOn();
  Tween::Move(scene.cameras.get(), point, kWay)->EndWith(this);
  AudioPlay::LoadEffectOnceWithAudioName(kSteps, true);
  // Stops the looped steps however this routine ends, even when it is broken off during a wait.
  const Finally quiet([] { AudioPlay::UnLoadAudioName(kSteps); });

  // CreatTeam puts the new team into teams[1], so the old one is held here. Its units go first,
  // but the team itself is destroyed only when its successor stands, so the slot is never without
  // a team.
  const Ref<Team> beaten = teams[1];
  beaten->ClearHpBars();
  for (const Ref<Charactor>& unit : beaten->charactors)
    if (unit) unit->Object().Destroy();
  co_await CreatTeam(false, LineUpOfWave(currWave + 1));
  beaten->Object().Destroy();
  const auto& enemies = TeamOf(false).charactors;
  hud.ChangeHead(false, enemies.empty() ? nullptr : enemies[0].get());
  // Counted from when the new team is ready. The run began before that, so it is over even if
  // creating the team took no time.
  co_await Seconds(kWay);
  lastBf = bf;
  InitNextWave();
}

void Live::InitNextWave() {
  for (const Ref<Charactor>& unit : TeamOf(true).charactors) {
    if (!unit) continue;
    if (unit->IsDead()) unit->Object().Add<CharactorState_Die>()->showDieFx = false;
    // These markers do not move with the unit and would otherwise stay at the old battle point.
    for (const Ref<SceneObject>& marker : {unit->readyAttackGo, unit->readyShiftGo})
      if (marker) marker->SetPosition(unit->Object().Position());
  }
  TeamOf(false).GoInStage(false, On(this, [this] {
                            // Has to come before NextExecuter, whose boss test and dialogue both
                            // go by currWave.
                            ++currWave;
                            StartRoutine(NextExecuter());
                            BattleHud::ins().InitBattleAttr();
                          }));
}

// A gate's dialogues are shown until it has been won once.
Routine Live::NextExecuter() {
  co_await Seconds(1);
  co_await BossClose();
  const int gate = BattleInstance::instance->CURR_BATTLE_GATEID;
  co_await Seconds(0.1);
  auto choose = [this] {
    isOver = false;
    BattleHud::ins().OpenSummon(On(this, &Live::GetNextSummonWrapper));
  };
  // A gate already won, or a wave without a dialogue, goes straight to the choice. Otherwise
  // isOver stays set until the dialogue calls choose, which clears it.
  if (ChapterHelper::FindGateStar(gate, false) > 0 || !ChapterHelper::FindTalk(gate, currWave)) co_return choose();
  isOver = true;
  BattleScreens::Talk(currWave, false, On(this, choose));
}

// --- A boss comes on

Routine Live::BossClose() {
  if (!IsBoss()) {
    co_await NextFrame();
    co_return;
  }
  if (Global->graphicStrategy.ShowLevel2FX) {
    BattleHud::ins().HideBeginBattle();
    co_await Seconds(0.5);
    if (Global->ShowBossCloseup()) {
      const Rec<RoutineRun> shown = StartRoutine(DoBossCloseUp());
      const double end = Clock::Real() + kLongestCloseup;
      // Waits for the close-up or for the limit, whichever comes first: one of 4 s ends by itself,
      // one of 9 s is cut after 6. Real time is used so that the battle's speed does not alter the
      // limit.
      co_await Until([shown, end] { return !shown->Running() || Clock::Real() >= end; });
      shown->Stop();  // gives the camera back, however far it has come
      co_await Seconds(0.5);
    }
  }
  ScenceInit& scene = *ScenceInit::instance();
  // Done for every boss, with or without a close-up. The player cannot turn the stage in such a
  // wave, so the holder has to be straight from the start.
  ScenePosField::Ins()->cameras->SetAngles({});
  scene.UseCameraPos(*scene.carmerPos2);
  UpdateHpBarPos();
  co_await NextFrame();
}

Routine Live::DoBossCloseUp() {
  const auto& enemies = TeamOf(false).charactors;
  if (enemies.empty() || !enemies[0]) co_return;
  ScenePosField::Ins()->cameras->SetAngles({});
  auto closeup = New<CloseupL8>(*enemies[0]);
  const Finally end([closeup] {
    // The routine may also end because the scene is being taken down; then there is no camera left
    // to give back.
    if (!ScenceInit::instance()) return;
    closeup->Closeup2();
    ScenceInit::instance()->closeCamera->UnPlay();
  });
  closeup->Closeup1();
  co_await RealSeconds(closeup->WaitOverTime());
}
