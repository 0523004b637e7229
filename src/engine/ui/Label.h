#pragma once
#include "engine/ui/Widget.h"

// Shows a text, with colour marks (see TextLayout). Without a size its box is the text itself, which then begins, ends or
// is centred at its object's place; in a box of a size it is aligned there.
class Label : public Widget {
 public:
  enum class Fit {
    Free,    // as long as it is; the box only aligns it
    Wrap,    // broken at the box's width; the height follows the text
    Shrink,  // smaller letters until it fits
    Cut,     // ends with "…" where the box is full
  };

  const std::string& Text() const { return text_; }
  void SetText(std::string_view text);
  void SetText(int64_t number);
  void SetStyle(std::string_view name);
  void SetFontSize(float size);  // in place of the style's
  float FontSize() const { return style_.size; }
  void SetColour(const glm::vec4& colour) override;  // in place of the style's
  void SetColours(const glm::vec4& top, const glm::vec4& bottom);
  void SetOutline(TextStyle::Outline outline) { style_.outline = outline, Changed(); }
  const TextStyle& Style() const { return style_; }
  void SetAlign(TextLayout::Align align);
  void SetFit(Fit fit) { fit_ = fit, Relay(); }
  void SetSpacing(float spacing) { options_.spacing = spacing, Relay(); }
  void SetLeading(float leading) { options_.leading = leading, Relay(); }
  void SetMarkup(bool on) { options_.markup = on, Relay(); }
  void SetTop(bool top) { top_ = top, Changed(); }  // the text begins at the box's top, not in its middle

  // What game rules measure: the same on every screen.
  glm::vec2 TextSize() const { return Layout().Size(); }
  glm::vec2 Size() const override;
  Box GetBox() const override;
  const TextLayout& Layout() const;
  glm::vec2 PlaceOf(int byte) const;  // of a character, in the object's space: its left end on the baseline

  void SetVisible(int characters);  // shows only the first ones; -1 for all
  int Characters() const { return static_cast<int>(Layout().Glyphs().size()); }

  void Paint(Painter& painter) override;
  int SpareQuads(int quads) const override { return 4 + quads / 2; }

 private:
  void Relay();
  glm::vec2 TopLeft() const;

  std::string text_;
  TextStyle style_ = TextStyle::Find("body");
  TextLayout::Options options_{.size = style_.size, .align = TextLayout::Center};
  Fit fit_ = Fit::Free;
  bool top_ = false;
  int visible_ = -1;
  mutable bool laid_ = false;
  mutable float shrunk_ = 1;
  mutable TextLayout layout_;
};
bool FromText(std::string_view text, Label::Fit& fit);
bool FromText(std::string_view text, TextLayout::Align& align);

// Lets its label's text appear character by character, in real time.
class Typewriter : public Component {
 public:
  float speed = 20;  // characters per second; may change while it types
  Event<> onFinished;
  void Restart();  // from the first character, also for a new text
  void Finish();   // shows the rest at once
  bool Typing() const { return typing_; }
  void OnEnable() override { Restart(); }
  void Update() override;

 private:
  float shown_ = 0;
  bool typing_ = false;
};
