#pragma once
#include "engine/SceneObject.h"

// The effects of attacks, skills and states, found by the names that tables and code give them. A name decides the kind
// ("skill_b_12" flies, "skill_c_12" lands) and the number in it the colour.
namespace Effects {
Rec<SceneObject> Prototype(const std::string& name);  // to be cloned; none when the name means nothing
Rec<SceneObject> Make(const std::string& name);       // the same, but not kept: it ends with its last user
}  // namespace Effects
