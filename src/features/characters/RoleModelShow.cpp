/*
 * Puts the model of a character on the stage, gives it its moves and answers touches.
 * LoadRoleModel starts Load, which waits several times; a newer request or another roleConfig can
 * come in between, so Wanted is asked after each loading. The animator stays null until model and
 * moves are both there, and Play, GetAnimator and CopyAnimator take that as the sign of readiness.
 * SetModelConfig has to name the character first, or the model is dropped on arrival.
 */
#include "features/characters/RoleModelShow.h"

#include "assets/AnimatorLoaders.h"
#include "assets/CharacterLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "entities/SkillConst.h"
#include "features/characters/ControlModelQuad.h"
#include "state/GameTool.h"
#include "ui/AudioPlay.h"
#include "ui/StageBehind.h"

namespace {
COMPONENT(RoleModelShow);
COMPONENT(ControlModelQuad);
constexpr double kHold = 1;  // seconds: a longer touch is no tap
}  // namespace

void RoleModelShow::Awake() {
  // Without a StageBehind modelPos stays null, and Wanted then turns down what is loaded.
  if (auto behind = Get<StageBehind>()) modelPos = behind->Stage()->Find("modelPos");
  auto area = Object().GetOrAdd<TapArea>();
  area->onPress.Add(On(this, &RoleModelShow::OnPress));
  area->onClick.Add(On(this, &RoleModelShow::OnClick));
}
void RoleModelShow::OnEnable() {
  if (roleConfig && !modelName_.empty() && !animator) LoadRoleModel(roleConfig->id, modelName_);  // was interrupted
}

// --- The model

bool RoleModelShow::Wanted(int roleId, int request) const {
  // The id alone can't tell two garments of one character apart: when the second is asked for,
  // request_ goes from 1 to 2, and the load that holds 1 is turned away.
  return request == request_ && modelPos && roleConfig && roleConfig->id == roleId;
}

void RoleModelShow::LoadRoleModel(int roleId, const std::string& modelName) {
  modelName_ = modelName;
  StartRoutine(Load(roleId, modelName));
}

// The name is taken by value, since the routine goes on after the caller's string may be gone.
Routine RoleModelShow::Load(int roleId, std::string modelName) {
  const int request = ++request_;
  animator = nullptr;
  if (charaModel) {
    charaModel->Destroy();
    co_await EndOfFrame();
  }
  // The old moves are released only after the model that used them was destroyed and the frame has
  // ended.
  if (lastAnimHandle_) lastAnimHandle_->Release();
  Rec<SceneObject> prototype;
  co_await GameTool::LoadCharaterAsyncByPathNoCache(GameTool::ResType::BIGSHOW, roleId, modelName,
                                                    [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  RemoteAddressableManager::BringTopLRUSuit(GameTool::GetRoleModelPath(modelName));
  if (!prototype || !Wanted(roleId, request)) co_return;
  charaModel = prototype->Clone(modelPos.get(), false);
  charaModel->SetLocalPosition(glm::vec3(0));
  charaModel->SetLayerOfTree(modelPos->Layer());
  auto moves = charaModel->Get<Animator>();
  Handle<AnimatorController> handle;
  co_await GameTool::LoadRemoteAnimator(roleId, AnimatorType::BATTLE, moves, {},
                                        [&](const Handle<AnimatorController>& loaded) { handle = loaded; });
  if (!Wanted(roleId, request)) {
    // These moves were never stored in lastAnimHandle_, so a later Load couldn't release them. The
    // model itself stays in charaModel, where the next Load destroys it.
    if (handle) handle->Release();
    co_return;
  }
  lastAnimHandle_ = handle;
  animator = moves;
  charaModel->SetActive(true);
}

Routine RoleModelShow::CopyAnimator(Ref<SceneObject> dstGo, int currentId, std::function<bool()> CheckUserCancel) {
  // Tries again once a frame until the animator is there. It ends without copying when the target
  // is gone, another character shows or CheckUserCancel says so.
  while (dstGo && roleConfig && roleConfig->id == currentId && !(CheckUserCancel && CheckUserCancel())) {
    if (const Ref<Animator> hers = GetAnimator(currentId)) {
      dstGo->Get<Animator>()->SetController(hers->Controller());
      co_return;
    }
    co_await EndOfFrame();
  }
}

void RoleModelShow::PlayEquipmentUpLevelEffect(int index) {
  // The index counts from 1, so 1 is eqpEffectPos[0]; the caller has to keep it between 1 and the
  // number of places.
  ShowEffect(Template::Load("GamePrefab/Other/fangkuang UI"), *eqpEffectPos[static_cast<size_t>(index) - 1]);
}

void RoleModelShow::Play(const char* state) {
  // A move asked for while the model still loads is dropped, not kept for later.
  if (animator) animator->Play(state);
}

Ref<SceneObject> RoleModelShow::ShowEffect(const Rec<SceneObject>& effect, SceneObject& on) {
  if (!effect) return {};
  auto copy = effect->Clone(&on);
  copy->SetLocalPosition(glm::vec3(0)), copy->SetLocalAngles(glm::vec3(0));
  copy->SetLayerOfTree(on.Layer());
  return copy;
}

// --- Touches

void RoleModelShow::OnPress(TapArea&, bool down) {
  if (down) pressedAt_ = Clock::Game();
}

void RoleModelShow::OnClick() {
  // A press at 10.0 followed by a click at 10.9 is a tap, one at 11.0 is not.
  if (!roleConfig || !charaModel || Clock::Game() - pressedAt_ >= kHold) return;
  AudioPlay::PlayNotRepeat(roleConfig->id, 1, 2);
  auto skill = XmlSysConfig::SkillList().Find([this](auto& row) { return row->id == roleConfig->skill1; });
  if (!skill) return;
  // Holds the model that was tapped instead of reading charaModel later, so an effect that arrives
  // after a change doesn't land on the next model.
  auto show = [model = charaModel](const Rec<SceneObject>& effect) {
    if (model) ShowEffect(effect, *model);
  };
  StartRoutine(
      GameTool::CheckLoadSkillAndLoad(fmt::format("Effects/skill/{}/normal/", skill->id), skill->artEffectA, show));
  PlayerSkillEffect();
}

void RoleModelShow::Drag(const Pointer& finger) {
  // Turns about the vertical axis alone: a finger moved by 30 in x lowers that angle by 30, and
  // its y has no effect.
  if (charaModel) charaModel->SetLocalAngles(charaModel->LocalAngles() - glm::vec3(0, finger.moved.x, 0));
}
