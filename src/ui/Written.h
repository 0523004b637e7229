#pragma once
#include <vector>

#include "engine/draw/Painter.h"

class SceneObject;

// Where there is something to read or to see now, so that what lies over all screens finds a free place.
namespace Written {
Box OnCanvas(const SceneObject& object, const Box& box);  // of an object's own space
// All but those of one screen, from the front to the first one that takes all taps.
std::vector<Box> Texts(const SceneObject& without);
std::vector<Box> Pictures(const SceneObject& without);  // and small things that can be tapped
float Shared(const Box& a, const Box& b);               // the area that two boxes have in common
}  // namespace Written
