#pragma once
#include <string>

#include "engine/SceneObject.h"

// How the dolls of a house stand, sit and lie.
namespace IvraPoses {
std::string GetIvraRandPose(bool isStand);               // not the one that was shown last
std::string GetIvraRandLiePos(const std::string& name);  // another one
void GetIndex(const std::string& name);                  // the one shown last
void Change(const SceneObject& holder);                  // the doll in it takes another pose of her kind
}  // namespace IvraPoses
