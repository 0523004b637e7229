#pragma once
#include "assets/ContentStore.h"
#include "engine/draw3d/Animator.h"

// What a character's animator controller is for.
enum class AnimatorType { MAINPAGE, BATTLE, DOLLHOUSE, IDLE };

// Loaders of animator controllers, which put them into the animators of models.
namespace GameTool {
enum class CacheStrategy { UI, NONE };  // whether the registry keeps the controller
using AnimatorAction = Callback<Rec<AnimatorController>>;

std::string GetAnimatorName(int roleId, AnimatorType at);

// At once when it is loaded already. An animator that is gone by then gets nothing, and no callback.
void EasyLoadAnimator(Ref<Animator> anim, int roleId, AnimatorType at, Callback<> callback = {});
void EasyLoadAnimator(const Ref<SceneObject>& go, int roleId, AnimatorType at, Callback<> callback = {});
void EasyLoadAnimatorsUI(std::vector<Ref<SceneObject>> gos, int roleId, AnimatorType at, Callback<> AfterLoad = {});
Routine WaitLoadAnimator(Ref<SceneObject> go, int roleId, AnimatorType at);
Routine EasyLoadAnimators(std::vector<Ref<SceneObject>> gos, int roleId, AnimatorType at, CacheStrategy cacheStrategy);
Routine LoadRemoteAnimator(int roleId, AnimatorType at, Ref<Animator> animator, AnimatorAction AfterLoad,
                           Callback<Handle<AnimatorController>> OnHandle = {});
}  // namespace GameTool
