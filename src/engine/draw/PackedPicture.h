#pragma once
#include <functional>
#include <glm/glm.hpp>

#include "engine/draw/Picture.h"

// Beside each picture that ships lie its pixels, packed at build time by tools/pack.cpp: they are read ten times as fast
// as the picture itself. They belong to one PNG: when another one lies there, or when they are damaged, they count as none.
namespace PackedPicture {
// Hands over the rows from the top, so many at a time: a large picture that needs no room for itself is there in a quarter
// of the time. False when there is none, or when the rest is damaged.
using Take = std::function<void(glm::ivec2 whole, int y, Picture& rows)>;
bool Read(const std::string& png, int rows, const Take& take);
Picture Read(const std::string& png);  // premultiplied; empty when there is none
bool Write(const std::string& png);    // unless it is there; false when that failed
}  // namespace PackedPicture
