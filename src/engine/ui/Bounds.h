#pragma once
#include <optional>
#include <string_view>

#include "engine/draw/Painter.h"

class SceneObject;

// How much room things take on the canvas. What is switched off takes none; a panel that clips takes its region.

// Of an object with all that is below it, in its parent's space; none when nothing shows.
std::optional<Box> BoundsOf(const SceneObject& object);
// Of all that is below an object, in its own space.
std::optional<Box> ContentOf(const SceneObject& object);

Box Around(const std::optional<Box>& a, const Box& b);

// The object of that name that is closest in the tree: below, then beside, then further up. None when there is none.
SceneObject* Nearby(SceneObject& from, std::string_view name);
