#pragma once
#include "engine/draw/Picture.h"

// Beside each picture that ships lie its pixels, packed at build time by tools/pack.cpp: they are read ten times as fast
// as the picture itself. They belong to one PNG: when another one lies there, or when they are damaged, they count as none.
namespace PackedPicture {
Picture Read(const std::string& png);  // premultiplied; empty when there is none
bool Write(const std::string& png);    // unless it is there; false when that failed
}  // namespace PackedPicture
