/*
 * Gathers the keys of models, controllers, effects and prefabs, loads them together and reports
 * progress. DoLoad makes a LoadThread for each key, leaving out those it finds cached, and runs
 * until unfinished_ is empty. A load that ends without a result calls Finish too, so it does not
 * hold up the routine. The Keep methods put what came into the caches.
 */
#include <algorithm>

#include "assets/ABHelper.h"
#include "assets/AnimatorLoaders.h"
#include "assets/FxsLoader.h"
#include "assets/ResInstance.h"
#include "assets/TemplateLoaders.h"
#include "net/Log.h"

using Manager = RemoteAddressableManager;

namespace {
constexpr int kPolls = 100, kLastWithController = 100;
constexpr float kPoll = 0.1f, kBarPart = 0.85f;
CacheComplexRes& Models() { return *ResInstance::instance->cacheResMyRole; }

void KeepForLater(const std::string& key, const Handle<SceneObject>& handle) {
  if (Manager::Current().CACHE_L2_ENABLED) Manager::AddCharactorBattleModel(key, handle);
}
}  // namespace

void FxPreloader::Add(const std::string& key) {
  if (cacheDict->HasKey(key)) return;
  for (auto& effect : ABHelper::AbList())
    if (ABHelper::IsRelatedPrefab(effect, key)) list.insert(effect + ".prefab");
}
void FxPreloader::AddModel(const std::string& key) {
  if (!cacheDict->HasKey(key)) modelList.insert(key);
}
void FxPreloader::AddModelController(int roleId) {
  if (roleId <= kLastWithController) animList.insert(GameTool::GetAnimatorName(roleId, AnimatorType::BATTLE));
}

Routine FxPreloader::DoLoad() {
  std::vector<Rec<LoadThread>> all;
  for (auto& key : modelList)
    if (!cacheDict->HasKey(key)) all.push_back(New<LoadThread>(key, LoadType::MODEL));
  for (auto& key : animList)
    if (!cacheDict->animCache.contains(key)) all.push_back(New<LoadThread>(key, LoadType::ANIM));
  for (auto& key : list) all.push_back(New<LoadThread>(key, LoadType::FXS));
  for (auto& key : prefabList)
    if (!GameTool::GetCachingGameObject(key)) all.push_back(New<LoadThread>(key, LoadType::PREFAB));
  total = static_cast<int>(all.size());
  // Filled before the first StartLoad, because a cached model or effect calls Finish inside that
  // call and is taken out at once.
  unfinished_ = all;
  for (auto& thread : all) StartLoad(thread);
  // A round is 100 polls of 0.1 seconds, so what has not ended after about 10 seconds is started
  // again.
  for (bool again = false; !unfinished_.empty(); again = true) {
    // Goes over a copy, since Finish may take entries out of unfinished_ meanwhile.
    if (again)
      for (auto& thread : std::vector(unfinished_)) StartLoad(thread);
    for (int polls = kPolls; polls > 0 && !unfinished_.empty(); --polls) {
      co_await Seconds(kPoll);
      loaded = total - static_cast<int>(unfinished_.size());
      if (polls % 10 == 1) Log::d(fmt::format("Loaded: {} / total:{}", loaded, total));
    }
    if (again) co_await Seconds(1);
  }
}

void FxPreloader::Finish(LoadThread& thread) {
  thread.done = true;
  // After a restart two loads may end for one thread; the second finds nothing to erase here.
  std::erase_if(unfinished_, [&](auto& t) { return t == &thread; });
}

template <class T>
void FxPreloader::Load(const Rec<LoadThread>& thread, std::function<void(Rec<T>, const Handle<T>&)> use) {
  Handle<T> handle = ContentStore::Load<T>(thread->key);
  AddHandleCache(thread->key, handle);
  // The callback holds the loader and the thread, but the handle only as a plain pointer: a
  // counted one would let the handle keep itself alive.
  handle->onDone = [self = Rec<FxPreloader>(this), thread, use, share = handle.get()] {
    self->Finish(*thread);
    Handle<T> done{Rec<LoadHandle>(share)};
    use(done.Result(), done);
    self->OnLoadPercentChanged();
  };
}

void FxPreloader::StartLoad(const Rec<LoadThread>& thread) {
  const std::string& key = thread->key;
  switch (thread->loadType) {
    case LoadType::MODEL: return StartModel(thread);
    case LoadType::FXS: return StartFx(thread);
    case LoadType::ANIM:
      return Load<AnimatorController>(thread, [this, key](Rec<AnimatorController> controller, auto&) {
        if (controller) cacheDict->animCache.Set(key, controller);
      });
    case LoadType::PREFAB:
      return Load<SceneObject>(thread, [key](Rec<SceneObject> go, auto&) { GameTool::AddCachingGameObject(key, go); });
  }
}

// Looks in the group of Models() first, then in the manager's cache, and only then loads. The
// first two finish at once, without a progress report.
void FxPreloader::StartModel(const Rec<LoadThread>& thread) {
  const std::string& key = thread->key;
  auto group = Models().GetGroup(key);
  Rec<SceneObject> known = group->gos.empty() ? nullptr : group->gos[0];
  if (!known) {
    FxsLoader::LoadCountFlag().push_back("ALL => " + key);
    known = Manager::FetchGameObjectInCache(key);
  }
  if (known) return Finish(*thread), KeepModel(key, known);
  Load<SceneObject>(thread, [this, key](Rec<SceneObject> go, const Handle<SceneObject>& handle) {
    if (!go) return Log::d(key + "not found");
    Models().SetGroup(key, GameObjectContainer::FromSingleGameObject(go));
    KeepForLater(key, handle);
    KeepModel(key, go);
  });
}

// The object's name can differ from the key, so cacheDict gets it under both; DoLoad looks for the
// key.
void FxPreloader::KeepModel(const std::string& key, const Rec<SceneObject>& go) {
  const std::string name = ResInstance::NameOf(go);
  Models().Young().Set(name, go);
  cacheDict->Set(name, go);
  cacheDict->Set(key, go);
}

void FxPreloader::StartFx(const Rec<LoadThread>& thread) {
  const std::string& key = thread->key;
  if (auto known = Manager::FetchGameObjectInCache(key)) return Finish(*thread), KeepFx(key, known);
  Load<SceneObject>(thread, [this, key](Rec<SceneObject> go, const Handle<SceneObject>& handle) {
    if (go) KeepFx(key, go);
    KeepForLater(key, handle);
  });
}

void FxPreloader::KeepFx(const std::string& key, const Rec<SceneObject>& go) {
  cacheDict->Set(key, go);
  BattleFxs().Set(ResInstance::NameOf(go), go);
}

// Reports at most once in 0.1 seconds. With percent() at 0.5 the callback gets 0.425, as loading
// fills only 0.85 of the bar.
void FxPreloader::OnLoadPercentChanged() {
  if (Clock::Real() - lastTickTime_ < kPoll) return;
  lastTickTime_ = Clock::Real();
  PercentCallback(percent() * kBarPart);
}

void FxPreloader::ReleaseAll() {
  for (auto& each : handles) each.handle->Release();
}
// The copies refer to the same handles and are no shares of their own: a later ReleaseAll ends
// them as well.
void FxPreloader::CopyHandles(std::vector<HandleCaches>& copyto) const {
  copyto.insert(copyto.end(), handles.begin(), handles.end());
}
