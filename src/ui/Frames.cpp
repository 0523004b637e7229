/*
 * Builds the frames of windows and full screens out of named child objects. An attribute such as
 * the size or the close handler is stored and Lay runs at once, so Lay has to work with whatever
 * is known so far and run again with the next one. It asks Part for its children by name: one that
 * exists is reused, a missing one is made behind the contents. Enabled windows also stand in a
 * shared list, from which DimsBehind tells whether something lies under a dimming one.
 */
#include "ui/Frames.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UITexture.h"

namespace {
constexpr glm::vec4 kDim{0x22 / 255.f, 0x10 / 255.f, 0x38 / 255.f, 0.72f};

// Lace is stretched to the width: the one that comes nearest keeps its half circles round.
const char* LaceFor(float width) {
  constexpr std::pair<float, const char*> kLaces[] = {
      {262, "lace_title_262"}, {330, "lace_title_330"}, {394, "lace_title"},     {500, "lace_title_500"},
      {580, "lace_title_580"}, {650, "lace_title_650"}, {734, "lace_title_734"}, {820, "lace_title_820"}};
  // The smallest distance wins: a width of 450 is 56 from 394 and 50 from 500, so it gets
  // lace_title_500. In a tie the narrower one is taken, as it comes first.
  return std::ranges::min_element(kLaces, {}, [width](auto& lace) { return std::abs(lace.first - width); })->second;
}

template <class T>
void DescribeFrame(Attributes<T>& a) {
  a("title", &T::SetTitle), a("titleField", &T::SetTitleField), a("depth", &T::SetDepth);
}
}  // namespace

void Frame::SetTitle(std::string_view title) {
  Part<Label>("title")->SetText(title);
  Lay();
}
// Makes the label even without a text, so that Has("title") holds from now on and Lay gives it a
// strip or a place in the bar.
void Frame::SetTitleField(std::string_view field) {
  Part<Label>("title")->Object().field = field;
  Lay();
}

bool Frame::Has(const char* name) const { return static_cast<bool>(Object().Child(name)); }

// parts_ is both the count of parts made here and the place of the next one: a new part comes in
// front of the earlier parts and still behind the contents. The order in which Lay first asks for
// parts therefore decides what covers what.
template <class T>
T* Frame::Part(const char* name) {
  auto part = Object().Child(name);
  if (!part) {
    part = SceneObject::Create(name, &Object());
    part->SetSiblingIndex(parts_++);  // behind the contents
  }
  return part->GetOrAdd<T>().get();
}

SceneObject* Frame::Sprite(const char* name, const char* sprite, glm::vec2 at, glm::vec2 size, const char* edges) {
  auto* part = Part<::Sprite>(name);
  part->SetName(sprite), part->SetSize(size), part->SetEdges(edges);
  part->Object().SetLocalPosition({at, 0});
  return &part->Object();
}
SceneObject* Frame::Button(const char* name, const char* sprite, glm::vec2 at, std::string_view click,
                           const char* edges) {
  auto* part = Part<::Button>(name);
  part->SetSprite(sprite), part->SetEdges(edges);
  part->click = click;
  part->Object().SetLocalPosition({at, 0});
  return &part->Object();
}

// --- Window

static std::vector<const WindowFrame*> shown;
// The list holds bare pointers, so a window must leave it in OnDisable; DimsBehind would otherwise
// follow one that is gone.
void WindowFrame::OnEnable() {
  Frame::OnEnable();
  shown.push_back(this);
}
void WindowFrame::OnDisable() {
  std::erase(shown, this);
  Frame::OnDisable();
}
bool WindowFrame::DimsBehind(float depth, int page) {
  return std::ranges::any_of(shown, [=](const WindowFrame* window) {
    // Climbs to the ancestor directly below the root, since depth and sibling order are compared
    // between whole screens and not between the windows inside them.
    const SceneObject* screen = &window->Object();
    while (screen->Parent() && screen->Parent()->Parent()) screen = screen->Parent();
    return window->dim_ && screen->LocalPosition().z > depth && screen->SiblingIndex() >= page;
  });
}

void WindowFrame::SetClose(std::string_view handler) { close_ = handler, Lay(); }
// An empty handler counts as set: value_or in Lay then yields the empty string and does not fall
// back to the close handler.
void WindowFrame::SetOutside(std::string_view handler) { outside_ = handler, Lay(); }

void WindowFrame::Lay() {
  constexpr float kBorder = 3, kStrip = 44, kLace = 7;
  const glm::vec2 half = size_ / 2.f;
  SceneObject* dim = Sprite("dim", "white", {0, 0}, {9000, 6000});  // covers the screen also while it grows
  dim->Get<Widget>()->SetColour(kDim);
  // Without an outside handler of its own, a tap beside the window does the same as the close
  // button.
  dim->GetOrAdd<TapArea>()->click = outside_.value_or(close_);
  dim->SetActive(dim_);
  if (peek_) {
    auto* head = Part<UITexture>("peek");
    head->SetPath("bundle/Icos/HeadIco/" + std::to_string(peek_)), head->SetSize({132, 132});
    head->Object().SetLocalPosition({0, half.y + 20, 0});
    // The figure may be asked for only after the paper was made and would then lie in front of it;
    // place 1 is directly after the dim.
    head->Object().SetSiblingIndex(1);  // behind the paper
  }
  Sprite("paper", "panel_cream", {0, 0}, size_)->GetOrAdd<TapArea>();
  if (Has("title")) {
    // With the default size of 400 by 236 the strip is 394 wide and its middle lies at 118 - 3 -
    // 22 = 93. The lace's middle is 25.5 lower, at 67.5, so its upper edge meets the strip's lower
    // edge at 71.
    const float width = size_.x - 2 * kBorder, strip = half.y - kBorder - kStrip / 2;
    Sprite("strip", "title_strip", {0, strip}, {width, kStrip});
    Sprite("lace", LaceFor(width), {0, strip - (kStrip + kLace) / 2}, {width, kLace});
    auto* title = Part<Label>("title");
    // SetTitle may have made the label before the strip existed. The last place among the frame's
    // parts brings it forward without covering the contents.
    title->Object().SetSiblingIndex(parts_ - 1);  // in front of the strip
    title->SetStyle("heading");
    title->Object().SetLocalPosition({0, strip, 0});
  }
  for (float side : {-1.f, 1.f})
    if (peek_) Sprite(side < 0 ? "handL" : "handR", "hand", {side * 42, half.y - 1}, {20, 15});
  if (!close_.empty()) Button("close", "button_close", {half.x - 19, half.y - 11}, close_);
}

// --- Full screen

void SheetFrame::Lay() {
  // The bar reaches from 270 down to 214, with its middle at 242; the lace, 7 high around 210.5,
  // joins it at 214.
  constexpr float kTop = 270, kBar = 56, kBarMiddle = kTop - kBar / 2;
  Sprite("back", "background", {0, 0}, {960, 540}, "left,right,top,bottom")->GetOrAdd<TapArea>();
  Sprite("bar", "bar_top", {0, kBarMiddle}, {960, kBar}, "left,right,top");
  Sprite("barLace", "lace_bar", {0, kTop - kBar - 3.5f}, {960, 7}, "left,right,top");
  if (paper_ != glm::vec2(0)) Sprite("sheet", "panel_sheet", paperAt_, paper_, "top,bottom");
  if (buttons_) {
    Button("buttonBack", "button_back", {-442, kBarMiddle}, "ClickBack", "left,top");
    Button("buttonHome", "button_home", {-388, kBarMiddle}, "ClickHome", "left,top");
  }
  if (Has("title")) {
    auto* title = Part<Label>("title");
    title->Object().SetSiblingIndex(parts_ - 1);
    title->SetStyle("title"), title->SetAlign(TextLayout::Left), title->SetEdges("left,top");
    // The pivot on the left edge lets the title begin at -348 however long it is.
    title->SetPivot({0, 0.5f});
    title->Object().SetLocalPosition({-348, kBarMiddle, 0});
  }
}

void SheetFrame::OnEnable() {
  Frame::OnEnable();
  FitHeight(UIRoot::Canvas().y);
}
void SheetFrame::LateUpdate() { FitHeight(UIRoot::Canvas().y); }

namespace {
using Window = WindowFrame;
using Sheet = SheetFrame;
COMPONENT(Window, DescribeFrame(a); a("size", &Window::SetSize), a("close", &Window::SetClose),
                                    a("outside", &Window::SetOutside), a("peek", &Window::SetPeek),
                                    a("dim", &Window::SetDim));
COMPONENT(Sheet, DescribeFrame(a); a("buttons", &Sheet::SetButtons), a("paper", &Sheet::SetPaper),
                                   a("paperAt", &Sheet::SetPaperAt), a("tall", &Sheet::SetTall));
}  // namespace
