/*
 * Keeps a text's layout and draws it from there. Setters that affect the layout go through Relay,
 * which only marks it stale; the next call that measures or paints runs Layout, and size, box,
 * places and painting all read its result. Colours, visible count and top alignment only ask for a
 * repaint. The typewriter works on the label beside it, raising its visible count in real time
 * until all characters are shown.
 */
#include "engine/ui/Label.h"

#include "engine/Clock.h"

namespace {
COMPONENT(Label, Widget::Describe(a); a("text", static_cast<void (Label::*)(std::string_view)>(&Label::SetText)),
                                      a("style", &Label::SetStyle), a("font", &Label::SetFontSize),
                                      a("align", &Label::SetAlign), a("fit", &Label::SetFit),
                                      a("spacing", &Label::SetSpacing), a("leading", &Label::SetLeading),
                                      a("markup", &Label::SetMarkup), a("top", &Label::SetTop));
COMPONENT(Typewriter, a("speed", &Typewriter::speed));

constexpr float kSmallestShrunk = 8;  // no text is made smaller than this

// On an unknown name `value` is left as it was.
template <class T>
bool Choose(std::string_view text, std::initializer_list<std::pair<std::string_view, T>> names, T& value) {
  for (auto& [name, v] : names)
    if (name == text) return value = v, true;
  return false;
}
}  // namespace

bool FromText(std::string_view text, Label::Fit& fit) {
  using F = Label::Fit;
  return Choose(text, {{"free", F::Free}, {"wrap", F::Wrap}, {"shrink", F::Shrink}, {"cut", F::Cut}}, fit);
}
bool FromText(std::string_view text, TextLayout::Align& align) {
  return Choose(text, {{"left", TextLayout::Left}, {"center", TextLayout::Center}, {"right", TextLayout::Right}},
                align);
}

void Label::Relay() {
  laid_ = false;
  Changed();
}

void Label::SetText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  Relay();
}
void Label::SetText(int64_t number) { SetText(std::to_string(number)); }

// Replaces the whole style, so an earlier font size, colour or outline is lost.
void Label::SetStyle(std::string_view name) {
  style_ = TextStyle::Find(name);
  options_.size = style_.size;
  Relay();
}

void Label::SetFontSize(float size) {
  if (size == style_.size) return;
  style_.size = options_.size = size;
  Relay();
}

// Opacity is split off into the widget's alpha, and the style keeps a solid colour.
void Label::SetColour(const glm::vec4& colour) {
  const glm::vec4 solid(glm::vec3(colour), 1);
  if (colour.a == Alpha() && style_.colour == solid && style_.bottom == solid) return;
  SetColours(solid, solid);
  SetAlpha(colour.a);
}
void Label::SetColours(const glm::vec4& top, const glm::vec4& bottom) {
  style_.colour = top, style_.bottom = bottom;
  Changed();
}

void Label::SetAlign(TextLayout::Align align) {
  options_.align = align;
  Relay();
}

// The box may have changed since the text was laid out: only the ways to fit into it depend on that.
const TextLayout& Label::Layout() const {
  // Must be the base class's size: the label's own Size can ask for the text's size, which would
  // come back here.
  const glm::vec2 box = Widget::Size();
  const float width = fit_ == Fit::Free ? 0 : box.x;
  if (laid_ && (fit_ == Fit::Free || options_.maxWidth == width)) return layout_;
  laid_ = true;
  TextLayout::Options& o = const_cast<Label*>(this)->options_;
  o.maxWidth = width;
  // Starts again from the style's size, so that a text shrunk earlier can grow back in a wider
  // box.
  o.size = style_.size;
  o.maxLines = fit_ == Fit::Cut ? std::max(1, static_cast<int>((box.y + .5f) / TextLayout::LineHeight(o.size))) : 0;
  layout_.Lay(text_, o);
  if (fit_ == Fit::Shrink && box.x > 0)
    while (o.size > kSmallestShrunk && (layout_.Size().x > box.x || layout_.Size().y > box.y + .5f)) {
      o.size -= 1;
      layout_.Lay(text_, o);
    }
  // Paint needs this ratio: a style of 24 shrunk to 18 gives .75.
  shrunk_ = o.size / style_.size;
  return layout_;
}

glm::vec2 Label::Size() const {
  const glm::vec2 box = Widget::Size();
  if (fit_ == Fit::Wrap && box.x > 0) return {box.x, TextSize().y};
  return box == glm::vec2(0) ? TextSize() : box;
}

glm::vec2 Label::TopLeft() const {
  const glm::vec2 text = TextSize();
  const float side = options_.align == TextLayout::Left ? 0 : options_.align == TextLayout::Center ? .5f : 1;
  // With a centred pivot the alignment decides: a text 100 wide begins at 0, -50 or -100. Any
  // other pivot.x overrides it.
  if (Widget::Size() == glm::vec2(0))  // begins, is centred or ends at its place, unless a pivot says otherwise
    return {-text.x * (Pivot().x == .5f ? side : Pivot().x), text.y * (1 - Pivot().y)};
  const Box box = Widget::GetBox();
  return {box.left + (box.Width() - text.x) * side, top_ ? box.top : box.top - (box.Height() - text.y) / 2};
}

Box Label::GetBox() const {
  if (Widget::Size() != glm::vec2(0)) return Widget::GetBox();
  const glm::vec2 corner = TopLeft(), text = TextSize();
  return {corner.x, corner.y - text.y, corner.x + text.x, corner.y};
}

glm::vec2 Label::PlaceOf(int byte) const { return TopLeft() + Layout().PenOf(byte); }

void Label::SetVisible(int characters) {
  if (characters == visible_) return;
  visible_ = characters;
  Changed();
}

void Label::Paint(Painter& p) {
  if (text_.empty()) return;
  // Comes before shrunk_ is read, because laying out sets it.
  const TextLayout& text = Layout();
  if (shrunk_ == 1) return p.Draw(text, style_, TopLeft(), visible_);
  TextStyle smaller = style_;
  smaller.size *= shrunk_;
  p.Draw(text, smaller, TopLeft(), visible_);
}

void Typewriter::Restart() {
  shown_ = 0;
  typing_ = true;
  if (auto label = Get<Label>()) label->SetVisible(0);
}

void Typewriter::Finish() {
  if (!typing_) return;
  // Cleared before the event, so that a handler can call Restart without it being undone here.
  typing_ = false;
  if (auto label = Get<Label>()) label->SetVisible(-1);
  onFinished();
}

void Typewriter::Update() {
  if (!typing_) return;
  auto label = Get<Label>();
  // Fractions add up over frames: at speed 20 and .016 s each adds .32, so the first character
  // comes with the fourth.
  shown_ += speed * Clock::RealDelta();
  // An empty text or a lost label finishes at the first update.
  if (!label || static_cast<int>(shown_) >= label->Characters()) return Finish();
  label->SetVisible(static_cast<int>(shown_));
}
