#pragma once
#include <algorithm>
#include <glm/glm.hpp>
#include <vector>

#include "engine/draw/Picture.h"

// Where a picture lets through what lies behind it, in steps of a few pixels. It is kept only as long as there is no
// device: then nothing is drawn, but tests ask what a player would see.
class Opacity {
 public:
  Opacity() = default;
  Opacity(int width, int height)
      : width_(width / kStep + 1), alpha_(static_cast<size_t>(width_) * (height / kStep + 1)) {
    size_ = {width, height};
  }
  void Write(int x, int y, const Picture& p) {
    for (int j = (y + kStep - 1) / kStep * kStep; j < std::min(y + p.height, static_cast<int>(size_.y)); j += kStep)
      for (int i = (x + kStep - 1) / kStep * kStep; i < std::min(x + p.width, static_cast<int>(size_.x)); i += kStep)
        alpha_[j / kStep * width_ + i / kStep] = p.At(i - x, j - y)[3];
  }
  float At(glm::vec2 uv) const {  // 0 lets everything through
    if (alpha_.empty()) return 0;
    const glm::ivec2 at(glm::clamp(uv, 0.f, 1.f) * (size_ - 1.f) / static_cast<float>(kStep) + .5f);
    return static_cast<float>(alpha_[at.y * width_ + at.x]) / 255;
  }

 private:
  static constexpr int kStep = 4;
  int width_ = 0;
  glm::vec2 size_{0};
  std::vector<uint8_t> alpha_;
};
