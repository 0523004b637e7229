/*
 * Renders characters with FreeType and keeps their pictures on shared texture pages, one for each
 * mix of character, size, outline, blur and boldness. Find looks into the cache; on a miss Make
 * draws the shape, lets Place choose a spot and writes it there. Epoch alone compares device
 * numbers and drops the pages of an earlier device, so it has to be called after a new one opened
 * and before Find. Advances and line measures come from the unscaled font and need no page.
 */
#include "engine/draw/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/draw/Pages.h"
#include "engine/Report.h"

namespace {
constexpr const char* kFontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int kPage = 1024;  // its width and height
constexpr size_t kMostPages = 24;

struct Font {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  FT_Stroker stroker = nullptr;
  std::vector<float> advances = std::vector<float>(0x10000, -1.f);

  Font() {
    // FreeType returns 0 for success, so the chain stops at the first failure. Without a face,
    // measures are 0 and shapes stay empty.
    if (FT_Init_FreeType(&library) || FT_New_Face(library, kFontFile, 0, &face) || FT_Stroker_New(library, &stroker))
      Report(std::string("no font: ") + kFontFile);
  }
  ~Font() {
    if (stroker) FT_Stroker_Done(stroker);
    // This frees the face as well, so the stroker has to go before it.
    FT_Done_FreeType(library);
  }
  float Units(int value) const { return face ? static_cast<float>(value) / face->units_per_EM : 0; }
  float Measure(char32_t c) const {
    FT_Fixed advance = 0;
    if (!face || FT_Get_Advance(face, FT_Get_Char_Index(face, c), FT_LOAD_NO_SCALE, &advance)) return 0;
    return Units(static_cast<int>(advance));
  }
};
Font& TheFont() {
  static Font font;
  return font;
}

struct Shelf {  // glyphs of about one height stand beside each other
  int page, y, height, x;
};
struct {
  int device = -1, epoch = 0;
  std::vector<int> pages;
  size_t used = 0;  // of the pages; the last used one is being filled
  std::vector<Shelf> shelves;
  int free = kPage;  // where the next shelf of the last page begins
  std::unordered_map<uint64_t, Glyphs::Glyph> glyphs;
} cache;

// Takes the first shelf that is tall enough but not much too tall: a glyph 20 high accepts shelves
// of 20 to 27. Pages kept by Empty are filled again before a new one is added. The caller must
// move x on, and the reference holds only until the next call, which may grow the vector.
Shelf& Place(int width, int height) {
  for (Shelf& s : cache.shelves)
    if (s.height >= height && s.height <= height + height / 4 + 2 && s.x + width <= kPage) return s;
  if (cache.free + height > kPage) {
    if (cache.used == cache.pages.size()) cache.pages.push_back(Pages::Add(Texture::Empty(kPage, kPage)));
    ++cache.used;
    cache.free = 0;
  }
  cache.shelves.push_back({cache.pages[cache.used - 1], cache.free, height, 0});
  cache.free += height;
  return cache.shelves.back();
}

// Softens in one direction; three rounds of averaging look like a true blur.
void Soften(std::vector<uint8_t>& a, int width, int height, int radius) {
  std::vector<uint8_t> line;
  // Slides a window of 2 * radius + 1 pixels along, counting 0 beyond the ends: radius 1 turns 0,
  // 90, 0 into 30, 30, 30. Results wait in line, because the window still subtracts old values.
  auto run = [&](int start, int count, int step) {
    line.assign(static_cast<size_t>(count), 0);
    int sum = 0;
    for (int i = -radius; i < count; ++i) {
      if (i + radius < count) sum += a[start + (i + radius) * step];
      if (i - radius - 1 >= 0) sum -= a[start + (i - radius - 1) * step];
      if (i >= 0) line[i] = static_cast<uint8_t>(sum / (2 * radius + 1));
    }
    for (int i = 0; i < count; ++i) a[start + i * step] = line[i];
  };
  for (int round = 0; round < 3; ++round) {
    for (int y = 0; y < height; ++y) run(y * width, width, 1);
    for (int x = 0; x < width; ++x) run(x, height, width);
  }
}

// The character's shape as coverage, with free pixels around it.
struct Shape {
  int left = 0, top = 0, width = 0, height = 0;
  std::vector<uint8_t> alpha;
};
Shape DrawShape(char32_t c, const Glyphs::Look& look) {
  Font& font = TheFont();
  Shape shape;
  // Sizes are in 1/64 points, and at 72 dpi a point is a pixel: 20.5 becomes 1312.
  if (!font.face || FT_Set_Char_Size(font.face, 0, std::lround(look.size * 64), 72, 72)) return shape;
  if (FT_Load_Char(font.face, c, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return shape;
  FT_GlyphSlot slot = font.face->glyph;
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE && look.bold) {
    auto by = std::lround(look.size * Glyphs::kBold * 64);
    FT_Outline_Embolden(&slot->outline, by);  // grows to the upper right: keep it centred
    FT_Outline_Translate(&slot->outline, -by / 2, -by / 2);
  }
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(slot, &glyph)) return shape;
  if (look.outline > 0) {
    FT_Stroker_Set(font.stroker, std::lround(look.outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                   0);
    FT_Glyph_StrokeBorder(&glyph, font.stroker, 0, 1);
  }
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
    auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& b = bitmap->bitmap;
    if (b.width && b.rows) {
      // Each of the three rounds spreads by soft pixels, and one more stays free: blur 4 gives
      // soft 2 and edge 7.
      const int soft = static_cast<int>(std::lround(look.blur / 2)), edge = 1 + 3 * soft;
      shape.width = static_cast<int>(b.width) + 2 * edge, shape.height = static_cast<int>(b.rows) + 2 * edge;
      shape.left = bitmap->left - edge, shape.top = bitmap->top + edge;
      shape.alpha.resize(static_cast<size_t>(shape.width) * shape.height);
      for (int y = 0; y < static_cast<int>(b.rows); ++y)
        std::copy_n(b.buffer + y * b.pitch, b.width, &shape.alpha[(y + edge) * shape.width + edge]);
      if (soft) Soften(shape.alpha, shape.width, shape.height, soft);
    }
  }
  FT_Done_Glyph(glyph);
  return shape;
}

Glyphs::Glyph Make(char32_t c, const Glyphs::Look& look) {
  Shape shape = DrawShape(c, look);
  Glyphs::Glyph g;
  // Blanks, failures and shapes larger than a page keep size 0; Find remembers that too.
  if (!shape.width || shape.width > kPage || shape.height > kPage) return g;
  Picture p(shape.width, shape.height);
  // All four channels get the coverage, which makes premultiplied white, so a tint only has to be
  // multiplied in.
  for (size_t i = 0; i < shape.alpha.size(); ++i) std::fill_n(&p.pixels[i * 4], 4, shape.alpha[i]);
  Shelf& s = Place(shape.width, shape.height);
  Pages::At(s.page)->Write(s.x, s.y, p);
  g.page = s.page;
  g.uv = glm::vec4(s.x, s.y, s.x + shape.width, s.y + shape.height) / static_cast<float>(kPage);
  g.offset = {shape.left, shape.top};
  g.size = {shape.width, shape.height};
  s.x += shape.width;
  return g;
}

// The pages themselves stay and are overwritten; with free at kPage the next Place opens the first
// one. The higher epoch tells holders of old glyphs to find them again.
void Empty() {
  cache.glyphs.clear();
  cache.shelves.clear();
  cache.used = 0;
  cache.free = kPage;
  ++cache.epoch;
}
}  // namespace

Glyphs::Look::Look(float s, float o, float b, bool thick) : size(s), outline(o), blur(b), bold(thick) {
  auto steps = [](float v, float perPixel, uint64_t most) {
    return std::min(static_cast<uint64_t>(std::lround(v * perPixel)), most);
  };
  // Bits 0 to 20 stay empty for the character that Find puts in. Near sizes share a picture: 20
  // and 20.1 pixels both give 80 quarter steps, and whichever is asked for first is drawn.
  key =
      steps(size, 4, 0x3fff) << 21 | steps(outline, 8, 0x3ff) << 35 | steps(blur, 4, 0xff) << 45 | uint64_t{bold} << 53;
}

float Glyphs::Advance(char32_t c) {
  Font& font = TheFont();
  // Characters from 0x10000 on are measured each time; the table remembers the others.
  if (c >= font.advances.size()) return font.Measure(c);
  float& a = font.advances[c];
  return a < 0 ? a = font.Measure(c) : a;
}
float Glyphs::Ascent() { return TheFont().Units(TheFont().face ? TheFont().face->ascender : 0); }
float Glyphs::Descent() { return -TheFont().Units(TheFont().face ? TheFont().face->descender : 0); }

// The reference outlasts later calls, as unordered_map does not move its elements, but not Empty.
const Glyphs::Glyph& Glyphs::Find(char32_t c, const Look& look) {
  auto [it, fresh] = cache.glyphs.try_emplace(look.key | c);
  if (fresh) it->second = Make(c, look);
  return it->second;
}

int Glyphs::Epoch() {
  if (cache.device != Device::Number()) {
    cache.device = Device::Number();
    cache.pages.clear();
    Empty();
  }
  return cache.epoch;
}

void Glyphs::MakeRoom() {
  if (cache.used > kMostPages) Empty();
}
