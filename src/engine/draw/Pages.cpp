#include "engine/draw/Pages.h"

#include <algorithm>
#include <vector>

#include "engine/draw/Opacity.h"

namespace {
struct {
  int device = 0, count = 0, room = 0;
  gl::Texture texture;
  std::vector<Opacity> opacity;  // while there is no device
} pages;

gl::Texture Room(int count) {
  gl::Texture t = gl::Make<gl::Texture>(glGenTextures);
  glBindTexture(GL_TEXTURE_2D_ARRAY, t);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Pages::kSize, Pages::kSize, count);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return t;
}

// Moves to a texture with more pages.
void Grow(int room) {
  pages.room = room;
  if (!Device::Ready()) return;
  gl::Texture old = std::move(pages.texture);
  pages.texture = Room(pages.room);
  if (!old) return;
  gl::Framebuffer from = gl::Make<gl::Framebuffer>(glGenFramebuffers);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  for (int i = 0; i < pages.count; ++i) {
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old, 0, i);
    glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, i, 0, 0, Pages::kSize, Pages::kSize);
  }
}

void FollowDevice() {
  if (pages.device == Device::Number()) return;
  pages = {};
  pages.device = Device::Number();
}
}  // namespace

void Pages::Expect(int count) {
  FollowDevice();
  if (pages.count + count > pages.room) Grow(pages.count + count);
}

int Pages::Add() {
  FollowDevice();
  if (pages.count == pages.room) Grow(pages.room + 2);  // each takes 16 MB
  if (!Device::Ready()) pages.opacity.emplace_back(kSize, kSize);
  return pages.count++;
}

void Pages::Write(int page, int x, int y, const Picture& p) {
  if (p && page < static_cast<int>(pages.opacity.size())) pages.opacity[page].Write(x, y, p);
  if (!pages.texture || !p) return;
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, p.width);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, page, std::min(p.width, kSize - x), std::min(p.height, kSize - y), 1,
                  GL_RGBA, GL_UNSIGNED_BYTE, p.pixels.data());
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

void Pages::Erase(int page) { Write(page, 0, 0, Picture(kSize, kSize)); }

void Pages::Bind() {
  if (!pages.texture) return;
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
}

float Pages::Opaque(int page, glm::vec2 uv) {
  return page < static_cast<int>(pages.opacity.size()) ? pages.opacity[page].At(uv) : 0;
}
