#pragma once
#include "engine/Callback.h"
#include "engine/Ease.h"
#include "engine/SceneObject.h"

// Something that flies: from a place to where another object is now, looking there. It is gone a moment after it has
// arrived.
Ref<SceneObject> LaunchProjectile(const Rec<SceneObject>& effect, const glm::vec3& from, const SceneObject& to,
                                  float seconds, Ease ease, Callback<> arrived);

// Draws the lines of an effect between two places.
void StretchLines(SceneObject& effect, const glm::vec3& from, const glm::vec3& to);
