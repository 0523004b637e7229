/*
 * Judges by the draw lists whether words can be read, and by the root's own search who would take
 * a tap. Find and WhyNot both rest on WhatHides, which brings the characters to canvas coordinates
 * and compares them with the quads of their own layer and of the layers after it. Find and WhyNot
 * can do without a UI root; WhyNoTap and OnCanvas expect one.
 */
#include "Eyes.h"

#include <cstdio>
#include <cstdlib>
#include <typeinfo>

#include "engine/Content.h"
#include "engine/draw/Glyphs.h"
#include "engine/ui/Blocker.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIPointers.h"
#include "engine/ui/UIRoot.h"

namespace {
constexpr float kCovered = .5f;  // behind the shade of a window, too

// Climbs to the ancestor directly below the root's object, which is what a layer is found by and
// what tells two windows apart.
const SceneObject& LayerOf(const SceneObject& thing) {
  const SceneObject* o = &thing;
  while (o->Parent() && o->Parent() != &UIRoot::Current()->Object()) o = o->Parent();
  return *o;
}

int Count(const DrawList& list) { return static_cast<int>(list.vertices.size() / 4); }

// One of these quads is near: the character is neither clipped nor faded away.
bool IsDrawn(const DrawList& list, glm::vec2 at, float near, int first, int end) {
  // The top byte of a colour goes up to 255; a quad at 80 or less counts as faded. Only its first
  // corner is asked.
  constexpr uint32_t kFaint = 80;
  for (int i = first; i < end; ++i) {
    const Vertex* v = &list.vertices[static_cast<size_t>(i) * 4];
    const glm::vec2 low = glm::min(glm::min(v[0].at, v[1].at), glm::min(v[2].at, v[3].at)) - near;
    const glm::vec2 high = glm::max(glm::max(v[0].at, v[1].at), glm::max(v[2].at, v[3].at)) + near;
    if (v->colour >> 24 > kFaint && Box{low.x, low.y, high.x, high.y}.Contains(at)) return true;
  }
  return false;
}

// Why these bytes of a text can't be read; none when they can.
const char* WhatHides(const Label& label, size_t from, size_t to) {
  UIRoot& root = *UIRoot::Current();
  root.Refresh();
  const auto& layers = root.Layers();
  const auto own = std::ranges::find_if(layers, [&](auto& layer) { return layer->Shows(LayerOf(label.Object())); });
  const auto [first, end] = own == layers.end() ? std::pair(0, 0) : (*own)->Quads(label.Object());
  // Equal ends mean either that no layer shows the label or that its layer holds no quads for it.
  if (first == end) return "is not drawn";
  // The font size as laid out: two lines that are 60 high together, with a LineHeight(1) of 1.2,
  // give 60 / 2 / 1.2 = 25.
  const float size = label.TextSize().y / static_cast<float>(label.Layout().Lines()) / TextLayout::LineHeight(1);
  const glm::vec2 edge = UIRoot::Canvas() / 2.f;
  for (const TextLayout::Glyph& glyph : label.Layout().Glyphs()) {
    // Glyph sources are compared with byte positions in the text, and the range excludes its end.
    if (glyph.source < static_cast<int>(from) || glyph.source >= static_cast<int>(to)) continue;
    if (glyph.code == ' ' || glyph.code == '\n') continue;
    // A point within the character instead of its corner: half its advance to the right and .35 of
    // the size up, so 7 at size 20.
    const glm::vec2 middle = glm::vec2(Glyphs::Advance(glyph.code), .7f) * size / 2.f;
    const glm::vec2 at = Eyes::OnCanvas(label.Object(), label.PlaceOf(glyph.source) + middle);
    if (std::abs(at.x) > edge.x || std::abs(at.y) > edge.y) return "lies beside the screen";
    if (!IsDrawn((*own)->List(), at, size / 2, first, end)) return "is cut off or fades";
    // Quads from end onwards are drawn after the label and so can cover it. What still shows is
    // multiplied on through the later layers: two shades of .3 leave .7 * .7 = .49, which is below
    // .5 and counts as covered.
    float through = 1 - (*own)->List().Hides(at, end, Count((*own)->List()));
    if (through < 1 - kCovered) return "is covered on its own screen";
    for (auto layer = own + 1; layer != layers.end(); ++layer)
      through *= 1 - (*layer)->List().Hides(at, 0, Count((*layer)->List()));
    if (through < 1 - kCovered) return "is covered by another screen";
  }
  return nullptr;
}

// The topmost ancestor is left out: a Button in a Panel in a Window below the root gives
// Window/Panel/Button.
std::string PathOf(const SceneObject& thing) {
  std::string path = thing.name;
  for (const SceneObject* o = thing.Parent(); o && o->Parent(); o = o->Parent()) path = o->name + "/" + path;
  return path;
}

// A plain area or button without a handler swallows taps; all others know themselves what to do.
bool Answers(const SceneObject& thing) {
  for (const auto& area : thing.GetAll<TapArea>()) {
    const TapArea& a = *area;
    // typeid compares the exact class, so anything derived from Button already counts as
    // answering.
    const bool plain = typeid(a) == typeid(TapArea) || typeid(a) == typeid(Button) || typeid(a) == typeid(Blocker);
    if (!plain || !a.click.empty() || !a.press.empty() || !a.onClick.Empty() || !a.onPress.Empty()) return true;
  }
  return false;
}

// Without the sprites nothing would cover anything.
void NeedContent() {
  static const bool built = !Content::Find("catalog.json").empty();
  if (built) return;
  std::fputs("the content is not built, which these tests look at: tools/build checked catalog\n", stderr);
  // Ends the whole test program with status 1, without destructors or the remaining tests.
  std::_Exit(1);
}
}  // namespace

Ref<Label> Eyes::Find(const std::string& words) {
  NeedContent();
  auto root = UIRoot::Current();
  if (!root) return {};
  auto labels = root->Object().GetAllInChildren<Label>();
  // Goes from the last label to the first, so that the frontmost readable one is returned. Of each
  // text only the first place where the words occur is looked at.
  for (size_t i = labels.size(); i-- > 0;)
    if (const size_t at = labels[i]->Text().find(words); at != std::string::npos)
      if (!WhatHides(*labels[i], at, at + words.size())) return labels[i];
  return {};
}

std::string Eyes::WhyNot(const std::string& words) {
  // This stays the answer when no label has the words. Each hidden match replaces it, so the last
  // one found is told.
  std::string why = "there is no " + words;
  if (auto root = UIRoot::Current())
    for (auto& label : root->Object().GetAllInChildren<Label>())
      if (const size_t at = label->Text().find(words); at != std::string::npos)
        if (const char* hides = WhatHides(*label, at, at + words.size())) why = label->Text() + " " + hides;
  return why;
}

std::string Eyes::WhyNoTap(const SceneObject& thing, glm::vec2 place) {
  if (UIPointers::Blocked()) return "the screen is blocked";
  const TapArea* taker = UIRoot::Current()->Pick(OnCanvas(thing, place));
  if (!taker) return "nothing takes it";
  // Another object of the same layer may take the tap; that is accepted as long as it answers.
  if (&LayerOf(taker->Object()) != &LayerOf(thing)) return PathOf(taker->Object()) + " lies over it";
  return Answers(taker->Object()) ? "" : PathOf(taker->Object()) + " does nothing";
}

glm::vec2 Eyes::OnCanvas(const SceneObject& object, glm::vec2 place) {
  return glm::vec2(UIRoot::Current()->Object().ToLocal(object.ToWorld(glm::vec3(place, 0))));
}
