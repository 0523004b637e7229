/*
 * Plays a character's attack, skill or transformation on her model and leads from one clip to the
 * next. InitAnimation chooses the play from animationStatus; where the play has a main effect,
 * that is loaded first, and clip and voice begin once it has arrived. When a clip ends, OnOver
 * goes to idle, starts another play or hands over to HenshinShow. The time of the last start is
 * shared by all models and holds back unforced starts, while the time of the last end belongs to
 * each model.
 */
#include "features/characters/ModelAnimationControl.h"

#include "assets/ABHelper.h"
#include "assets/CharacterLoaders.h"
#include "assets/SoundLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/AttackConst.h"
#include "entities/RoleConfig.h"
#include "entities/SkillConst.h"
#include "features/characters/HenshinShow.h"
#include "features/characters/RoleModelShow.h"
#include "state/GameTool.h"
#include "ui/AudioPlay.h"
#include "ui/ModelAnchor.h"

namespace {
COMPONENT(ModelAnimationControl);
COMPONENT(ModelAnimationControlForDisplay);

constexpr double kBetweenStarts = 3, kBetweenEnds = 2.1;
struct LastStart {
  double at = -1e9;  // long ago: the next start is free
};
PerRun<LastStart> lastPlayDone;  // of all models together
}  // namespace

void ModelAnimationControl::FreeNextStart() { *lastPlayDone = {}; }
// Called when the effect has arrived rather than when it was requested, so loading time does not
// use up the three seconds.
static void Started() { lastPlayDone->at = Clock::Real(); }

void ModelAnimationControl::SetRoleSkillInfo(const Rec<RoleConfig>& role) { roleId = role->id, skill1 = role->skill1; }

void ModelAnimationControl::ShowForActivity(const ObjectOf& place, const Rec<RoleConfig>& role) {
  auto begin = [role](SceneObject& model) {
    ModelAnimationControl& control = *model.GetOrAdd<ModelAnimationControl>();
    control.SetRoleSkillInfo(role);
    control.forActivity_ = true;
    // InitAnimation reads the status, so it has to be set first. The start is forced, so a recent
    // one on another model does not stop it.
    control.animationStatus = AnimationStatus::SKILL;
    control.InitAnimation(true);
  };
  ModelAnchor::Show(place, {.path = GameTool::GetRoleModelPath(fmt::format("M{}", role->id)), .angles = {0, 0, 0}},
                    begin);
}

void ModelAnimationControl::OnDestroy() {
  // The main effect hangs on the model's parent and would stay there when the model goes.
  if (tempFxGo_) tempFxGo_->Destroy();
}

// --- What she shows

void ModelAnimationControl::InitAnimation(bool force) {
  // After a start at second 100, an unforced one at 102.5 or exactly 103 is refused, and one at
  // 103.1 goes through. A refused start is dropped, not put off.
  if (!force && Clock::Real() - lastPlayDone->at <= kBetweenStarts) return;
  FreeNextStart();  // until her effect has arrived
  switch (animationStatus) {
    case AnimationStatus::NORMAOL: return PlayNormalAnimation();
    case AnimationStatus::SKILL: return PlaySkillAnimation();
    case AnimationStatus::HENSHIN_SHIFT1: return PlayShift1Animation();
    case AnimationStatus::HENSHIN_SHIFT2: return PlayShift2Animation();
    case AnimationStatus::NOTHING: return;
  }
}

void ModelAnimationControl::LoadEffect(std::string folder, std::string name, Callback<Rec<SceneObject>> loaded) {
  StartRoutine(GameTool::CheckLoadSkillAndLoad(std::move(folder), std::move(name), std::move(loaded)));
}

void ModelAnimationControl::Speak(int kind, int number) const {
  if (!silent_) GameTool::PlayVoiceSoundOneShot(roleId, kind, number);
}
void ModelAnimationControl::Sound(const std::string& name) const {
  if (!silent_) AudioPlay::LoadEffectOnceWithAudioName(name);
}

void ModelAnimationControl::PlayNormalAnimation() {
  Rec<AttackConst> attack = XmlSysConfig::FindAttackConstById(roleId, true);
  if (!attack) return;
  const std::string folder = fmt::format("Effects/role/{}/normal/", attack->id);
  // Without a row or an effect nothing plays and Started is not reached, so other models are not
  // held back.
  if (!ABHelper::CheckFxExists(folder + attack->artEffectA)) return;
  LoadEffect(folder, attack->artEffectA, On(this, [this, attack, folder](const Rec<SceneObject>& effect) {
               PlayEffect(effect);
               Speak(2, 1);
               PlayOnBones(folder, attack->artEffectA, attack->artEffectABone);
               Moves()->Play("f_Hit");
               Started();
             }));
}

void ModelAnimationControl::PlayOnBones(const std::string& folder, const std::string& effect,
                                        const std::string& bones) {
  // With effect "fx", the text "a,Hand;b,Foot" loads fx_a onto Hand and fx_b onto Foot. Entries
  // without a comma are skipped, and an effect whose bone isn't found is not shown.
  for (const std::string& entry : Texts::Split(bones, ";")) {
    const std::vector<std::string> parts = Texts::Split(entry, ",");
    if (parts.size() < 2) continue;
    LoadEffect(folder, effect + "_" + parts[0], On(this, [this, bone = parts[1]](const Rec<SceneObject>& loaded) {
                 if (auto place = Object().Find(bone)) ShowEffect(loaded, *place);
               }));
  }
}

void ModelAnimationControl::PlaySkillAnimation() {
  auto skill = XmlSysConfig::SkillList().Find([this](auto& row) { return row->id == skill1; });
  if (!skill) return;
  LoadEffect(fmt::format("Effects/skill/{}/normal/", skill->id), skill->artEffectA,
             On(this, [this, skill](const Rec<SceneObject>& effect) {
               PlayEffect(effect);
               PlaySkillOnBones(*skill);
               Moves()->Play("f_Skill", 0);
               Speak(1, 1);
               Sound(fmt::format("Skill/J_{}", skill1));
               Started();
             }));
}

void ModelAnimationControl::PlayShift1Animation() {
  // A model that is switched off loads nothing but still counts as started, so unforced starts
  // wait their time.
  if (!Object().Active()) return Started();
  LoadEffect(fmt::format("Effects/role/{}/shift/", roleId), fmt::format("shift_{}", roleId),
             On(this, [this](const Rec<SceneObject>& effect) {
               PlayEffect(effect);
               Moves()->Play("f_Shift01");
               Speak(1, 3);
               Started();
             }));
}

void ModelAnimationControl::PlayShift2Animation() {
  Sound("battleCommon/Shift");
  Moves()->Play("f_Shift02");
  Moves()->Advance(0);
  // An end within the next 2.1 seconds therefore leads to idle in OnOver, and only a later one
  // gives the place back.
  lastOnOverTime_ = Clock::Real();  // she is seen in that form for a while
}

// Beside the model, so that it does not turn with her.
void ModelAnimationControl::PlayEffect(const Rec<SceneObject>& effect) {
  // The former effect goes before the new one comes, so repeated plays don't pile up beside her.
  if (tempFxGo_) tempFxGo_->Destroy();
  if (SceneObject* place = Object().Parent()) tempFxGo_ = ShowEffect(effect, *place);
}
Ref<SceneObject> ModelAnimationControl::ShowEffect(const Rec<SceneObject>& effect, SceneObject& on) {
  return RoleModelShow::ShowEffect(effect, on);
}

// --- And what comes next

void ModelAnimationControl::OnOver() {
  if (animationStatus == AnimationStatus::NOTHING) return;
  // If the last counted end was at second 10, one at 11.5 only fades to idle, and one at 12.5
  // moves on. HENSHIN_SHIFT1 is exempt, because its end must hand over to the other form at once.
  if (Clock::Real() - lastOnOverTime_ <= kBetweenEnds && animationStatus != AnimationStatus::HENSHIN_SHIFT1)
    return Moves()->CrossFadePart("f_Idle", 0.1f);
  lastOnOverTime_ = Clock::Real();
  if (Presents()) return HenshinModelShow();
  if (!forActivity_ || animationStatus != AnimationStatus::SKILL) return;
  // With this status later ends return at the line above, so the attack is started once from here.
  animationStatus = AnimationStatus::NORMAOL;
  InitAnimation(true);  // however short her skill was
}

// Her own form ends its transformation and makes way for the other one, which then gives the place back.
void ModelAnimationControl::HenshinModelShow() {
  using enum AnimationStatus;
  if (animationStatus == HENSHIN_SHIFT1) {
    animationStatus = HENSHIN_SHIFT2;
    // Her own start may be less than three seconds old and would hold back an unforced start of
    // the other form.
    FreeNextStart();
  } else if (animationStatus == HENSHIN_SHIFT2) {
    // Reached when the other form's turn is over: her own form returns and begins its
    // transformation again.
    henshinView->ChangeModelShow(0, HENSHIN_SHIFT1);
  } else InitAnimation(false);
  if (modelType == 0) henshinView->ChangeModelShow(1, HENSHIN_SHIFT2);
}
