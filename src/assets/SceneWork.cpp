/*
 * Runs routines on one shared scene object, made again when the last is gone.
 */
#include "assets/SceneWork.h"

#include "engine/PerRun.h"
#include "engine/SceneObject.h"

void SceneWork::Start(Routine routine) {
  static PerRun<Ref<SceneWork>> host;
  if (!*host) *host = SceneObject::Create("SceneWork")->Add<SceneWork>();
  (*host)->StartRoutine(std::move(routine));
}
