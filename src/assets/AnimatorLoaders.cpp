/*
 * Loads animator controllers by role and purpose and puts them into models. GetAnimatorName makes
 * the key, the content store loads it, and the handle may then go to the manager's registry, which
 * keeps it for later. EasyLoadAnimator looks in that registry first, while the other loaders go
 * straight to the store. Some report through a callback, others are routines that the caller waits
 * for.
 */
#include "assets/AnimatorLoaders.h"

#include "assets/RemoteAddressableManager.h"
#include "assets/TemplateLoaders.h"

namespace {
using Manager = RemoteAddressableManager;
// Indexed by AnimatorType, so the order must follow that enum; MAINPAGE and BATTLE share "base".
constexpr const char* kSuffixes[] = {"base", "base", "pos", "idle"};
constexpr int kLastWithController = 100;  // monsters bring their own

void Assign(const Ref<SceneObject>& go, const Rec<AnimatorController>& controller) {
  if (Ref<Animator> animator = go ? go->Get<Animator>() : nullptr) animator->SetController(controller);
}
}  // namespace

namespace GameTool {
std::string GetAnimatorName(int roleId, AnimatorType at) {
  // Callers do not test for this text but hand it to the store like any other key.
  if (roleId > kLastWithController) return "NO_SUCH_KEY";
  // Role 35 uses the controller of role 2: with DOLLHOUSE it gets "Animator/M2pos", while role 7
  // gets "Animator/M7pos".
  return "Animator/M" + std::to_string(roleId == 35 ? 2 : roleId) + kSuffixes[static_cast<int>(at)];
}

void EasyLoadAnimator(const Ref<SceneObject>& go, int roleId, AnimatorType at, Callback<> callback) {
  EasyLoadAnimator(go ? go->Get<Animator>() : nullptr, roleId, at, std::move(callback));
}

void EasyLoadAnimator(Ref<Animator> anim, int roleId, AnimatorType at, Callback<> callback) {
  const std::string key = GetAnimatorName(roleId, at);
  auto known = Manager::kept->cachedUIAnims.find(key);
  // A registered handle may no longer be live; then the controller is loaded afresh and registered
  // again below.
  if (known != Manager::kept->cachedUIAnims.end() && known->second->IsLive()) {
    if (anim) anim->SetController(known->second->Result());
    callback();
    return;
  }
  Handle<AnimatorController> handle = ContentStore::Load<AnimatorController>(key);
  LoadHandle* load = handle.get();  // alive while its own callback runs
  handle->onDone = [load, anim, callback] {
    if (!anim) return;
    // A failed load leaves the animator's controller alone, yet the callback still runs.
    if (auto controller = As<AnimatorController>(load->Object())) anim->SetController(controller);
    callback();
  };
  Manager::AddUIAnims(key, handle);
}

void EasyLoadAnimatorsUI(std::vector<Ref<SceneObject>> gos, int roleId, AnimatorType at, Callback<> AfterLoad) {
  const std::string key = GetAnimatorName(roleId, at);
  Handle<AnimatorController> handle = ContentStore::Load<AnimatorController>(key);
  LoadHandle* load = handle.get();
  handle->onDone = [load, gos, AfterLoad] {
    if (auto controller = As<AnimatorController>(load->Object()))
      for (auto& go : gos) Assign(go, controller);
    // Runs once for the whole group, also when the load failed or some models are gone.
    AfterLoad();
  };
  Manager::AddUIAnims(key, handle);
}

Routine WaitLoadAnimator(Ref<SceneObject> go, int roleId, AnimatorType at) {
  return EasyLoadAnimators({go}, roleId, at, CacheStrategy::UI);
}

Routine EasyLoadAnimators(std::vector<Ref<SceneObject>> gos, int roleId, AnimatorType at, CacheStrategy cacheStrategy) {
  const std::string key = GetAnimatorName(roleId, at);
  Handle<AnimatorController> handle = ContentStore::Load<AnimatorController>(key);
  co_await handle->done;
  if (auto controller = handle.Result())
    for (auto& go : gos) Assign(go, controller);
  // With NONE the registry gets no share, and this routine's own ends with it.
  if (cacheStrategy == CacheStrategy::UI) Manager::AddUIAnims(key, handle);
}

Routine LoadRemoteAnimator(int roleId, AnimatorType at, Ref<Animator> animator, AnimatorAction AfterLoad,
                           Callback<Handle<AnimatorController>> OnHandle) {
  const std::string key = GetAnimatorName(roleId, at);
  Handle<AnimatorController> handle = ContentStore::Load<AnimatorController>(key);
  co_await handle->done;
  // A handle that is no longer valid after the wait ends the routine without either callback.
  if (!handle->Valid()) co_return;
  if (auto controller = handle.Result()) {
    // If the animator is gone, AfterLoad is not called, but the handle is still passed on below.
    if (animator) {
      animator->SetController(controller);
      AfterLoad(controller);
    }
  } else {
    LogMissing(key);
    AfterLoad(nullptr);
  }
  if (at == AnimatorType::DOLLHOUSE) Manager::AddUIAnims(key, handle);
  if (OnHandle) OnHandle(handle);
}
}  // namespace GameTool
