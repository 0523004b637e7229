#pragma once
#include <string>

#include "engine/ui/Label.h"

// What somebody in front of the screen sees: texts that are drawn, lie inside the screen and are not covered.
namespace Eyes {
// The frontmost text in which these words can be read.
Ref<Label> Find(const std::string& words);
// For messages: why they can't.
std::string WhyNot(const std::string& words);
// Why a tap on this place of a thing does nothing, or something in a window that lies over it; empty when it is taken.
std::string WhyNoTap(const SceneObject& thing, glm::vec2 place);

glm::vec2 OnCanvas(const SceneObject& object, glm::vec2 place);
}  // namespace Eyes
