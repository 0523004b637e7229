#pragma once
#include <glm/glm.hpp>

// The font: measures that do not depend on the screen, and pictures of single characters, made when they are first
// drawn, exactly as large as they appear on the screen.
namespace Glyphs {
// Measures in parts of the text's size.
float Advance(char32_t c);
float Ascent();                    // from the line's baseline to its upper edge
float Descent();                   // and to its lower edge, positive
constexpr float kBold = 1 / 28.f;  // bold text is thickened by this part of its size

struct Look {
  Look(float size, float outline, float blur, bool bold);
  float size;     // all in pixels
  float outline;  // how far the shape is widened all around
  float blur;
  bool bold;
  uint64_t key;
};
struct Glyph {
  int page = 0;
  glm::vec4 uv{0};
  glm::vec2 offset{0};  // from the pen on the baseline to the upper left corner, in pixels, y up
  glm::vec2 size{0};    // in pixels; 0 for blanks
};
const Glyph& Find(char32_t c, const Look& look);
int Epoch();      // grows when the pages were emptied: what was found before is void
void MakeRoom();  // empties the pages once they hold too much; between two frames only
}  // namespace Glyphs
