/*
 * Creates its host object on first use, lets it survive scene changes, and runs delayed actions on
 * it as routines. The public delay functions differ only in the wait they pass to RunAfter.
 */
#include "state/PersistInstance.h"

#include "engine/PerRun.h"
#include "state/GameTool.h"

static PerRun<Ref<PersistInstance>> live;

PersistInstance& PersistInstance::Instance() {
  if (!*live) {
    Ref<SceneObject> host = SceneObject::Create("PersistInstance");
    host->SurviveScenes();
    *live = host->Add<PersistInstance>();
  }
  return **live;
}

void PersistInstance::Awake() {
  GameTool::LoadGraphicSetting(-1);
  GameTool::SetTargetFrame(-100);
}

// Both parameters are taken by value, so they live in the routine until the wait is over, after
// the caller has returned.
Routine PersistInstance::RunAfter(RoutineWait wait, Callback<> action) {
  co_await wait;
  action();
}

void PersistInstance::DelayExecute(float seconds, Callback<> action) {
  Instance().StartRoutine(Instance().RunAfter(RealSeconds(seconds), std::move(action)));
}
void PersistInstance::DelayExecuteRelativeTime(float seconds, Callback<> action) {
  Instance().StartRoutine(Instance().RunAfter(Seconds(seconds), std::move(action)));
}
void PersistInstance::RunNextFrame(Callback<> action) {
  Instance().StartRoutine(Instance().RunAfter(EndOfFrame(), std::move(action)));
}
