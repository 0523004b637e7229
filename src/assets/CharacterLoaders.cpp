/*
 * Loads character models and skill effects, with substitutes for models that are missing. FirstOf
 * loads through the object cache, which CacheStrategy empties of its young part after a battle.
 * The NoCache loaders only look into that cache, then fetch the model themselves, and turn to
 * FirstOf when the fetch brings nothing. Delivered carries what a callback received back to the
 * routine that waits, and Henshin uses it to gather both sides of a role.
 */
#include "assets/CharacterLoaders.h"

#include "assets/AnimatorLoaders.h"
#include "assets/FxsLoader.h"
#include "assets/ResInstance.h"
#include "state/GameTool.h"

namespace {
using Manager = RemoteAddressableManager;
CacheComplexRes& Models() { return *ResInstance::instance->cacheResMyRole; }

// The first of these models that there is, through the object cache.
Routine FirstOf(std::vector<std::string> names, GameTool::TemplateAction callback) {
  Rec<SceneObject> found;
  for (auto& name : names) {
    co_await FxsLoader::LoadModelAsync(Rec<ResDict>(&Models().Young()), name);
    // The load leaves its result in the cache, so success shows only by looking there again.
    found = Models()[name];
    if (found) break;
  }
  // Also runs when none of the names could be loaded, then with none.
  callback(found);
}

// What a load delivered, for the routine that waits for it.
struct Delivered : Counted {
  Rec<SceneObject> go;
  GameTool::TemplateAction Take() {
    // The callback holds a share of its own, so it has a place to write to even if the waiting
    // routine has ended.
    return [self = Rec<Delivered>(this)](Rec<SceneObject> came) { self->go = came; };
  }
};
}  // namespace

namespace GameTool {
std::string ShowDefaultModelName(const std::string& path, int modelId) {
  // "M12S3" with id 12 gives "M12"; a name without an S gives "M2", whatever the id.
  return path.find('S') == path.npos ? "M2" : "M" + std::to_string(modelId);
}
std::string ShowDefaultModelName(const std::string& path) {
  const size_t costume = path.find('S');
  // Here the id is read from the name itself: all before the first S, so "M12S3" gives "M12".
  return costume == path.npos ? "M2" : path.substr(0, costume);
}

Routine LoadCharaterAsyncByPath(std::string modelName, TemplateAction callback, std::string defaultModel) {
  return FirstOf({modelName, defaultModel}, callback);
}

Rec<SceneObject> LoadCharaterByPath(const std::string& modelName) {
  FxsLoader::LoadModelSync(Models().Young(), modelName);
  return Models()[modelName];
}

Routine LoadCharaterAsyncByPathNoCache(ResType resType, int modelId, std::string modelName, TemplateAction callback,
                                       std::string defaultModel) {
  auto model = New<Delivered>();
  // A model that is already cached spares the fetch. If the fetch delivers nothing, go stays empty
  // and the substitutes are tried.
  model->go = Models()[modelName];
  if (!model->go)
    co_await LoadRemoteAddressableAndReleaseImmdiately(resType, GetRoleModelPath(modelName), model->Take());
  if (model->go) callback(model->go);
  else co_await FirstOf({ShowDefaultModelName(modelName, modelId), defaultModel}, callback);
}

Routine LoadHenshinCharaterAsyncByPathNoCache(int modelId, std::string modelName, TemplateAction callback,
                                              std::string manageKey, std::string defaultModel) {
  auto model = New<Delivered>();
  model->go = Models()[modelName];
  if (!model->go)
    co_await LoadRemoteAddressableHenshinShowReleaseImmdiately(GetRoleModelPath(modelName), model->Take(), manageKey);
  // For "M12S3" with id 12 this tries "M12" first and defaultModel after it.
  if (model->go) callback(model->go);
  else co_await FirstOf({ShowDefaultModelName(modelName, modelId), defaultModel}, callback);
}

Routine Henshin(std::string manageKey, int roleId, Ref<SceneObject> henshinParent,
                std::function<bool(int)> LoadContinue, Callback<Ref<SceneObject>, Ref<SceneObject>> AfterLoad) {
  const std::string front = "M" + std::to_string(roleId);
  std::vector<Ref<SceneObject>> sides;
  // For role 12 these are "M12" and "M12R", loaded one after the other.
  for (auto& name : {front, front + "R"}) {
    auto model = New<Delivered>();
    co_await LoadHenshinCharaterAsyncByPathNoCache(roleId, name, model->Take(), manageKey);
    // Asked after each wait, since the parent may be gone or the caller may want another role by
    // then.
    const bool wanted = model->go && henshinParent && LoadContinue(roleId);
    // Without the first side the routine ends and AfterLoad is never called. A missing second side
    // is stored as none, so the list has two places after the loop.
    if (!wanted && sides.empty()) co_return;
    sides.push_back(wanted ? model->go->Clone(henshinParent.get()) : nullptr);
    if (wanted) sides.back()->SetLocalPosition(glm::vec3(0));
  }
  // Comes last so that one load serves both sides, and AfterLoad sees them with their controller
  // already set if it could be loaded.
  EasyLoadAnimatorsUI(sides, roleId, AnimatorType::BATTLE, [sides, AfterLoad] { AfterLoad(sides[0], sides[1]); });
}

Routine CheckLoadSkillAndLoad(std::string prefix, std::string effectName, TemplateAction AfterLoad) {
  return CheckLoadSkillAndLoadWithDelay(prefix, effectName, 0, AfterLoad);
}

Routine CheckLoadSkillAndLoadWithDelay(std::string prefix, std::string effectName, float delay,
                                       TemplateAction AfterLoad) {
  const std::string name = effectName + ".prefab", key = prefix + name;
  // The effect used last is taken from its live handle without a fetch. The delay applies only on
  // this path.
  if (auto last = Manager::LastSkill(key); last && last->IsLive()) {
    if (delay > 0) co_await Seconds(delay);
    AfterLoad(last->handle.Result());
    co_return;
  }
  auto effect = New<Delivered>();
  // The cache knows the effect without its prefix: for "Fx/" and "Hit" it is asked for
  // "Hit.prefab", while the fetch uses "Fx/Hit.prefab".
  effect->go = Models().Young()[name];
  if (!effect->go) co_await LoadRemoteAddressableAndReleaseImmdiately(Manager::SKILL, key, effect->Take());
  // Hands over none if the fetch delivered nothing, so AfterLoad must expect that.
  AfterLoad(effect->go);
}
}  // namespace GameTool
