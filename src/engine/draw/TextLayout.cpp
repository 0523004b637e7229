/*
 * Turns UTF-8 text into glyphs with a place and a colour each. Lay reads the characters and colour
 * marks into glyphs_, then Wrap breaks them into lines, has CutAfter shorten the block if there
 * are too many, and finally aligns them. Until that last step a pen holds only its distance from
 * the line's left edge. Glyphs stay in the order of their source bytes, which PenOf needs for its
 * search.
 */
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/draw/Glyphs.h"

// The top bits of the first byte tell the length, and each further byte adds six bits: C3 A9 gives
// 3 << 6 | 0x29 = 0xE9, "é". A broken sequence, or one that the text's end cuts short, takes just
// one byte, so reading goes on at the next. The text must not be empty.
char32_t NextCharacter(std::string_view& text) {
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0u; };
  uint32_t first = byte(0);
  size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
  char32_t c = length == 1 ? first : first & (0x7fu >> length);
  for (size_t i = 1; i < length; ++i) {
    if (byte(i) >> 6 != 2) length = 0;
    c = c << 6 | (byte(i) & 0x3f);
  }
  text.remove_prefix(std::max<size_t>(length, 1));
  return length ? c : 0xfffd;
}

namespace {
struct Mark {
  enum { None, Colour, Back } kind = None;
  size_t length = 0;
  uint32_t colour = 0;
};
// Expects a text that begins with "[". The closing bracket has to be at 7 or 9, after six or eight
// hex digits; six get full alpha, so [ff0000] gives 0xff0000ff. Anything else has kind None and
// length 0.
Mark ReadMark(std::string_view text) {
  if (text.starts_with("[-]")) return {Mark::Back, 3};
  size_t end = text.substr(0, 10).find(']');
  if (end != 7 && end != 9) return {};
  uint32_t colour = 0;
  for (char c : text.substr(1, end - 1)) {
    int digit = c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1;
    if (digit < 0) return {};
    colour = colour << 4 | static_cast<uint32_t>(digit);
  }
  return {Mark::Colour, end + 1, end == 7 ? colour << 8 | 0xff : colour};
}

bool IsWide(char32_t c) { return c >= 0x2e80; }  // written without blanks between words
bool Contains(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }
// A run of blanks stays with the line before it. Two ASCII characters are otherwise never parted,
// so "well-known" stays whole; next to a wide character a line may break, but not before closing
// punctuation or after an opening bracket.
bool MayBreakBetween(char32_t a, char32_t b) {
  if (a == ' ') return b != ' ';
  if (a < 0x80 && b < 0x80) return false;
  if (Contains(U"，。！？、；：）》」』】”’…·,.!?;:)]}%", b)) return false;
  if (Contains(U"（《「『【“‘([{", a)) return false;
  return IsWide(a) || IsWide(b);
}
}  // namespace

void TextLayout::Lay(std::string_view text, const Options& o) {
  glyphs_.clear();
  std::array<uint32_t, 16> colours{};  // the marks that are open; deeper ones count as the deepest
  int open = 0;
  const char* begin = text.data();
  while (!text.empty()) {
    if (o.markup && text[0] == '[') {
      Mark mark = ReadMark(text);
      // Place 0 stands for text outside all marks, so a surplus [-] changes nothing.
      if (mark.kind == Mark::Colour) colours[open = std::min(open + 1, 15)] = mark.colour;
      if (mark.kind == Mark::Back) open = std::max(open - 1, 0);
      text.remove_prefix(mark.length);
      if (mark.kind) continue;
    }
    // Counted in the whole text, marks included.
    int source = static_cast<int>(text.data() - begin);
    char32_t c = NextCharacter(text);
    if (c != '\r') glyphs_.push_back({c, source, {0, 0}, colours[open], open > 0});
  }
  Wrap(o);
}

void TextLayout::AddLine(int first) { lines_.push_back({first, 0}); }

void TextLayout::Wrap(const Options& o) {
  lines_.clear();
  cut_ = false;
  AddLine(0);
  float x = 0;
  int breakAt = -1;     // the last place of this line where it may end
  float upToBreak = 0;  // its width if it does
  const int count = static_cast<int>(glyphs_.size());
  for (int i = 0; i < count; ++i) {
    Glyph& g = glyphs_[i];
    float advance = g.code == '\n' ? 0 : Glyphs::Advance(g.code) * o.size + o.spacing;
    int first = lines_.back().first;
    // The width so far leaves out the blanks just before this place, so they won't count if the
    // line ends here.
    if (i > first && MayBreakBetween(glyphs_[i - 1].code, g.code)) breakAt = i, upToBreak = lines_.back().width;
    // The spacing after the last character needs no room, and blanks may hang over the edge. The
    // small extra forgives rounding.
    if (o.maxWidth > 0 && i > first && g.code != ' ' && g.code != '\n' && x + advance - o.spacing > o.maxWidth + .01f) {
      // Moves the word begun on this line down to the next. If it began at 60 and the pen is at
      // 95, its glyphs shift left by 60 and the pen goes on at 35. Without a place to break, the
      // line ends right before this character.
      int at = breakAt > first ? breakAt : i;
      float moved = at < i ? glyphs_[at].pen.x : x;
      if (at < i) lines_.back().width = upToBreak;
      AddLine(at);
      for (int k = at; k < i; ++k) glyphs_[k].pen.x -= moved;
      x -= moved;
    }
    g.pen.x = x;
    x += advance;
    if (g.code != ' ') lines_.back().width = std::max(0.f, x - o.spacing);
    if (g.code == '\n') {
      // A text that ends in a line end thus has an empty last line, whose first is one past the
      // last glyph.
      AddLine(i + 1);
      x = 0;
    }
  }
  if (o.maxLines > 0 && Lines() > o.maxLines) {
    CutAfter(o.maxLines, o);
    x = lines_.back().width;
  }

  // Only now the width of the block is known, and with it where its lines begin.
  size_ = {0, 0};
  for (Line& l : lines_) size_.x = std::max(size_.x, l.width);
  const float height = LineHeight(o.size) + o.leading;
  // Centres the font's height in the line, with ascent and descent both positive. Were they 0.9
  // and 0.2 at size 20, the baseline would be (24 + 14) / 2 = 19 down, leaving 1 above and 1
  // below.
  const float ascent = (LineHeight(o.size) + (Glyphs::Ascent() - Glyphs::Descent()) * o.size) / 2;
  for (int n = 0; n < Lines(); ++n) {
    int end = n + 1 < Lines() ? lines_[n + 1].first : static_cast<int>(glyphs_.size());
    float shift = (size_.x - lines_[n].width) * (o.align == Left ? 0 : o.align == Center ? .5f : 1);
    // The last round's value stays: x is where the last line's pen stopped.
    end_ = {x + shift, -ascent - n * height};
    for (int i = lines_[n].first; i < end; ++i) glyphs_[i].pen = {glyphs_[i].pen.x + shift, end_.y};
  }
  size_.y = glyphs_.empty() ? 0 : Lines() * height - o.leading;
}

// Needs more lines than it keeps, as it reads the first one to go.
void TextLayout::CutAfter(int lines, const Options& o) {
  int end = lines_[lines].first;
  cut_ = std::any_of(glyphs_.begin() + end, glyphs_.end(), [](const Glyph& g) { return g.code > ' '; });
  if (!cut_) {  // only blanks and line ends follow
    glyphs_.resize(end);
    lines_.resize(lines);
    return;
  }
  const float dots = Glyphs::Advance(U'…') * o.size;
  const Line& last = lines_[lines - 1];
  auto endOf = [&](int i) { return glyphs_[i].pen.x + Glyphs::Advance(glyphs_[i].code) * o.size + o.spacing; };
  // Takes glyphs off the last line until "…" fits behind them; if none can stay, it stands alone
  // at 0.
  while (end > last.first && (glyphs_[end - 1].code == '\n' || glyphs_[end - 1].code == ' ' ||
                              (o.maxWidth > 0 && endOf(end - 1) + dots > o.maxWidth)))
    --end;
  float x = end > last.first ? endOf(end - 1) : 0;
  // Takes source and colour from the first glyph left out, which keeps the sources in order.
  Glyph more = glyphs_[end];
  more.code = U'…';
  more.pen.x = x;
  glyphs_.resize(end);
  glyphs_.push_back(more);
  lines_.resize(lines);
  lines_.back().width = x + dots;
}

// A byte within a mark gives the place of the next character that stands.
glm::vec2 TextLayout::PenOf(int source) const {
  auto it =
      std::lower_bound(glyphs_.begin(), glyphs_.end(), source, [](const Glyph& g, int s) { return g.source < s; });
  return it == glyphs_.end() ? end_ : it->pen;
}

std::string WithoutMarkup(std::string_view text) {
  constexpr size_t kLongest = 10;
  std::string plain;
  for (char c : text) {  // looks back from each end, as a mark that goes may leave another one behind: "[ff[-]0000]"
    plain += c;
    if (c != ']') continue;
    // Ten is the length of [rrggbbaa], the longest mark. In the example [-] goes first and leaves
    // "[ff"; with "0000]" added that reads [ff0000], and goes too.
    const std::string_view end = std::string_view(plain).substr(plain.size() - std::min(plain.size(), kLongest));
    const size_t mark = end.rfind('[');
    if (mark != end.npos && ReadMark(end.substr(mark)).kind) plain.resize(plain.size() - end.size() + mark);
  }
  return plain;
}
