#pragma once
#include <string>

#include "assets/RemoteAddressableManager.h"
#include "engine/Random.h"
#include "engine/SceneObject.h"

// Loaders of templates: models, effects, panels. What is loaded already is handed over at once; a key without a
// template gives none. They differ in who keeps the share of what they load.
//   StartRoutine(GameTool::LoadRemoteAddressable(key, On(this, &RoleView::ShowModel)));
namespace GameTool {
using TemplateAction = Callback<Rec<SceneObject>>;
using HandleAction = Callback<Handle<SceneObject>>;
using ResType = RemoteAddressableManager::ResType;

// --- The caller keeps it, through OnHandle
Routine LoadRemoteAddressable(std::string name, TemplateAction AfterLoad, HandleAction OnHandle = {});
// --- A kind of the registry keeps it, from the start of the load on
Routine LoadRemoteAddressableAndReleaseImmdiately(ResType resType, std::string name, TemplateAction AfterLoad);
Routine LoadRemoteAddressableHenshinShowReleaseImmdiately(std::string name, TemplateAction AfterLoad,
                                                          std::string manageKey);
// --- A kind of the registry keeps it once it is shown: models, panels; battle models end with the battle
Routine LoadAddressableModelNotCachingAsync(std::string path, TemplateAction AfterLoad);
Routine LoadAddressableUINotCachingAsync(std::string path, TemplateAction AfterLoad);
Routine LoadAddressableBattleModelNotCachingAsync(std::string path, TemplateAction AfterLoad);
// --- For the whole run
Routine LoadAddressableCachingAsync(std::string path, TemplateAction AfterLoad);
void AddCachingGameObject(const std::string& key, Rec<SceneObject> go);
Rec<SceneObject> GetCachingGameObject(const std::string& key);
Rec<SceneObject> LoadResCaching(const std::string& path);  // a built-in one

// An instance under a parent; a template that the caller still has is copied instead of loaded.
Routine ShowRemoteAddressable(std::string name, Rec<SceneObject> cachingGo, Ref<SceneObject> parentGo,
                              Callback<Ref<SceneObject>> AfterLoad);

// All things of a label, or none. Only whoever gets them keeps them.
template <class T>
Routine LoadMultiRemoteAddressable(std::string name, Callback<std::vector<Rec<T>>> AfterLoad);
template <class T>
Routine LoadRemoteAddressable(std::string name, Callback<Rec<T>> AfterLoad);

// --- What the program ships with
Rec<SceneObject> LoadPrefabByPath(const std::string& path);
Routine LoadPrefabByPathAsync(std::string path, TemplateAction AfterLoad);
// A widget of battles ("HPBarBG", "Number"), placed in the world.
Ref<SceneObject> LoadPrefabAsGameObject(const glm::vec3& position, const std::string& name,
                                        const Ref<SceneObject>& parent);
inline Ref<SceneObject> LoadPrefabAsGameObject(const std::string& name, const Ref<SceneObject>& parent) {
  return LoadPrefabAsGameObject(glm::vec3(0), name, parent);
}

void LogMissing(const std::string& key);
void CleanMemory();  // frees what nobody uses; at most every 30 seconds

template <class List>
void Shuffle(List& sources) {
  for (int i = static_cast<int>(std::size(sources)); i > 1; --i) {
    auto* all = &*std::begin(sources);
    std::swap(all[i - 1], all[Random::Int(0, i)]);
  }
}
// One of the list, each as likely as its weight tells; the first when there are no weights.
template <class List>
auto xran(const List& list, const std::vector<int>& p) {
  int sum = 0, chosen = 0;
  for (int weight : p) sum += weight;
  int left = sum > 0 ? Random::Int(0, sum) : 0;
  for (size_t i = 0; sum > 0 && i < p.size(); ++i)
    if ((left -= p[i]) < 0) {
      chosen = static_cast<int>(i);
      break;
    }
  return *(std::begin(list) + chosen);
}

template <class T>
Routine LoadMultiRemoteAddressable(std::string name, Callback<std::vector<Rec<T>>> AfterLoad) {
  Handle<AssetList> handle = ContentStore::LoadAll<T>(name);
  co_await handle->done;
  Rec<AssetList> all = handle.Result();
  if (!all) LogMissing(name);
  AfterLoad(all ? all->All<T>() : std::vector<Rec<T>>());
}

template <class T>
Routine LoadRemoteAddressable(std::string name, Callback<Rec<T>> AfterLoad) {
  Handle<T> handle = ContentStore::Load<T>(name);
  co_await handle->done;
  Rec<T> result = handle.Result();
  if (!result) LogMissing(name);
  AfterLoad(result);
}
}  // namespace GameTool
