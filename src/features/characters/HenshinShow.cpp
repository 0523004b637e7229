/*
 * Shows a character's two forms on a stage, plays the change between them and unlocks it through
 * the server. The buttons and Show pass a play to WithModels, which runs it at once or after
 * loading both models. front_ and back_ belong to the character in loadedModel_, and a play
 * switches them so that one shows at a time.
 */
#include "features/characters/HenshinShow.h"

#include "assets/CharacterLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/FuncMall.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/characters/RoleShowView.h"
#include "requests/ReqRole.h"
#include "state/GameTool.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(HenshinShow);
constexpr const char* kKey = "HenshinShow";  // under which the loaded models are kept
}  // namespace

void HenshinShow::Show() {
  henshinTitle->SetName(playConfig->isMaster ? "Get behind" : "After the unlock");
  henshinNeedGoldenNum->SetText(GameTool::GetFuncMallDataByKey(std::string(FuncMall::SHAPE_SHIFTING) + "0"));
  CheckActived();
  OnClickShift();
}

void HenshinShow::CheckActived() {
  const Rec<PlayerRole> role = Role();
  // Offered only for an owned character whose angerMax is still 0.
  ActiveButton->SetActive(role && !role->angerMax);
  lbDes->SetText("战斗中怒气满之后释放，全属性提升15%，持续3回合\n角色12级开启");
}

void HenshinShow::OnTouchHenshinClick() {
  const int id = playConfig->id;
  // Holds the id and not the tab, so the reply changes the character it was asked for even if
  // another is shown by then.
  auto state = [id](bool done) {
    Rec<PlayerRole> role = done ? UserInstance::MyRole(id) : nullptr;
    if (!role) return;
    role->angerMax = PlayerRole::MAX_ANGER, role->shapeShifting = true;
    if (auto dots = UserInstance::GetRoleRedPoint(id)) dots->UpdateHenshinRedPoint();
  };
  auto view = [this] { CheckActived(), roleShow->UpdateRedPointInfo(); };
  ReqRole().ShapeShifting(hers(On(this, state, view)), id);
}

// --- The two models

void HenshinShow::OnEnable() {
  // Repeats the last play remembered if the models on hand are not hers.
  if (play_ && loadedModel_ != playConfig->id) WithModels(play_);
}
void HenshinShow::OnClickShift() { WithModels(&HenshinShow::DoHenshin); }
void HenshinShow::OnClickNomal() { WithModels(&HenshinShow::PlayNormal); }
void HenshinShow::OnClickSkill() { WithModels(&HenshinShow::PlaySkill); }

void HenshinShow::WithModels(Play play) {
  const int id = playConfig->id;
  if (loadedModel_ == id && front_ && back_) return (this->*play)();
  play_ = play;
  // A load for her is already under way; the newest play has just replaced the older one and runs
  // when it ends, so Shift and then Skill plays Skill.
  if (std::exchange(loading_, id) == id) return;
  Clear();
  auto wanted = [self = Ref<HenshinShow>(this)](int roleId) { return self && self->playConfig->id == roleId; };
  auto loaded = [this, id](const Ref<SceneObject>& front, const Ref<SceneObject>& back) {
    // The load may end after a switch to another character, whose models must not be replaced.
    if (id != playConfig->id || !front || !back) return;
    front_ = front, back_ = back, loadedModel_ = id, loading_ = 0;
    for (auto& model : {front, back}) model->SetLayerOfTree(stage->Place()->Layer());
    (this->*play_)();
  };
  StartRoutine(GameTool::Henshin(kKey, id, stage->Place(), wanted, On(this, loaded)));
}

void HenshinShow::Clear() {
  stage->Place()->DestroyChildren();
  loadedModel_ = 0;
}
void HenshinShow::OnDestroy() { RemoteAddressableManager::ClearHenshinObjectByKey(kKey); }

ModelAnimationControl& HenshinShow::Control(const Ref<SceneObject>& model, AnimationStatus status) {
  auto control = model->GetOrAdd<ModelAnimationControl>();
  control->SetRoleSkillInfo(playConfig);
  control->henshinView = this, control->animationStatus = status, control->modelType = model == back_;
  return *control;
}

void HenshinShow::DoHenshin() {
  ModelAnimationControl::FreeNextStart();
  // Both go off and get their status before front_ comes on, so that it starts with the right one.
  back_->SetActive(false), front_->SetActive(false);
  Control(back_, AnimationStatus::HENSHIN_SHIFT2), Control(front_, AnimationStatus::HENSHIN_SHIFT1);
  front_->SetActive(true);
}

void HenshinShow::PlayShifted(AnimationStatus status) {
  ModelAnimationControl::FreeNextStart();
  front_->SetActive(false), back_->SetActive(false);
  Control(back_, status);
  back_->SetActive(true);
}

// An index of 0 brings front_, any other back_. A model that is already active keeps its status
// and goes on.
void HenshinShow::ChangeModelShow(int index, AnimationStatus status) {
  if (!front_ || !back_) return;
  SceneObject &comes = index ? *back_ : *front_, &goes = index ? *front_ : *back_;
  goes.SetActive(false);
  if (comes.ActiveSelf()) return;
  Control(&comes, status);
  comes.SetActive(true);
}
