/*
 * Checks text layout and quad painting by their results, without a display. Text is laid out and
 * turned back into a string that shows line breaks and colours, or asked for its size and pen
 * places. Painter writes quads into a vertex list, whose area and corners tell how much is visible
 * and where.
 */
#include <gtest/gtest.h>

#include "engine/draw/Glyphs.h"
#include "engine/draw/Painter.h"

namespace {
// Serves ASCII and the three-byte range from U+0800 to U+FFFF, which covers the characters in
// these cases.
std::string Utf8(char32_t c) {
  if (c < 0x80) return {static_cast<char>(c)};
  return {static_cast<char>(0xe0 | c >> 12), static_cast<char>(0x80 | (c >> 6 & 63)),
          static_cast<char>(0x80 | (c & 63))};
}

// The lines as they are shown, joined by "/"; a coloured character is followed by its colour's first digit.
std::string Shown(std::string_view text, TextLayout::Options options) {
  TextLayout l;
  l.Lay(text, options);
  std::string shown;
  float line = 0;
  for (const auto& g : l.Glyphs()) {
    // The pen's y falls from line to line. Newlines are glyphs too, though not printed, so an
    // empty line still adds its slash: two newlines in a row give "//".
    if (!shown.empty() && g.pen.y < line) shown += '/';
    line = g.pen.y;
    if (g.code != '\n') shown += Utf8(g.code);
    if (g.coloured) shown += "0123456789abcdef"[g.colour >> 28];
  }
  return shown;
}

// The shoelace formula, signed so that quads wound clockwise with y upwards count as positive. A
// quad wound the other way would be subtracted.
float Area(const std::vector<Vertex>& v) {
  float area = 0;
  for (size_t i = 0; i + 3 < v.size(); i += 4)
    for (size_t k = 0; k < 4; ++k) {
      glm::vec2 a = v[i + k].at, b = v[i + (k + 1) % 4].at;
      area += (b.x * a.y - a.x * b.y) / 2;
    }
  return area;
}
}  // namespace

// Colours nest: after the first [-] the d is red again, hence "df", and the second [-] leaves e
// uncoloured. At size 10 a Chinese character is 10 wide, so a width of 30 holds three.
TEST(Text, MarkupAndLineBreaks) {
  const float em = 10;
  struct {
    const char* text;
    float width;
    int lines;
    const char* shown;
  } cases[] = {
      {"a[ff0000]b[00ff0080]c[-]d[-]e", 0, 0, "abfc0dfe"},
      {"[-]a[-]", 0, 0, "a"},                                    // more ends than beginnings
      {"[zz0000][ff00][ff0000", 0, 0, "[zz0000][ff00][ff0000"},  // broken marks are text
      {"[", 0, 0, "["},
      {"一\n\n二", 0, 0, "一//二"},
      {"一二三四五", 30, 0, "一二三/四五"},
      {"一二三，四五", 30, 0, "一二/三，四/五"},  // no line begins with a comma
      {"go far away", 35, 0, "go far /away"},
      {"unbreakable", 30, 0, "unbre/akable"},
      {"一二三四五六七", 30, 2, "一二三/四五…"},
      {"一二三\n \n", 30, 1, "一二三"},    // nothing is missing
      {"\xff一", 0, 0, "\xef\xbf\xbd一"},  // a broken byte does not swallow what follows
  };
  for (auto& c : cases) {
    TextLayout::Options o{.size = em, .maxWidth = c.width, .maxLines = c.lines};
    EXPECT_EQ(Shown(c.text, o), c.shown) << c.text;
  }
}

TEST(Text, Measures) {
  TextLayout l;
  l.Lay("一二\n三", {.size = 20, .leading = 6, .align = TextLayout::Right});
  EXPECT_EQ(l.Size(), glm::vec2(40, 54));
  EXPECT_EQ(l.PenOf(0).x, 0);
  // PenOf takes byte offsets: the first line has 6 bytes and a newline, so the third character
  // starts at 7 and the text ends at 10.
  EXPECT_EQ(l.PenOf(7).x, 20);   // right-aligned
  EXPECT_EQ(l.PenOf(10).x, 40);  // the text's end is a place too
  l.Lay("一二三，四", {.size = 20, .maxWidth = 60, .align = TextLayout::Right});
  EXPECT_EQ(l.PenOf(0).x, 20) << "what went on to the next line does not count in this one";
  l.Lay("", {.size = 20});
  EXPECT_EQ(l.Size(), glm::vec2(0));
  EXPECT_EQ(WithoutMarkup("[ff0000]a[-][b]"), "a[b]");
  // Taking out the inner [-] leaves [ff0000], which is a mark itself and has to go as well.
  EXPECT_EQ(WithoutMarkup("[ff[-]0000]系[[11223344]-]统"), "系统") << "nor does one mark hide in another";
}

// How much of a picture of 100×100 is left, on a canvas where only the right half can be seen.
TEST(Painting, FillAndClip) {
  const Box box{-50, -50, 50, 50}, rightHalf{0, -100, 100, 100};
  // Fill::Right grows from the left edge, so its quarter covers x from -50 to -25 and none of it
  // is in the right half. A clockwise quarter begins at the top and lies there entirely.
  struct {
    Fill fill;
    float amount, seen, seenClipped;
  } cases[] = {{Fill::All, 1, 1, .5f},
               {Fill::Right, .25f, .25f, 0},
               {Fill::Left, .25f, .25f, .25f},
               {Fill::Up, .5f, .5f, .25f},
               {Fill::Down, 0, 0, 0},
               {Fill::Clockwise, .25f, .25f, .25f},
               {Fill::Clockwise, .75f, .75f, .5f},
               {Fill::CounterClockwise, .75f, .75f, .25f}};
  for (auto& c : cases)
    for (float turn : {0.f, 3.14159265f / 2}) {
      std::vector<Vertex> out;
      Painter p;
      p.out = &out;
      p.SetFill(c.fill, c.amount, box);
      p.Draw(box, {0, 0, 1, 1}, glm::vec4(1));
      EXPECT_NEAR(Area(out) / 10000, c.seen, 1e-3) << static_cast<int>(c.fill) << " " << c.amount;
      out.clear();
      p.clip = &rightHalf;
      // The clip belongs to the canvas and does not turn with the picture, so x stays at 0 or more
      // even after a quarter turn.
      p.place = {{std::cos(turn), std::sin(turn)}, {-std::sin(turn), std::cos(turn)}, {0, 0}};
      p.Draw(box, {0, 0, 1, 1}, glm::vec4(1));
      if (turn == 0) EXPECT_NEAR(Area(out) / 10000, c.seenClipped, 1e-3) << static_cast<int>(c.fill) << " " << c.amount;
      for (const Vertex& v : out) {
        EXPECT_GE(v.at.x, -1e-3);
        if (turn == 0) EXPECT_NEAR(v.uv.x, (v.at.x + 50) / 100, 1e-4);  // what is cut keeps its place in the picture
      }
    }
}

TEST(Painting, BordersKeepTheirSizeWhenAPictureIsStretched) {
  AtlasSprite s;
  s.uv = {0, 0, 1, 1}, s.size = {20, 20}, s.border = {8, 8, 8, 8}, s.outset = {2, 2, 2, 6};
  for (float width : {100.f, 10.f}) {
    std::vector<Vertex> out;
    Painter p;
    p.out = &out;
    p.Draw(s, {0, 0, width, 50});
    float left = 1e9f, right = -1e9f, corner = 0;
    for (const Vertex& v : out) {
      left = std::min(left, v.at.x), right = std::max(right, v.at.x);
      // The picture is 20 + 2 + 2 = 24 wide, so this finds the inner edge of the left border. It
      // lies at -2 + 8 = 6; at width 10 there are 14 for two borders of 8, which get 7 each, and
      // it lies at 5.
      if (std::abs(v.uv.x - 8 / 24.f) < 1e-4f) corner = v.at.x;
    }
    EXPECT_EQ(left, -2);
    EXPECT_EQ(right, width + 2);
    EXPECT_FLOAT_EQ(corner, width == 100 ? 6 : 5);  // too narrow for both: they share the room
    EXPECT_FLOAT_EQ(Area(out), (width + 4) * 58);
  }
}
