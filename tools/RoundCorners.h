#pragma once
#include "engine/draw/Picture.h"

// Makes a picture opaque, but for its corners outside circles of so many pixels.
inline void RoundCorners(Picture& picture, float round) {
  const glm::vec2 half(static_cast<float>(picture.width) / 2, static_cast<float>(picture.height) / 2);
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      const glm::vec2 corner = glm::abs(glm::vec2(x, y) + .5f - half) - (half - round);
      const float inside = corner.x > 0 && corner.y > 0 ? round - glm::length(corner) + .5f : 1;
      picture.At(x, y)[3] = static_cast<uint8_t>(255 * glm::clamp(inside, 0.f, 1.f));
    }
}
