#pragma once
#include <string>

#include "engine/SceneObject.h"

// What battles show, play and load, by the names that tables and code give: effects, sounds, models.
namespace BattleFx {
Rec<SceneObject> Find(const std::string& effect);  // to be shown; none when there is no such effect
// Shows one and takes it away after some seconds; 0 leaves that to the effect. None shows nothing.
Ref<SceneObject> On(SceneObject& parent, const Rec<SceneObject>& effect, float seconds = 0);  // at its place
Ref<SceneObject> At(const glm::vec3& place, const Rec<SceneObject>& effect, float seconds = 0,
                    SceneObject* parent = nullptr);

void Sound(const std::string& name);  // "battleCommon/Run"
void Voice(int modelId, int kind, int number);

Rec<SceneObject> Model(const std::string& name);  // "M12S3", "M12R"; none when there is no such model
}  // namespace BattleFx
