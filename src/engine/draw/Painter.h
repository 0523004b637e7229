#pragma once
#include <glm/glm.hpp>
#include <vector>

#include "engine/draw/Atlas.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/TextStyle.h"

// A corner of a quad in a draw list. Colours are premultiplied with their alpha; alpha 0 with a colour adds light.
struct Vertex {
  glm::vec2 at, uv;
  uint32_t colour;
  uint8_t page, grey, unused[2];
};

struct Box {  // y is up
  float left = 0, bottom = 0, right = 0, top = 0;
  float Width() const { return right - left; }
  float Height() const { return top - bottom; }
  glm::vec2 Center() const { return {(left + right) / 2, (bottom + top) / 2}; }
  bool Contains(glm::vec2 p) const { return p.x >= left && p.x <= right && p.y >= bottom && p.y <= top; }
  bool operator==(const Box&) const = default;
};

// A place on the canvas seen from the front: what of a thing's position, turn and scale can be seen.
struct Flat {
  glm::vec2 x{1, 0}, y{0, 1}, at{0};
  static Flat Of(const glm::mat4& m) { return {glm::vec2(m[0]), glm::vec2(m[1]), glm::vec2(m[3])}; }
  glm::vec2 operator()(glm::vec2 p) const { return x * p.x + y * p.y + at; }
  bool Upright() const { return x.y == 0 && y.x == 0; }
  bool operator==(const Flat&) const = default;
};

enum class Fill { All, Right, Left, Up, Down, Clockwise, CounterClockwise };  // the way in which it grows

// Turns what one widget shows into quads on the canvas: place, colour, clip and fill are applied here, so that the
// graphics card gets one long list.
class Painter {
 public:
  std::vector<Vertex>* out = nullptr;
  Flat place;
  float alpha = 1;
  bool grey = false;
  const Box* clip = nullptr;  // on the canvas; none for no clip
  float pixelsPerUnit = 1;    // of the canvas
  glm::vec2 middle{0};        // the canvas's origin, in pixels

  // Shows only a part of what follows, which fills the box.
  void SetFill(Fill fill, float amount, const Box& box);

  void Draw(const AtlasSprite& sprite, const Box& box, const glm::vec4& tint = glm::vec4(1));
  void Draw(const Box& box, const glm::vec4& uv, const glm::vec4& tint, int page = 0);  // uv: left, top, right, bottom
  // Cut to the ellipse that fits into the box, with a smooth edge.
  void DrawRound(const Box& box, const glm::vec4& uv, const glm::vec4& tint);
  // The first `count` characters, -1 for all; `topLeft` is the block's corner.
  void Draw(const TextLayout& text, const TextStyle& style, glm::vec2 topLeft, int count = -1);

 private:
  struct Corner {
    glm::vec2 at, uv;
    glm::vec4 colour;
  };
  struct Line {  // keeps what lies on the side that `keep` points to
    glm::vec2 keep;
    float from;
  };
  void Quad(const Box& box, const glm::vec4& uv, int page, const glm::vec4& top, const glm::vec4& bottom);
  void Cut(const Corner (&corners)[4], int page);  // by fill and clip
  void Polygon(const Corner* corners, int count, int page, const Line* lines, int lineCount);
  void TextPass(const TextLayout& text, const TextStyle& style, glm::vec2 topLeft, int count, float outline, float blur,
                glm::vec2 shift, const glm::vec4* colour);

  int pieces_ = 0;  // of the fill, each between two lines; 0 for all
  Line fill_[2][2];
};
