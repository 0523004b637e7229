#pragma once
#include <glm/glm.hpp>
#include <string_view>

#include "engine/draw/Picture.h"

// One picture of the atlas. Sizes are canvas units.
struct AtlasSprite {
  int page = 0;
  glm::vec4 uv{0};      // left, top, right, bottom on its page
  glm::vec2 size{0};    // of its box: what it is laid out as
  glm::vec4 outset{0};  // left, top, right, bottom: how far the picture exceeds its box (shadows, glows)
  glm::vec4 border{0};  // left, top, right, bottom: what keeps its size when the picture is stretched
  bool Stretches() const { return border != glm::vec4(0); }
};

// The sprites that the build drew and packed: content/atlas/atlas.txt and its pages. Loaded at the first use.
namespace Atlas {
constexpr float kPixelsPerUnit = 2;
const AtlasSprite* Find(std::string_view name);  // none when there is no sprite of that name
// Another picture under a name of its own, as large as it is: for tests and for pictures made while running.
void Add(std::string_view name, const Picture& picture, glm::vec4 borderInPixels = glm::vec4(0));
int Epoch();  // grows when sprites were loaded anew: what was found before is void
}  // namespace Atlas
