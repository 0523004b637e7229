#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Pixels in memory: four bytes each (red, green, blue, alpha), the top row first.
struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;
  bool premultiplied = false;  // with their alpha, as textures hold them

  Picture() = default;
  Picture(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h) * 4) {}
  explicit operator bool() const { return width > 0 && height > 0; }
  uint8_t* At(int x, int y) { return &pixels[(static_cast<size_t>(y) * static_cast<size_t>(width) + x) * 4]; }
  const uint8_t* At(int x, int y) const { return const_cast<Picture*>(this)->At(x, y); }

  void DivideByAlpha();  // of what was drawn: its colours are premultiplied

  // An empty picture when the file is missing or is none.
  static Picture Load(const std::string& path);          // premultiplied
  static Picture Decode(std::span<const uint8_t> file);  // PNG or JPEG
  bool SavePng(const std::string& path) const;
  std::vector<uint8_t> EncodePng() const;
};
