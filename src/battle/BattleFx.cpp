/*
 * Turns names from tables and code into things on the battle scene. Load stores models by their
 * path, while Find and Model read the same store, BattleFxs(), and fall back on a prototype where
 * one fits. On and At clone what such a lookup returned and let an empty result pass through as
 * nothing, so callers can chain the two without a check.
 */
#include "battle/BattleFx.h"

#include "assets/FxsLoader.h"
#include "assets/ResInstance.h"
#include "assets/SoundLoaders.h"
#include "assets/TemplateLoaders.h"
#include "battle/Charactor.h"
#include "engine/Routine.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/Attacker.h"
#include "entities/TinyRole.h"
#include "figures/Effects.h"
#include "figures/Figures.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "ui/AudioPlay.h"

Rec<SceneObject> BattleFx::Find(const std::string& effect) {
  if (effect.empty()) return {};
  const Rec<SceneObject> loaded = BattleFxs()[effect];
  return loaded ? loaded : Effects::Prototype(effect);  // one that nobody expected to be needed
}

// The clone hangs under the parent, and its local place and rotation are reset, so whatever offset
// or turn the effect was stored with does not count. 1, 0, 0, 0 is the identity rotation with w
// first.
Ref<SceneObject> BattleFx::On(SceneObject& parent, const Rec<SceneObject>& effect, float seconds) {
  if (!effect) return {};
  const Ref<SceneObject> shown = effect->Clone(&parent);
  shown->SetLocalPosition({});
  shown->SetLocalRotation({1, 0, 0, 0});
  if (seconds > 0) shown->Destroy(seconds);
  return shown;
}

// Here the place is set with SetPosition, not in the parent's own coordinates. The rotation is
// still a local one, so a turned parent turns the effect as well.
Ref<SceneObject> BattleFx::At(const glm::vec3& place, const Rec<SceneObject>& effect, float seconds,
                              SceneObject* parent) {
  if (!effect) return {};
  const Ref<SceneObject> shown = effect->Clone(parent);
  shown->SetPosition(place);
  shown->SetLocalRotation({1, 0, 0, 0});
  if (seconds > 0) shown->Destroy(seconds);
  return shown;
}

namespace {
// The argument effect is the index of the effect's name in each pair, 0 or 1, and 1 - effect is
// then the bone's. With "a,hand;b,foot", effect 0 and the stem "fx", it looks up "fxa" for "hand"
// and "fxb" for "foot".
std::vector<BattleFx::OnBone> Bones(const std::string& list, size_t effect, const std::string& stem) {
  std::vector<BattleFx::OnBone> found;
  for (const std::string& item : Texts::Split(list, ";")) {
    const std::vector<std::string> parts = Texts::Split(item, ",");
    // An item without a comma has no second part to read.
    if (parts.size() < 2) continue;
    if (auto fx = BattleFx::Find(stem + parts[effect])) found.push_back({fx, parts[1 - effect]});
  }
  return found;
}
}  // namespace

std::vector<BattleFx::OnBone> BattleFx::OnBones(const std::string& list, const std::string& stem) {
  return Bones(list, 0, stem);
}
std::vector<BattleFx::OnBone> BattleFx::FromBones(const std::string& list) { return Bones(list, 1, ""); }

void BattleFx::Sound(const std::string& name) { AudioPlay::LoadEffectOnceWithAudioName(name); }
void BattleFx::Voice(int modelId, int kind, int number) { GameTool::PlayVoiceSoundOneShot(modelId, kind, number); }

// Only ids above 1000 may have a template of their own: 1001 takes "battle/charactor1001" if that
// exists. All others share the common one.
Ref<Charactor> BattleFx::Unit(int modelId) {
  const std::string own = "battle/charactor" + std::to_string(modelId);
  const bool special = modelId > 1000 && Template::Exists(own);
  return Template::Load(special ? own : "battle/charactor")->Clone(nullptr, false)->Get<Charactor>();
}

// Needs unit.roleInfo. An id above 1000 gives a single model whatever its anger, as 1002 gives
// "M1002"; the "R" form is added only for the lower ids.
std::vector<std::string> BattleFx::ModelsOf(const Attacker& unit) {
  const TinyRole& role = *unit.roleInfo;
  if (role.modelId > 1000) return {"M" + std::to_string(role.modelId)};
  std::vector<std::string> models{DataHelper::GarmentModleName(role.modelId, role.modelExtra)};
  if (unit.anger >= 1) models.push_back("M" + std::to_string(role.modelId) + "R");
  return models;
}

// The name is taken by value, because a coroutine may go on after the caller's string is gone.
Routine BattleFx::Load(std::string model) {
  const std::string key = GameTool::GetRoleModelPath(model);
  if (BattleFxs()[key]) co_return;
  // The callback stores the model under the very key that the check above and Model use.
  co_await GameTool::LoadAddressableBattleModelNotCachingAsync(
      key, [key](const Rec<SceneObject>& loaded) { BattleFxs().Set(key, loaded); });
}

// The name has to pass through GetRoleModelPath as in Load, or the lookup misses. An empty result
// for an "R" name lets the caller see that there is no such form.
Rec<SceneObject> BattleFx::Model(const std::string& name) {
  const Rec<SceneObject> model = BattleFxs()[GameTool::GetRoleModelPath(name)];
  if (model || name.ends_with("R")) return model;
  return Figures::Prototype({.id = 2});
}

void BattleFx::Release() { FxsLoader::ReleaseBattleRes(); }
