#pragma once
#include <vector>

#include "engine/ui/TapArea.h"

// Turns fingers, mouse and wheel into presses, clicks and drags of what lies under them, once a frame.
namespace UIPointers {
constexpr float kDragBegins = 8;  // units that a pressed finger must move before it drags

const std::vector<Pointer>& All();     // those that are down; released ones for their last frame
Ref<TapArea> Chosen();                 // what was tapped last: text is typed into it
void Choose(TapArea* area);            // none: nothing is
void Block(const void* who, bool on);  // as long as anybody blocks, the interface reacts to nothing
bool Blocked();
}  // namespace UIPointers
