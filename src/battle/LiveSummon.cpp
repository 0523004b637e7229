/*
 * Plays the line on which a summoned creature enters. ExcuteSummon hides the summoner's team,
 * loads and builds the creature, gives it a camera and then leaves the skill to a Runner_Skill.
 * ExitSummon plays the parting flash, clears up through SendSummonAway and goes on by ToWaitNext.
 * Both sides of this share summonShown_ and summonChara: the flag says that the stage is
 * rearranged, the reference whether a creature has been built yet.
 */
#include "battle/BattleFx.h"
#include "battle/BattleHud.h"
#include "battle/Live.h"
#include "battle/MoveStates.h"
#include "battle/ReactionStates.h"
#include "battle/Runners.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "battle_view/CameraManager.h"
#include "battle_view/HpBarState.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Animator.h"
#include "engine/Tween.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleTeam.h"
#include "entities/PetConfig.h"
#include "entities/TinyRole.h"

// A side's summoned creature opens the wave: its team makes room, it is shown with a camera of its own, casts its skill
// and leaves.

namespace {
// Place and angles relative to the summoner's SkillPos, as seen for the left side; SetSummonCamera
// mirrors them for the right.
struct Preset {
  glm::vec3 localPos, localAngel;
};
constexpr float kSize = 1.9f;  // it is larger than those whom it helps
constexpr Preset kCamera{{3.59f, 2.87f, -1.82f}, {29.8f, -50, 0}};
constexpr Preset kBossCamera{{4.45f, 3.69f, -2.46f}, {29.8f, -50, 0}};

Rec<SceneObject> Flash(const Attacker& pet, const char* when) {
  return BattleFx::Find("summon_" + std::to_string(pet.roleInfo->roleClass) + when);
}
// It looks at whoever called it, and then at its enemies.
Routine Greet(Ref<Charactor> creature) {
  constexpr float kGreets = 0.85f, kTurns = 0.15f;
  glm::vec3 viewer = CameraManager::MainCamera()->Object().Position();
  // At equal height the creature turns about the vertical only and does not tilt up towards the
  // camera.
  viewer.y = creature->Object().Position().y;
  creature->Object().LookAt(viewer);
  if (creature->animator) creature->animator->Play("f_Buff", 0);
  co_await Seconds(kGreets);
  // The creature may have been sent away during the wait, so it is tested again before it is used.
  if (creature) Tween::LookAt(&creature->Object(), creature->lookAtTarget->Position(), kTurns);
  co_await Seconds(kTurns);
}
// A flash right before a camera.
void ShowBefore(Camera& camera, const Rec<SceneObject>& flash, float away, float seconds) {
  if (auto shown = BattleFx::On(camera.Object(), flash, seconds)) shown->SetLocalPosition({0, 0, away});
}
}  // namespace

// Needs a current line with an attacker. It gives null if that side has no team in the field or no
// creature.
Rec<Attacker> Live::Pet() const {
  const Rec<BattleTeam>& side = Line()->attacker->isLeft ? bf->left : bf->right;
  return side ? side->pet : nullptr;
}

Routine Live::ExcuteSummon() {
  // Line and creature are held over all the waits below, so the routine ends with the ones it
  // began with.
  const Rec<BattleLine> line = Line();
  const Rec<Attacker> pet = Pet();
  const bool left = line->attacker->isLeft;
  Camera& main = *CameraManager::MainCamera();
  // Set before the first wait, so that SendSummonAway can put the stage back from any point of
  // this routine.
  isOver = summonShown_ = true;
  BattleHud::ins().ShowTop(false);
  BattleHud::ins().ShowControls(false);
  ScenceInit::instance()->ShowBars(false);
  BattleFx::Sound("battleCommon/PetsShow");
  BattleFx::On(ScenePosField::Ins()->SkillPos(left), BattleFx::Find("summonFx"), 5);
  co_await Seconds(1);
  if (!pet || !pet->roleInfo || pet->roleInfo->modelId == 0) {  // no creature: the line is over
    StartRoutine(ExitSummon());
    co_return;
  }
  ShowBefore(main, Flash(*pet, "_in"), 1, 1.5f);
  co_await Seconds(0.2);
  // The flash lasts 1.5 s; the team disappears 0.2 s into it, and the camera changes at least 0.4
  // s after that.
  HideTeam(left, false);
  // CreateSummon fetches this model without waiting, so it has to be loaded by now.
  co_await BattleFx::Load(BattleFx::ModelsOf(*pet)[0]);
  CreateSummon(*pet, left);
  co_await Seconds(0.4);
  SetSummonCamera(*pet, left);
  co_await Greet(summonChara);
  currentRunner = Object().Add<Runner_Skill>();
  currentRunner->battleLine = line;
  currentRunner->live = this;
  currentRunner->isShake = false;
}

void Live::CreateSummon(const Attacker& pet, bool left) {
  summonChara = BattleFx::Unit(pet.roleInfo->modelId);
  Charactor& unit = *summonChara;
  unit.Object().name = std::to_string(pet.roleId);
  unit.isLeft = left;
  unit.roleInfo = pet.roleInfo;
  unit.roleId = pet.roleId;
  unit.index = pet.pos;
  unit.team = &TeamOf(left);
  unit.stagePosition = &ScenePosField::Ins()->SkillPos(left);
  unit.MakeHpBar(static_cast<float>(pet.hpMax), static_cast<float>(pet.hp), true);
  unit.SetModel(BattleFx::Model(BattleFx::ModelsOf(pet)[0]), nullptr);
  // As a member of the team the creature is found by GetChara like any other unit. In return
  // HideTeam must leave it out, and SendSummonAway must take it off the list.
  TeamOf(left).charactors.emplace_back(&unit);
  unit.Object().SetActive(true);
  unit.Object().SetLocalScale(kSize);
  unit.Object().Add<CharactorState_GoInStageOfSummon>();
}

void Live::SetSummonCamera(const Attacker& pet, bool left) {
  const CloseCamera& cameras = *ScenceInit::instance()->closeCamera;
  Camera& camera = *cameras.summonCamera;
  const Rec<PetConfig> row = XmlSysConfig::PetConfig().Find(
      [&](const auto& p) { return p->modelId == pet.roleInfo->modelId && p->element == pet.roleInfo->element; });
  // The boss preset needs both: a creature whose row is marked as boss and a wave led by a boss.
  // Without a row the usual one serves.
  const Preset& preset = row && row->isBoss == 1 && IsBoss() ? kBossCamera : kCamera;
  const glm::vec3 mirrored = left ? glm::vec3(1) : glm::vec3(-1, 1, 1);

  SceneObject* holder = camera.Object().Parent();
  // The camera hangs under SkillPos just long enough for the preset to count from there, then
  // returns to its holder without moving. For the right side x 3.59 becomes -3.59 and the yaw -50
  // becomes 50.
  camera.Object().SetParent(&ScenePosField::Ins()->SkillPos(left));
  camera.Object().SetLocalPosition(preset.localPos * mirrored);
  camera.Object().SetLocalAngles(preset.localAngel * glm::vec3(1, mirrored.x, 1));
  camera.Object().SetParentKeepPlace(holder);
  camera.Object().SetActive(true);
  // What looks for places on the screen asks the main camera, so it stands there too.
  cameras.mainCamera->Object().SetPosition(camera.Object().Position());
  cameras.mainCamera->Object().SetRotation(camera.Object().Rotation());
  cameras.mainCamera->fieldOfView = camera.fieldOfView;
  // The main camera is only switched off; its place and field of view still serve for screen
  // positions. SendSummonAway gives it its own values back.
  cameras.mainCamera->SetEnabled(false);

  if (auto place = camera.Object().Child("fxPos")) {
    // Removes the element effect left by an earlier summon before the new one is attached.
    place->DestroyChildren();
    BattleFx::On(*place, BattleFx::Find("summon_element_" + std::to_string(pet.roleInfo->roleClass)));
  }
}

// The summoner's own team makes room. Who is dead lies there again afterwards.
void Live::HideTeam(bool left, bool show) {
  for (const Ref<Charactor>& unit : TeamOf(left).charactors) {
    if (!unit || unit == summonChara) continue;
    unit->Object().SetActive(show);
    if (show && unit->IsDead()) unit->Object().Add<CharactorState_Die>()->showDieFx = false;
  }
}

// Also the way out when there was no creature: then the flash is skipped and only the stage is put
// back. The next line is asked for last, when HUD, teams and cameras are in place again.
Routine Live::ExitSummon() {
  co_await Seconds(1);
  const Rec<Attacker> pet = Pet();
  if (summonChara) {
    summonChara->Object().SetActive(false);
    ShowBefore(*ScenceInit::instance()->closeCamera->summonCamera, Flash(*pet, "_out"), 0.5f, 2);
    co_await Seconds(0.8);
  }
  SendSummonAway();
  isOver = false;
  ToWaitNext();
}

void Live::SendSummonAway() {
  // Taking the flag makes a second call do nothing, so it may be called whether or not a summon is
  // on stage.
  if (!std::exchange(summonShown_, false)) return;
  if (summonChara) {
    // It leaves the team's list before it is destroyed, so that HideTeam and UpdateHpBarPos below
    // no longer meet it. Its bar is an object of its own and is destroyed separately.
    std::erase(summonChara->team->charactors, summonChara);
    if (summonChara->hpBarState) summonChara->hpBarState->Object().Destroy();
    summonChara->Object().Destroy();
  }
  const CloseCamera& cameras = *ScenceInit::instance()->closeCamera;
  cameras.summonCamera->Object().SetActive(false);
  ScenceInit& scene = *ScenceInit::instance();
  cameras.mainCamera->SetEnabled(true);
  cameras.mainCamera->fieldOfView = scene.DEFAULT_MAIN_CAMERA_FOV;
  scene.UseCameraPos(*scene.currCamerPos);
  for (bool left : {true, false}) HideTeam(left, true);
  // Bars are placed through the main camera, so this has to follow its return.
  UpdateHpBarPos();
  scene.ShowBars(true);
  BattleHud::ins().ShowTop(true);
  BattleHud::ins().ShowControls(true);
}
