#pragma once
#include "engine/draw/Texture.h"

// Sprites and glyphs lie together on pages: neighbours of one page are drawn by one call. Vertices name their page by its
// number. Pages are gone when a new device was opened: whoever adds them compares Device::Number().
namespace Pages {
int Add(Rec<Texture> page);  // its number, from 1 on
Rec<Texture> At(int number);
}  // namespace Pages
