#pragma once
#include <glm/glm.hpp>
#include <string_view>
#include <vector>

// Where each character of a text stands, in canvas units: the same on every screen, since game rules depend on measures.
// [rrggbb] and [rrggbbaa] colour what follows, [-] goes back to the colour before; anything else in brackets is text.
class TextLayout {
 public:
  enum Align { Left, Center, Right };
  struct Options {
    float size = 18;
    float maxWidth = 0;  // 0: lines break only where the text says so
    float spacing = 0;   // more room between characters, and
    float leading = 0;   // between lines
    int maxLines = 0;    // 0: any number; what does not fit is cut, with "…" at its end
    Align align = Left;
    bool markup = true;
  };
  struct Glyph {
    char32_t code;
    int source;       // where its character begins in the text, in bytes
    glm::vec2 pen;    // on the baseline; the block's upper left corner is the origin, y is up
    uint32_t colour;  // from the markup, 0xrrggbbaa
    bool coloured;
  };

  void Lay(std::string_view text, const Options& options);
  const std::vector<Glyph>& Glyphs() const { return glyphs_; }
  const glm::vec2& Size() const { return size_; }  // of the whole block
  int Lines() const { return static_cast<int>(lines_.size()); }
  bool Cut() const { return cut_; }  // maxLines left something out
  // Where the character at this byte of the text stands; the end of the text is a place too.
  glm::vec2 PenOf(int source) const;
  static float LineHeight(float size) { return size * 1.2f; }

 private:
  struct Line {
    int first;
    float width;
  };
  void Wrap(const Options& o);
  void AddLine(int first);
  void CutAfter(int lines, const Options& o);

  std::vector<Glyph> glyphs_;
  std::vector<Line> lines_;
  glm::vec2 size_{0}, end_{0};
  bool cut_ = false;
};

// The next character of a UTF-8 text, which it moves on; a broken one reads as U+FFFD.
char32_t NextCharacter(std::string_view& text);
// The text without its colour marks, as a player reads it.
std::string WithoutMarkup(std::string_view text);
