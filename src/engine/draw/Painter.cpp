/*
 * Turns sprites, pictures and text into quads of four vertices, appended to out in canvas
 * coordinates. The drawing methods work in the widget's own coordinates and premultiply their
 * colours. Quad moves corners with place and writes them directly when neither fill nor clip cuts
 * them, or drops them when they lie outside the clip; the rest goes through Cut to Polygon.
 * SetFill prepares the lines that Cut applies, so it comes before the drawing it should affect.
 */
#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Glyphs.h"

namespace {
// Red takes the lowest byte and alpha the highest, where Opaque in DrawList.cpp reads it. Adding
// .5 rounds, so .5 becomes 128.
uint32_t Pack(const glm::vec4& c) {
  auto byte = [](float v) { return static_cast<uint32_t>(std::clamp(v, 0.f, 1.f) * 255 + .5f); };
  return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}
glm::vec4 Premultiply(const glm::vec4& c, float alpha) {
  float a = c.a * alpha;
  return {c.r * a, c.g * a, c.b * a, a};
}
// Markup has red in the highest byte, the reverse of Pack: 0xff8000ff is an opaque orange.
glm::vec4 FromMarkup(uint32_t c) { return glm::vec4(c >> 24, c >> 16 & 0xff, c >> 8 & 0xff, c & 0xff) / 255.f; }

// Glyphs are drawn as large as they appear. While something grows or shrinks, a few sizes serve all steps.
float RasterScale(float scale) {
  return scale <= .3f ? .25f : scale <= .55f ? .5f : scale <= 1.3f ? 1.f : scale <= 2.2f ? 2.f : 4.f;
}
}  // namespace

void Painter::SetFill(Fill fill, float amount, const Box& box) {
  pieces_ = 0;
  if (fill == Fill::All || amount >= 1) return;
  amount = std::max(amount, 0.f);
  pieces_ = 1;
  // A line keeps the points whose dot product with keep is at least from; here that is 0 >= -1,
  // which holds everywhere.
  const Line everything{{0, 0}, -1};
  auto set = [&](glm::vec2 keep, float from) { fill_[0][0] = {keep, from}, fill_[0][1] = everything; };
  switch (fill) {
    // With left 100, width 200 and amount .25 this keeps -x >= -150, which is x up to 150.
    case Fill::Right: return set({-1, 0}, -(box.left + box.Width() * amount));
    case Fill::Left: return set({1, 0}, box.right - box.Width() * amount);
    case Fill::Up: return set({0, -1}, -(box.bottom + box.Height() * amount));
    case Fill::Down: return set({0, 1}, box.top - box.Height() * amount);
    default: break;
  }
  // Around the middle, from the top on: pieces of at most half a turn lie between two lines through the middle.
  const float way = fill == Fill::Clockwise ? 1.f : -1.f;
  const glm::vec2 middle = box.Center();
  auto ray = [&](float turn) { return glm::vec2(way * std::sin(turn * 6.2831853f), std::cos(turn * 6.2831853f)); };
  auto piece = [&](int i, float from, float to) {
    glm::vec2 a = ray(from), b = ray(to);
    // These normals point into the piece: clockwise at turn 0 the ray is (0, 1) and afterA is (1,
    // 0), so what lies right of the middle stays.
    glm::vec2 afterA = way * glm::vec2(a.y, -a.x), beforeB = way * glm::vec2(-b.y, b.x);
    fill_[i][0] = {afterA, glm::dot(afterA, middle)};
    fill_[i][1] = {beforeB, glm::dot(beforeB, middle)};
  };
  piece(0, 0, std::min(amount, .5f));
  // Two lines enclose at most half a turn, so an amount of .75 takes one piece from 0 to .5 and
  // another from .5 to .75.
  if (amount > .5f) piece(1, .5f, amount), pieces_ = 2;
}

void Painter::Draw(const AtlasSprite& s, const Box& box, const glm::vec4& tint) {
  const glm::vec4 colour = Premultiply(tint, alpha);
  if (!s.Stretches()) {  // its outsets grow with it
    // An outset of 5 on a sprite 100 wide reaches 10 past a box that is 200 wide.
    glm::vec2 grow = glm::vec2(box.Width(), box.Height()) / glm::max(s.size, glm::vec2(.01f));
    Quad({box.left - s.outset.x * grow.x, box.bottom - s.outset.w * grow.y, box.right + s.outset.z * grow.x,
          box.top + s.outset.y * grow.y},
         s.uv, s.page, colour, colour);
    return;
  }
  // Corners keep their size, edges and middle are stretched. In a box too small for them, corners shrink.
  const Box whole{box.left - s.outset.x, box.bottom - s.outset.w, box.right + s.outset.z, box.top + s.outset.y};
  const glm::vec2 picture = s.size + glm::vec2(s.outset.x + s.outset.z, s.outset.y + s.outset.w);
  const glm::vec2 uvPerUnit = glm::vec2(s.uv.z - s.uv.x, s.uv.w - s.uv.y) / picture;
  // Borders of 20 and 20 in a width of 30 shrink by .75 to 15 each, and the middle, left without
  // width, is skipped below. The uv borders do not shrink, so each corner still shows its whole
  // picture.
  float shrinkX = std::min(1.f, whole.Width() / std::max(s.border.x + s.border.z, .01f));
  float shrinkY = std::min(1.f, whole.Height() / std::max(s.border.y + s.border.w, .01f));
  const float x[] = {whole.left, whole.left + s.border.x * shrinkX, whole.right - s.border.z * shrinkX, whole.right};
  const float y[] = {whole.top, whole.top - s.border.y * shrinkY, whole.bottom + s.border.w * shrinkY, whole.bottom};
  const float u[] = {s.uv.x, s.uv.x + s.border.x * uvPerUnit.x, s.uv.z - s.border.z * uvPerUnit.x, s.uv.z};
  const float v[] = {s.uv.y, s.uv.y + s.border.y * uvPerUnit.y, s.uv.w - s.border.w * uvPerUnit.y, s.uv.w};
  for (int j = 0; j < 3; ++j)
    for (int i = 0; i < 3; ++i)
      if (x[i + 1] - x[i] > .001f && y[j] - y[j + 1] > .001f)
        Quad({x[i], y[j + 1], x[i + 1], y[j]}, {u[i], v[j], u[i + 1], v[j + 1]}, s.page, colour, colour);
}

void Painter::Draw(const Box& box, const glm::vec4& uv, const glm::vec4& tint, int page) {
  const glm::vec4 colour = Premultiply(tint, alpha);
  Quad(box, uv, page, colour, colour);
}

void Painter::DrawRound(const Box& box, const glm::vec4& uv, const glm::vec4& tint) {
  constexpr int kCorners = 48;
  const glm::vec4 colour = Premultiply(tint, alpha), none(0);
  const glm::vec2 half = glm::vec2(box.Width(), box.Height()) / 2.f;
  const float pixel = 1 / std::max(pixelsPerUnit * glm::length(place.x), .01f);
  const glm::vec2 full = glm::max(half - pixel, glm::vec2(0));  // the last pixel fades out
  auto corner = [&](int i, glm::vec2 radius, const glm::vec4& c) {
    const float turn = static_cast<float>(i) * 6.2831853f / kCorners;
    const glm::vec2 at = radius * glm::vec2(std::sin(turn), std::cos(turn)), part = at / half / 2.f + .5f;
    return Corner{box.Center() + at, {glm::mix(uv.x, uv.z, part.x), glm::mix(uv.w, uv.y, part.y)}, c};
  };
  // Each quad spans two steps around the middle, so 24 fill the ellipse; the ring after them fades
  // to nothing. All carry page 0, so they need a batch that has a texture of its own.
  for (int i = 0; i < kCorners; i += 2)
    Cut({corner(0, {0, 0}, colour), corner(i, full, colour), corner(i + 1, full, colour), corner(i + 2, full, colour)},
        0);
  for (int i = 0; i < kCorners; ++i)
    Cut({corner(i, full, colour), corner(i, half, none), corner(i + 1, half, none), corner(i + 1, full, colour)}, 0);
}

// Passes go from back to front, each covering the middle of the one before. With outline 2 and
// outer 3 the outer pass is widened by 5, the outline covers the inner 2, and a ring of 3 remains.
void Painter::Draw(const TextLayout& text, const TextStyle& s, glm::vec2 topLeft, int count) {
  const float widest = s.outline.width + s.outer.width;
  if (s.shadow.colour.a > 0)
    TextPass(text, s, topLeft, count, widest, s.shadow.blur, s.shadow.offset, &s.shadow.colour);
  if (s.outer.width > 0) TextPass(text, s, topLeft, count, widest, 0, {0, 0}, &s.outer.colour);
  if (s.outline.width > 0) TextPass(text, s, topLeft, count, s.outline.width, 0, {0, 0}, &s.outline.colour);
  TextPass(text, s, topLeft, count, 0, 0, {0, 0}, nullptr);
}

// Words in a vivid colour stand out, so they are bold; browns and greys only set the tone.
static bool Stressed(const TextLayout::Glyph& t) {
  // (255, 60, 40) spans 215 and is bold; (150, 120, 80) spans 70 and is not.
  const auto [low, high] = std::minmax({t.colour >> 24, t.colour >> 16 & 0xff, t.colour >> 8 & 0xff});
  return t.coloured && high - low >= 120;
}

// Each pass draws all characters, so that the outline of one never covers its neighbour.
void Painter::TextPass(const TextLayout& text, const TextStyle& s, glm::vec2 topLeft, int count, float outline,
                       float blur, glm::vec2 shift, const glm::vec4* colour) {
  const float scale = std::max(glm::length(place.x), glm::length(place.y));
  const float raster = RasterScale(scale), pixels = pixelsPerUnit * raster;
  const bool sharp = place.Upright() && place.x.x > 0 && std::abs(scale - raster) < .001f;  // on whole pixels
  const Glyphs::Look look(s.size * pixels, outline * pixels, blur * pixels, s.bold);
  const Glyphs::Look bold(s.size * pixels, outline * pixels, blur * pixels, true);
  glm::vec4 top = Premultiply(colour ? *colour : s.colour, alpha);
  glm::vec4 bottom = colour ? top : Premultiply(s.bottom, alpha);
  if (count < 0) count = static_cast<int>(text.Glyphs().size());
  for (const TextLayout::Glyph& t : text.Glyphs()) {
    // Blanks count too, although they draw nothing: a count of 5 shows "ab cd" of "ab cdef".
    if (count-- <= 0) break;
    if (t.code <= ' ') continue;
    const Glyphs::Glyph& g = Glyphs::Find(t.code, Stressed(t) ? bold : look);
    if (g.size.x <= 0) continue;
    glm::vec2 pen = topLeft + t.pen + shift;
    if (sharp) {
      // Rounds the pen to a whole pixel, then undoes place by subtracting its offset and dividing
      // by its two scales, which is enough because sharp requires it to be upright.
      glm::vec2 pixel = glm::floor(place(pen) * pixelsPerUnit + middle + .5f);
      pen = ((pixel - middle) / pixelsPerUnit - place.at) / glm::vec2(place.x.x, place.y.y);
    }
    const glm::vec2 corner = pen + g.offset / pixels, size = g.size / pixels;
    const Box box{corner.x, corner.y - size.y, corner.x + size.x, corner.y};
    // A character's own colour shows in the last pass alone; the passes behind it bring theirs as
    // an argument.
    if (!colour && t.coloured) {
      glm::vec4 own = FromMarkup(t.colour);
      own = Premultiply(own, alpha);
      Quad(box, g.uv, g.page, own, own);
    } else if (top == bottom) {
      Quad(box, g.uv, g.page, top, top);
    } else {  // the gradient runs over the character's square, not over its shape
      // With size 50 the gradient runs from 6 below the baseline to 44 above it and is constant
      // beyond.
      auto at = [&](float y) { return glm::mix(bottom, top, std::clamp((y - pen.y) / s.size + .12f, 0.f, 1.f)); };
      Quad(box, g.uv, g.page, at(box.top), at(box.bottom));
    }
  }
}

void Painter::Quad(const Box& b, const glm::vec4& uv, int page, const glm::vec4& top, const glm::vec4& bottom) {
  const glm::vec2 corners[] = {place({b.left, b.top}), place({b.right, b.top}), place({b.right, b.bottom}),
                               place({b.left, b.bottom})};
  bool whole = !pieces_;
  if (clip) {
    glm::vec2 low = glm::min(glm::min(corners[0], corners[1]), glm::min(corners[2], corners[3]));
    glm::vec2 high = glm::max(glm::max(corners[0], corners[1]), glm::max(corners[2], corners[3]));
    if (low.x >= clip->right || high.x <= clip->left || low.y >= clip->top || high.y <= clip->bottom) return;
    whole = whole && low.x >= clip->left && high.x <= clip->right && low.y >= clip->bottom && high.y <= clip->top;
  }
  if (whole) {
    const uint32_t t = Pack(top), d = top == bottom ? t : Pack(bottom);
    const auto p = static_cast<uint8_t>(page), g = static_cast<uint8_t>(grey);
    const Vertex quad[] = {{corners[0], {uv.x, uv.y}, t, p, g, {}},
                           {corners[1], {uv.z, uv.y}, t, p, g, {}},
                           {corners[2], {uv.z, uv.w}, d, p, g, {}},
                           {corners[3], {uv.x, uv.w}, d, p, g, {}}};
    out->insert(out->end(), std::begin(quad), std::end(quad));
    return;
  }
  // The corners are passed unmoved, because the fill's lines lie in widget coordinates and Polygon
  // applies place itself.
  Cut({{{b.left, b.top}, {uv.x, uv.y}, top},
       {{b.right, b.top}, {uv.z, uv.y}, top},
       {{b.right, b.bottom}, {uv.z, uv.w}, bottom},
       {{b.left, b.bottom}, {uv.x, uv.w}, bottom}},
      page);
}

// Without a fill the corners go through once and the loop does not run. A fill beyond half a turn
// sends them twice, once for each piece.
void Painter::Cut(const Corner (&corners)[4], int page) {
  if (!pieces_) Polygon(corners, 4, page, nullptr, 0);
  for (int i = 0; i < pieces_; ++i) Polygon(corners, 4, page, fill_[i], 2);
}

// Cuts by the fill's lines where the widget is, then by the clip where the canvas is, and writes what is left.
void Painter::Polygon(const Corner* corners, int count, int page, const Line* lines, int lineCount) {
  // Each line adds at most one corner to a convex shape: 4 corners, 2 lines of a fill and 4 of the
  // clip make 10, so 12 are enough.
  Corner a[12], b[12];
  std::copy_n(corners, count, a);
  auto cut = [&](const Line& line) {
    int kept = 0;
    for (int i = 0; i < count; ++i) {
      const Corner &p = a[i], &q = a[(i + 1) % count];
      float dp = glm::dot(line.keep, p.at) - line.from, dq = glm::dot(line.keep, q.at) - line.from;
      if (dp >= 0) b[kept++] = p;
      // The signs must differ strictly, as a corner on the line was kept above and would come
      // twice. With dp 3 and dq -1 the cut lies at t = .75.
      if ((dp > 0 && dq < 0) || (dp < 0 && dq > 0)) {
        float t = dp / (dp - dq);
        b[kept++] = {glm::mix(p.at, q.at, t), glm::mix(p.uv, q.uv, t), glm::mix(p.colour, q.colour, t)};
      }
    }
    count = kept;
    std::copy_n(b, count, a);
  };
  for (int i = 0; i < lineCount; ++i) cut(lines[i]);
  for (int i = 0; i < count; ++i) a[i].at = place(a[i].at);
  if (clip)
    for (const Line& l :
         {Line{{1, 0}, clip->left}, Line{{-1, 0}, -clip->right}, Line{{0, 1}, clip->bottom}, Line{{0, -1}, -clip->top}})
      cut(l);
  auto add = [&](const Corner& c) {
    out->push_back({c.at, c.uv, Pack(c.colour), static_cast<uint8_t>(page), static_cast<uint8_t>(grey), {}});
  };
  // Fans out from the first corner, two triangles to a quad, so that the vertices stay a multiple
  // of four. A single triangle at the end repeats its last corner: five corners give 0 1 2 3 and 0
  // 3 4 4. Fewer than three give nothing.
  for (int i = 1; i + 1 < count; i += 2) add(a[0]), add(a[i]), add(a[i + 1]), add(a[std::min(i + 2, count - 1)]);
}
