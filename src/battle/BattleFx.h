#pragma once
#include <string>
#include <vector>

#include "engine/SceneObject.h"

struct Attacker;
class Charactor;

// What battles show, play and load, by the names that tables and code give: effects, sounds, units and their models.
namespace BattleFx {
Rec<SceneObject> Find(const std::string& effect);  // to be shown; none when there is no such effect
// Shows one and takes it away after some seconds; 0 leaves that to the effect. None shows nothing.
Ref<SceneObject> On(SceneObject& parent, const Rec<SceneObject>& effect, float seconds = 0);  // at its place
Ref<SceneObject> At(const glm::vec3& place, const Rec<SceneObject>& effect, float seconds = 0,
                    SceneObject* parent = nullptr);

// Effects on a model's bones, as tables list them: "effect,bone;effect,bone", where the names of the effects go on from a
// stem; or "bone,effect;…" with whole names. What has no effect is left out.
struct OnBone {
  Rec<SceneObject> effect;
  std::string bone;
};
std::vector<OnBone> OnBones(const std::string& list, const std::string& stem);
std::vector<OnBone> FromBones(const std::string& list);

void Sound(const std::string& name);  // once: "battleCommon/Run"
void Voice(int modelId, int kind, int number);

Ref<Charactor> Unit(int modelId);  // a new one, still hidden and without a model
// The models that a unit needs, by name: "M12S3", and "M12R" if it may transform.
std::vector<std::string> ModelsOf(const Attacker& unit);
Routine Load(std::string model);
Rec<SceneObject> Model(const std::string& name);  // another one when it is missing; none for a missing "…R"
void Release();                                   // at the end of a battle
}  // namespace BattleFx
