#pragma once
#include <glm/glm.hpp>

#include "engine/draw/Gl.h"
#include "engine/draw/Picture.h"

// All sprites and glyphs lie on the pages of one texture, so that a whole screen needs few draw calls.
// Pages are empty again when a new device was opened: whoever fills them compares Device::Number().
namespace Pages {
constexpr int kSize = 2048;
void Expect(int count);                                // room for so many more is made at once
int Add();                                             // the new page's number
void Write(int page, int x, int y, const Picture& p);  // premultiplied pixels
void Erase(int page);
void Bind();
float Opaque(int page, glm::vec2 uv);  // there; see Opacity
}  // namespace Pages
