/*
 * Turns PNG and JPEG files into four-byte pixels and pixels back into PNG, by way of the stb
 * libraries. Load asks PackedPicture first and decodes the file at the path only if that gives an
 * empty picture. Load and Decode both hand the decoder's buffer to Take, which owns it from then
 * on; only Load multiplies the colours with their alpha.
 */
#include "engine/draw/Picture.h"

#include <cstdlib>
#include <cstring>

#include "engine/draw/PackedPicture.h"
#include "engine/draw/Texture.h"

// A small file may unpack to any size: what needs more room than 4096 × 4096 pixels is no picture.
static constexpr size_t kLargest = 72 << 20;
static void* Room(size_t size) { return size <= kLargest ? std::malloc(size) : nullptr; }
// A refusal leaves the old block as it was, still the caller's to free.
static void* Room(void* before, size_t size) { return size <= kLargest ? std::realloc(before, size) : nullptr; }

// These must stand before the include, and stb_image wants all three or none. Writing has macros
// of its own, so the limit does not bind it.
#define STBI_MALLOC(size) Room(size)
#define STBI_REALLOC(before, size) Room(before, size)
#define STBI_FREE(room) std::free(room)
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#include <stb_image.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#include <stb_image_write.h>

namespace {
// Copies the decoder's buffer and frees it. Null, which is what a failed decode gives, becomes an
// empty picture.
Picture Take(uint8_t* data, int w, int h) {
  if (!data) return {};
  Picture p(w, h);
  std::memcpy(p.pixels.data(), data, p.pixels.size());
  stbi_image_free(data);
  return p;
}
}  // namespace

Picture Picture::Load(const std::string& path) {
  if (Picture packed = PackedPicture::Read(path)) return packed;
  int w = 0, h = 0;
  uint8_t* data = stbi_load(path.c_str(), &w, &h, nullptr, 4);
  return Premultiplied(Take(data, w, h));
}

Picture Picture::Decode(std::span<const uint8_t> file) {
  int w = 0, h = 0;
  uint8_t* data = stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &w, &h, nullptr, 4);
  return Take(data, w, h);
}

std::vector<uint8_t> Picture::EncodePng() const {
  std::vector<uint8_t> file;
  auto append = [](void* to, void* data, int size) {
    auto* bytes = static_cast<uint8_t*>(data);
    static_cast<std::vector<uint8_t>*>(to)->insert(static_cast<std::vector<uint8_t>*>(to)->end(), bytes, bytes + size);
  };
  if (*this) stbi_write_png_to_func(append, &file, width, height, 4, pixels.data(), width * 4);
  return file;
}

bool Picture::SavePng(const std::string& path) const {
  return *this && stbi_write_png(path.c_str(), width, height, 4, pixels.data(), width * 4);
}

// With alpha 128 a colour of 64 becomes 64 * 255 / 128 = 127. A colour above its alpha, as added
// light has, stops at 255, and pixels with alpha 0 keep their colours, since there is nothing to
// divide by.
void Picture::DivideByAlpha() {
  premultiplied = false;
  for (size_t i = 0; i < pixels.size(); i += 4)
    for (size_t c = i; c < i + 3 && pixels[i + 3] > 0; ++c)
      pixels[c] = static_cast<uint8_t>(std::min(255, pixels[c] * 255 / pixels[i + 3]));
}
