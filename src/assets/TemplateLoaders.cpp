/*
 * Finds or loads templates and hands each to a callback. Loaders of remote content ask the
 * registry, and some also the dictionary that lasts for the run, before they start a store load.
 * They differ in when the handle is registered: before the wait, so that a release meanwhile
 * cancels the hand-over, or after the callback has run. On a hit the callback runs without any
 * wait, so its caller must be ready for it when the routine starts.
 */
#include "assets/TemplateLoaders.h"

#include "assets/ABHelper.h"
#include "assets/FxsLoader.h"
#include "assets/ResInstance.h"
#include "engine/Template.h"
#include "net/Log.h"

namespace {
using Manager = RemoteAddressableManager;
constexpr double kCleanEvery = 30;

struct State {
  SafeDict<std::string, Rec<SceneObject>> cachingGameObejct;
  double lastCleanMemTime = 0;
};
PerRun<State> state;

// The registry is asked first, then the dictionary that lasts for the run.
Rec<SceneObject> Known(const std::string& key) {
  Rec<SceneObject> known = Manager::FetchGameObjectInCache(key);
  return known ? known : state->cachingGameObejct[key];
}

// Waits for a load that somebody else keeps; when he has released it meanwhile, nobody wants it any more.
Routine HandOver(Handle<SceneObject> handle, GameTool::TemplateAction AfterLoad) {
  co_await handle->done;
  // AfterLoad is not called at all here, while a valid load without a template calls it with null.
  if (!handle->Valid()) co_return;
  if (!handle.Result()) GameTool::LogMissing(handle->Key());
  AfterLoad(handle.Result());
}

Routine LoadUnlessKnown(std::string path, GameTool::TemplateAction AfterLoad, GameTool::HandleAction keep) {
  if (auto known = Known(path)) {
    AfterLoad(known);
    co_return;
  }
  // keep runs only after a real load; a template that was found already has its keeper.
  co_await GameTool::LoadRemoteAddressable(path, AfterLoad, keep);
}
}  // namespace

namespace GameTool {
void LogMissing(const std::string& key) { Log::i("加载对象不存在:" + key); }

Routine LoadRemoteAddressable(std::string name, TemplateAction AfterLoad, HandleAction OnHandle) {
  if (auto known = Manager::FetchGameObjectInCache(name)) {
    AfterLoad(known);
    co_return;
  }
  Handle<SceneObject> handle = ContentStore::Load<SceneObject>(name);
  co_await handle->done;
  Rec<SceneObject> result = handle.Result();
  if (!result) LogMissing(name);
  AfterLoad(result);
  // Comes after AfterLoad, so the callback has had the template before the handle is registered. A
  // hit in the registry returns earlier and gives no handle.
  if (OnHandle) OnHandle(handle);
}

Routine LoadRemoteAddressableAndReleaseImmdiately(ResType resType, std::string name, TemplateAction AfterLoad) {
  if (auto known = Manager::FetchGameObjectInCache(name)) {
    AfterLoad(known);
    co_return;
  }
  Handle<SceneObject> handle = ContentStore::Load<SceneObject>(name);
  // Registered before the wait, so the registry may release it while it loads; HandOver then stays
  // silent.
  Manager::Add(resType, name, handle);
  co_await HandOver(handle, AfterLoad);
}

Routine LoadRemoteAddressableHenshinShowReleaseImmdiately(std::string name, TemplateAction AfterLoad,
                                                          std::string manageKey) {
  if (auto known = Manager::FetchGameObjectInCache(name)) {
    AfterLoad(known);
    co_return;
  }
  Handle<SceneObject> handle = ContentStore::Load<SceneObject>(name);
  Manager::AddCharactorHenshin(name, handle, manageKey);
  co_await HandOver(handle, AfterLoad);
}

Routine LoadAddressableModelNotCachingAsync(std::string path, TemplateAction AfterLoad) {
  return LoadUnlessKnown(path, AfterLoad,
                         [path](Handle<SceneObject> handle) { Manager::Add(Manager::SUIT, path, handle); });
}
Routine LoadAddressableUINotCachingAsync(std::string path, TemplateAction AfterLoad) {
  return LoadUnlessKnown(path, AfterLoad,
                         [path](Handle<SceneObject> handle) { Manager::Add(Manager::UIPREFAB, path, handle); });
}
Routine LoadAddressableBattleModelNotCachingAsync(std::string path, TemplateAction AfterLoad) {
  return LoadUnlessKnown(path, AfterLoad, [path](Handle<SceneObject> handle) {
    // The preloader is looked up when the load has ended, so the handle goes to the one that is
    // current then.
    if (FxsLoader::lastPreloader()) FxsLoader::lastPreloader()->AddHandleCache(path, handle);
  });
}

void AddCachingGameObject(const std::string& key, Rec<SceneObject> go) {
  state->cachingGameObejct.Set(key, std::move(go));
}
Rec<SceneObject> GetCachingGameObject(const std::string& key) { return state->cachingGameObejct[key]; }

Rec<SceneObject> LoadResCaching(const std::string& path) {
  Rec<SceneObject> known = GetCachingGameObject(path);
  // A failed lookup stores null, which the test treats as unknown, so the next call tries again.
  if (!known) AddCachingGameObject(path, known = LoadPrefabByPath(path));
  return known;
}

Routine LoadAddressableCachingAsync(std::string path, TemplateAction AfterLoad) {
  if (auto known = Known(path)) {
    AfterLoad(known);
    co_return;
  }
  // No handle callback is given: the dictionary holds the template itself.
  co_await LoadRemoteAddressable(path, [path, AfterLoad](Rec<SceneObject> go) {
    AddCachingGameObject(path, go);
    AfterLoad(go);
  });
}

Routine ShowRemoteAddressable(std::string name, Rec<SceneObject> cachingGo, Ref<SceneObject> parentGo,
                              Callback<Ref<SceneObject>> AfterLoad) {
  Rec<SceneObject> go = cachingGo ? cachingGo : Manager::FetchGameObjectInCache(name);
  if (!go) {
    Handle<SceneObject> handle = ContentStore::Load<SceneObject>(name);
    co_await handle->done;
    go = handle.Result();
  }
  if (!go) LogMissing(name);
  // The parent may have gone during the wait, so it is tested only here; without it the callback
  // gets null.
  AfterLoad(go && parentGo ? go->Clone(parentGo.get()) : nullptr);
}

Rec<SceneObject> LoadPrefabByPath(const std::string& path) {
  if (auto known = ResInstance::instance->cacheResBattleUI[path]) return known;
  Log::i("load 加载" + path);
  // Existence is asked first because Load reports a missing template.
  return Template::Exists(path) ? Template::Load(path) : nullptr;
}

// The routine ends without waiting for ResLoadLocal, so its end does not mean that AfterLoad has
// run.
Routine LoadPrefabByPathAsync(std::string path, TemplateAction AfterLoad) {
  Rec<SceneObject> known = LoadPrefabByPath(path);
  if (known) AfterLoad(known);
  else
    ABHelper::ResLoadLocal(path, [AfterLoad](RecBase asset) {
      AfterLoad(As<SceneObject>(asset));
      Log::i("ResLoadLocal");
    });
  co_return;
}

Ref<SceneObject> LoadPrefabAsGameObject(const glm::vec3& position, const std::string& name,
                                        const Ref<SceneObject>& parent) {
  Rec<SceneObject> go = Template::Load("holonPrefab/" + name);  // a missing one is reported
  if (!go) return nullptr;
  Ref<SceneObject> made = go->Clone(parent.get());
  made->SetPosition(position);
  made->name = name;
  return made;
}

void CleanMemory() {
  // A call exactly 30 seconds after the last cleaning still returns: after one at 100, a call at
  // 130 does nothing and one at 130.5 cleans.
  if (Clock::Real() - state->lastCleanMemTime <= kCleanEvery) return;
  Template::Forget();  // templates in use are kept by their users
  state->lastCleanMemTime = Clock::Real();
}
}  // namespace GameTool
