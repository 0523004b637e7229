/*
 * Keeps one unit's hit points, anger, buffs and models in step with what is shown of them. SetHp
 * and ChangeHp both end in SetHpBarShow, which shows or hides the bar, empties the anger at zero
 * and raises OnChangeHp. SetModel has to come before the code that plays clips or listens to them,
 * because Listen fills animator and eventListener there, and ChangeModel points both at the other
 * form. The unit and its shown model move separately, and the bar belongs to the interface, so
 * UpdateTk2dUiPosition must run again after either has moved.
 */
#include "battle/Charactor.h"

#include "battle/BattleFx.h"
#include "battle/ScenceInit.h"
#include "battle_view/CameraManager.h"
#include "battle_view/HpBarState.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Layers.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "engine/ui/UIRoot.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/SkillConst.h"
#include "entities/TinyRole.h"
#include "figures/Figures.h"

namespace {
COMPONENT(Charactor);
constexpr int kCounted[] = {7044, 7045, 7046, 7047};  // buffs that are counted on the bar
constexpr float kBossSize = 1.4f, kShiftSize = 1.2f;
constexpr float kToViewer = 30;  // degrees that models are turned, so that one sees their faces
constexpr int kGrows = 7047;     // and the one whose effect grows with its count
}  // namespace

// The bar stays hidden until SetHp or ChangeHp finds hit points above zero. Without a
// stagePosition the unit stays where it is and its model is not hidden.
void Charactor::Awake() {
  if (hpBarState) hpBarState->SetShow(false);
  if (team) Object().name += fmt::format("_team{}_{}", team->index, index);
  if (IsBoss()) Object().SetLocalScale(kBossSize);
  if (!stagePosition) return;
  if (model) model->SetActive(false);  // it shows when it comes on
  Object().SetPosition(stagePosition->Position());
}

int Charactor::ModelId() const { return roleInfo ? roleInfo->modelId : 0; }
bool Charactor::IsBoss() const { return roleInfo && roleInfo->npcType == 1; }

// --- Places

SceneObject& Charactor::SkillPos(int place) const {
  switch (place) {
    case 0: return *skillPos1;
    case 1: return *skillPos2;
    case 2: return *skillPos3;
    default: return Object();
  }
}
float Charactor::AttackDis() const { return glm::distance(Object().Position(), attackPosition->Position()); }
// If this unit's distance is 1.5 and the target's is 1.0, its own offset is laid onto the target,
// so at equal scale it stands 1.5 away. On a tie the target's own attackPosition is used.
glm::vec3 Charactor::StrikePlace(const Charactor& target) const {
  return AttackDis() > target.AttackDis() ? target.Object().ToWorld(attackPosition->LocalPosition())
                                          : target.attackPosition->Position();
}
Ref<SceneObject> Charactor::FindBone(const std::string& name) {
  const Ref<SceneObject>& shown = Shown();
  if (!shown) return {};
  // The cache is kept for each model, because both forms can have a bone of the same name. A bone
  // that was not found stays empty here and is searched for again at the next call.
  Ref<SceneObject>& bone = bones_[shown.get()][name];
  if (!bone) bone = shown->name == name ? shown : shown->Find(name, Hidden::Skip);
  return bone;
}

// --- Hit points and anger

void Charactor::SetHp(int64_t value, int64_t maxValue) {
  const auto wanted = static_cast<float>(value);
  if (maxValue >= 1) hpMax = static_cast<float>(maxValue);
  // A value above the known maximum raises it: with hpMax 100, SetHp(120, 0) leaves 120 of 120,
  // while SetHp(-5, 100) leaves 0 of 100.
  hpMax = std::max(hpMax, wanted);
  hp = std::clamp(wanted, 0.f, hpMax);
  if (hpBarState) hpBarState->SetHpValue(hp, hpMax);
  SetHpBarShow();
}
void Charactor::ChangeHp(float value) {
  // The bar gets the full change, before the clamp: with hp 30 and value -50 it is told -50,
  // though hp only falls to 0.
  if (hpBarState) hpBarState->ChangeHpValue(value);
  hp = std::clamp(hp + value, 0.f, hpMax);
  SetHpBarShow();
}
void Charactor::SetHpBarShow() {
  if (hpBarState) hpBarState->SetShow(hp > 0);
  // The anger is emptied before the event is raised, so those who hear of a death already find it
  // at 0.
  if (hp <= 0) SetAnger(0);
  OnChangeHp();
}
void Charactor::SetAnger(float value) {
  anger = std::clamp(value, 0.f, 1.f);
  if (hpBarState) hpBarState->SetCurrEnegry(anger);
  // Made only while there is none, however often full anger is reported. A later fall in anger
  // does not take it away; CharactorState_Shift::Begin does.
  if (value >= 1 && !readyShiftGo) readyShiftGo = BattleFx::On(Object(), BattleFx::Find("ready_shift"));
}

// --- Buffs

void Charactor::AddBuff(const Rec<RoleBuffEffectSnap>& buff) {
  if (!buff) return;
  // The newer record takes the place of the old one of its type, so the list holds the latest
  // data, while OnAddBuff, the icon and the effect come only with the first.
  const bool known = roleBuffList.RemoveIf([&](const auto& b) { return b->effectType == buff->effectType; });
  roleBuffList.push_back(buff);
  if (known) return;  // it keeps its effect and its icons
  OnAddBuff(buff);
  if (hpBarState) hpBarState->AddState(*buff);
  const std::string type = std::to_string(buff->effectType);
  if (auto effect = BattleFx::On(Object(), BattleFx::Find("buff_" + type))) {
    // RemoveBuff and CheckSpecialBuff find the effect again by this name.
    effect->name = type;
    effect->SetLocalPosition(skillPos1->LocalPosition());
    buffGoList.push_back(effect);
  }
}
void Charactor::RemoveBuff(const Rec<RoleBuffEffectSnap>& buff) {
  if (!buff) return;
  // Raised while the buff is still in roleBuffList, so a handler that reads the list still finds
  // it.
  OnRemoveBuff(buff->effectType);
  toldBuffs.erase(buff->effectType);
  if (hpBarState) hpBarState->RemoveState(buff->effectType);
  roleBuffList.Remove(buff);
  const std::string type = std::to_string(buff->effectType);
  auto effect = std::ranges::find_if(buffGoList, [&](const Ref<SceneObject>& e) { return e && e->name == type; });
  if (effect == buffGoList.end()) return;
  (*effect)->Destroy();
  buffGoList.erase(effect);
}
// Each buff goes through RemoveBuff, so OnRemoveBuff is raised for it. The loop hands over a copy
// of the first entry, since RemoveBuff takes that entry out of the list and still reads its
// argument afterwards.
void Charactor::ClearAllBuff() {
  while (!roleBuffList.empty()) RemoveBuff(Rec<RoleBuffEffectSnap>(roleBuffList[0]));
  for (const Ref<SceneObject>& effect : buffGoList)
    if (effect) effect->Destroy();
  buffGoList.clear();
}
// Counts in the list it is given, since roleBuffList holds a type only once. Three records of 7047
// and one of 7044 give the counts 3 and 1, and the effect named 7047 is scaled by GrownBy(3).
// Without any 7047 the effect keeps its last scale.
void Charactor::CheckSpecialBuff(const List<RoleBuffEffectSnap>& buffs) {
  HpBarState::Counts counts;
  for (const auto& buff : buffs)
    if (buff && std::ranges::count(kCounted, buff->effectType)) ++counts[buff->effectType];
  if (hpBarState) hpBarState->AddSpecialBuff(counts);
  if (counts.contains(kGrows))
    for (const Ref<SceneObject>& effect : buffGoList)
      if (effect && effect->name == std::to_string(kGrows)) effect->SetLocalScale(HpBarState::GrownBy(counts[kGrows]));
}
void Charactor::ClearAllSpecialBuff() { CheckSpecialBuff({}); }

// --- Models

void Charactor::SetModel(const Rec<SceneObject>& normal, const Rec<SceneObject>& transformed) {
  // Without a normal model a transformed one is ignored too, and animator and eventListener stay
  // as they were.
  if (!normal) return;
  auto add = [&](const Rec<SceneObject>& prototype) {
    Ref<SceneObject> added = prototype->Clone(&Object());
    added->SetLocalPosition({});
    // isLeft, and roleInfo for the controller below, must be set before SetModel is called; later
    // changes do not reach the models.
    added->SetLocalAngles({0, isLeft ? kToViewer : -kToViewer, 0});
    if (IsBoss()) added->Get<Animator>()->SetController(Figures::Controller({ModelId()}, {.isBoss = true}));
    // Listen takes the listener with Get, so each model must have one by then.
    added->GetOrAdd<CharactorEventListener>();
    return added;
  };
  model = add(normal);
  if (transformed) {
    modelShift = add(transformed);
    // Multiplies the scale that the prototype brings: 0.5 becomes 0.6.
    modelShift->SetLocalScale(modelShift->LocalScale() * kShiftSize);
    modelShift->SetActive(false);
  }
  Listen(*model);
}
// Handlers stay on the listener where they were added. Whoever listens across a ChangeModel must
// subscribe again afterwards.
void Charactor::Listen(SceneObject& shown) {
  animator = shown.Get<Animator>();
  eventListener = shown.Get<CharactorEventListener>();
}
// There is no flag of its own for the form: whether modelShift is active decides it, and Shown
// follows from that.
bool Charactor::IsShift() const { return modelShift && modelShift->ActiveSelf(); }
void Charactor::ChangeModel(bool isShift) {
  if (!IsCanShift()) return;
  model->SetActive(!isShift);
  modelShift->SetActive(isShift);
  Listen(isShift ? *modelShift : *model);
}

void Charactor::PrepareSkill(const SkillConst& skill) {
  if (!animator) return;
  SkillTiming timing = SkillTiming::Of(skill);
  timing.isBoss = IsBoss();
  animator->SetController(Figures::Controller({ModelId()}, timing));
}

void Charactor::PlayWin() {
  // CloseupWin::MoveOver plays the pose and puts this on onOver. Taking itself off first makes the
  // pose run twice in all, and not for ever.
  eventListener->onOver.Remove(On(this, &Charactor::PlayWin));
  animator->Play("f_Buff", 0);
}

// --- Its place

void Charactor::ReturnToPlace() {
  const glm::vec3 from = Object().Position();
  Object().SetPosition(stagePosition->Position());
  if (lookAtTarget) Object().LookAt(lookAtTarget->Position());
  // LeapFrom turns the old place into the unit's own coordinates, so its new position and facing
  // must both be set by now.
  LeapFrom(from);
}

// The unit stands where it is; its model comes there in a bow, and the bar with it.
void Charactor::LeapFrom(const glm::vec3& place) {
  constexpr float kTime = 0.25f, kHeight = 0.3f;
  const Ref<SceneObject> shown = Shown();
  const glm::vec3 from = Object().ToLocal(place);
  if (!shown || glm::length(from) < 0.05f) return;
  const auto move = [this, shown, from](float part) {
    // A parabola that is 0 at both ends and kHeight in the middle: at part 0.25 it gives 0.225, at
    // 0.5 it gives 0.3.
    const float up = kHeight * 4 * part * (1 - part);
    if (shown) shown->SetLocalPosition(from * (1 - part) + glm::vec3(0, up, 0));
    UpdateTk2dUiPosition();
  };
  Tween::KillOf(shown.get());
  // Puts the model back at the old place at once; otherwise it would stand at the new one until
  // the tween first runs.
  move(0);
  // The step uses a bare this, so the tween must end with the unit.
  Tween::Value(0, 1, kTime, move)->With(Ease::Linear)->For(shown.get())->EndWith(this);
}

void Charactor::Flash() {
  constexpr float kBright = 2.2f, kTime = 0.25f;
  const Ref<ModelRenderer> body = Shown() ? Shown()->Get<ModelRenderer>() : nullptr;
  if (!body) return;
  // A second blow during the flash starts again at full brightness, with no older tween still
  // writing the tint.
  Tween::KillOf(body.get());
  Tween::Value(kBright, 1, kTime, [body](float light) {
    body->tint = glm::vec4(light, light, light, 1);
  })->For(body.get());
}

void Charactor::ShowAll() {
  Object().SetLayerOfTree(Layers::Default);
  for (const Ref<SceneObject>& effect : buffGoList)
    if (effect) effect->SetActive(true);
}

void Charactor::Tidy() {
  if (!stagePosition) return;
  Object().SetPosition(stagePosition->Position());
  if (lookAtTarget) Object().LookAt(lookAtTarget->Position());
  ShowAll();
  const Ref<SceneObject>& shown = Shown();
  if (!shown) return;
  // A leap that is still running would overwrite the position set below.
  Tween::KillOf(shown.get());
  shown->SetLocalPosition({});
  UpdateTk2dUiPosition();
  if (!animator) return;
  // CloseupL8::Freeze may have left the speed at 0.
  animator->speed = 1;
  // Breath spreads the starting points: unit 3 on the left gets 1.11, cut to 0.11. A dead unit
  // that is already in f_Die is left to go on falling.
  if (!IsDead()) animator->Play("f_Idle", Breath());
  else if (!animator->Is("f_Die")) animator->Play("f_Die", 1);
}

// --- Its bar and its marker

void Charactor::MakeReadyMarker() {
  if (readyAttackGo) readyAttackGo->Destroy();
  // Stands at the stage place and not on the unit, so it stays there when the unit runs off. Needs
  // a stagePosition.
  readyAttackGo = BattleFx::At(stagePosition->Position(), BattleFx::Find("ready_attack"));
  if (readyAttackGo) readyAttackGo->SetActive(false);
}

void Charactor::MakeHpBar(float maxHp, float currHp, bool isEnergy) {
  // Set directly, so OnChangeHp is not raised, and kept even if there is no panel to put a bar on.
  hpMax = maxHp;
  hp = currHp;
  const Ref<ScenceInit> scene = ScenceInit::instance();
  if (!scene || !scene->hpBarPanel) return;
  hpBarState = Template::Load("battle/HPBarBG")->Clone(scene->hpBarPanel.get())->Get<HpBarState>();
  if (roleInfo) hpBarState->classIcon->SetName("class_" + std::to_string(roleInfo->roleClass));
  if (!isLeft) hpBarState->hpBar->SetFill("fill_red_unit");
  hpBarState->energyBar->Object().SetActive(isEnergy);
  hpBarState->SetHpValue(hp, hpMax);
  if (team) team->hpBars.push_back(hpBarState);
  if (IsBoss()) hpBarState->HideForEver();  // it has the large one on top
}

glm::vec3 Charactor::BarPlace() const {
  const Ref<SceneObject>& shown = Shown();
  // hpBarPosition goes with the unit, not with the model. If the model is 1 to the side during a
  // leap, the bar is moved by the same 1.
  return hpBarPosition->Position() + (shown ? shown->Position() - Object().Position() : glm::vec3(0));
}
std::optional<glm::vec3> Charactor::HpUiPos() const { return OnInterface(BarPlace()); }
// Goes from the world to the main camera's pixels, from there to the canvas, and back to a world
// position on the interface. Without a camera or an interface the result is empty, and the bar
// stays where it was.
std::optional<glm::vec3> Charactor::OnInterface(const glm::vec3& place) {
  const Ref<Camera> camera = CameraManager::MainCamera();
  const Ref<UIRoot> interface = UIRoot::Current();
  if (!camera || !interface) return {};
  const glm::vec2 pixel(camera->WorldToScreen(place));
  return interface->Object().ToWorld(glm::vec3(interface->ToCanvas(pixel), 0));
}
void Charactor::UpdateTk2dUiPosition() {
  if (!hpBarState) return;
  if (const auto place = HpUiPos()) hpBarState->Object().SetPosition(*place);
}
