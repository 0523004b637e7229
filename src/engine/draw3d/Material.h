#pragma once
#include <glm/glm.hpp>

#include "engine/draw/Texture.h"

// How a thing's surface looks beyond its shape. Things share one until somebody asks for an own copy.
struct Material : Counted {
  glm::vec4 colour{1};
  Rec<Texture> texture;
  glm::vec2 offset{0}, tiling{1};  // of the texture; moving the offset lets it flow
  bool addsLight = false;
};
