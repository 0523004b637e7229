#include "ui/TallPage.h"

#include <algorithm>
#include <ranges>

#include "engine/ui/Arrangement.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UITexture.h"
#include "ui/Frames.h"

namespace {
constexpr float kTop = 150, kBottom = -200;  // what reaches beyond these keeps to the page's upper or lower edge …
constexpr float kLow = 250;                  // … unless it is higher than this
constexpr float kGroup = 200;                // a group that is not higher moves as a whole
constexpr float kPaper = 270;                // a frame that is higher is the paper of a column
constexpr float kRim = 10;                   // shadows and red points reach over to what does not belong together
constexpr float kSide = 370;                 // so far from the middle stand the bookmarks

// The part of a page that gives way: what lies above goes up, what lies below goes down, by half of what is added.
struct Span {
  float bottom = kBottom, top = kTop;
  float Share(float y) const { return std::clamp((y - bottom) / (top - bottom), 0.f, 1.f) - .5f; }
  float Share(const Box& box) const {
    const bool low = box.bottom <= bottom, high = box.top >= top;
    return low != high && box.Height() <= kLow ? (high ? .5f : -.5f) : Share(box.Center().y);
  }
};

Box Moved(const Box& b, glm::vec2 by) { return {b.left + by.x, b.bottom + by.y, b.right + by.x, b.top + by.y}; }
bool Holds(const Box& b, glm::vec2 p) { return p.x > b.left && p.x < b.right && p.y > b.bottom && p.y < b.top; }
bool Meet(const Box& a, const Box& b, float by = 0) {
  return a.left + by < b.right && b.left + by < a.right && a.bottom + by < b.top && b.bottom + by < a.top;
}

bool IsList(const SceneObject& o) {
  auto view = o.Get<ScrollView>();
  return view && view->way == ScrollView::Vertical;
}
// A frame, or a window onto something larger.
bool Stretches(const SceneObject& o) {
  if (auto panel = o.Get<Panel>(); panel && panel->Clip() && !o.Get<ScrollView>()) return true;
  auto sprite = o.Get<Sprite>();
  const AtlasSprite* picture = sprite ? Atlas::Find(sprite->Name()) : nullptr;
  return picture && picture->Stretches();
}

// Of a thing with all that is on it, in its parent's space, also while it is switched off.
Box RoomOf(const SceneObject& o) {
  const glm::vec2 at = o.LocalPosition();
  if (auto label = o.Get<Label>(); label && label->Widget::Size().y > 0) {  // its text may come later
    const glm::vec2 size = label->Widget::Size(), corner = at - size * label->Pivot();
    return {corner.x, corner.y, corner.x + size.x, corner.y + size.y};
  }
  std::optional<Box> box = BoundsOf(o);
  if (box) return *box;
  if (auto panel = o.Get<Panel>()) box = panel->Clip();
  if (auto widget = o.Get<Widget>(); widget && !box) box = widget->GetBox();
  if (auto below = ContentOf(o); below && !o.Get<ScrollView>()) box = Around(box, *below);
  return box ? Moved(*box, at) : Box{at.x, at.y, at.x, at.y};
}
}  // namespace

// Finds out what each thing on a page does when the page becomes higher.
class PageReader {
 public:
  PageReader(const SceneObject& page, int frame, std::vector<TallPage::Part>& parts) : page_(page), parts_(parts) {
    FindLists(page, {0, 0});
    Read(page, {0, 0}, 0, frame);
  }

 private:
  struct Thing {
    SceneObject* object;
    glm::vec2 at;
    Box box;
    int group;  // what touches stays together
  };
  struct List {
    const SceneObject* object;
    Box box;
  };

  void FindLists(const SceneObject& parent, glm::vec2 at) {
    for (const auto& child : parent.Children()) {
      if (child->Get<WindowFrame>()) continue;
      if (IsList(*child)) lists_.push_back({child.get(), Moved(RoomOf(*child), at)});
      else if (!child->Get<ScrollView>()) FindLists(*child, at + glm::vec2(child->LocalPosition()));
    }
  }
  bool HasList(const SceneObject& o) const {
    return std::ranges::any_of(lists_, [&](const List& l) { return l.object == &o || l.object->IsUnder(&o); });
  }

  // The lists over or under a thing: those of its own tab, or of all tabs if it stands over them.
  std::optional<Span> ListsInColumn(const SceneObject& o, const Box& box) const {
    for (const SceneObject* around = o.Parent(); around; around = around->Parent()) {
      if (around == &page_ && o.Parent() != &page_) return {};
      std::optional<Span> span;
      for (const List& l : lists_) {
        if (l.box.left + kRim >= box.right || l.box.right <= box.left + kRim || !l.object->IsUnder(around)) continue;
        span = span ? Span{std::min(span->bottom, l.box.bottom), std::max(span->top, l.box.top)}
                    : Span{l.box.bottom, l.box.top};
      }
      if (span) return span;
    }
    return {};
  }

  // A frame around a picture is none.
  static bool IsPaper(const Thing& t, const std::vector<Thing>& all) {
    auto fills = [&](const Thing& o) {
      return (o.object->Get<UITexture>() || o.object->Get<Sprite>()) && !Stretches(*o.object) &&
             o.box.Height() > .8f * t.box.Height() && o.box.Width() > .8f * t.box.Width() && Meet(o.box, t.box);
    };
    return t.box.Height() >= kPaper && Stretches(*t.object) && std::ranges::none_of(all, fills);
  }
  bool IsContainer(const SceneObject& o, const Box& box) const {
    if (HasList(o)) return true;
    return !o.Get<Widget>() && !o.Get<ScrollView>() && !o.Get<Arrangement>() && box.Height() > kGroup;
  }

  // `moved` is what the parent does already.
  void Read(const SceneObject& parent, glm::vec2 at, float moved, int from = 0) {
    std::vector<Thing> things, whole;
    for (const auto& child : parent.Children() | std::views::drop(from))
      if (!child->Get<WindowFrame>())
        things.push_back({child.get(), at + glm::vec2(child->LocalPosition()), Moved(RoomOf(*child), at), 0});
    for (const Thing& t : things) {
      if (IsList(*t.object) || IsPaper(t, things)) Stretch(t, moved);
      else if (IsContainer(*t.object, t.box)) Read(*t.object, t.at, moved);
      else whole.push_back(t);
    }
    Group(whole);
    for (const Thing& t : whole) {
      Box all = t.box;
      for (const Thing& o : whole)
        if (o.group == t.group) all = Around(all, o.box);
      if (const float share = IsBookmark(t) ? .5f : ShareOf(*t.object, all); share != moved)
        parts_.push_back({t.object, share - moved, 0});
    }
  }

  // A paper that lies on another one grows at least like it.
  Span SpanOf(const Thing& t) const {
    if (auto lists = ListsInColumn(*t.object, t.box)) return *lists;
    for (const auto& [paper, span] : papers_ | std::views::reverse)
      if (Holds(paper, t.box.Center())) return {std::max(span.bottom, kBottom), std::min(span.top, kTop)};
    return {};
  }
  void Stretch(const Thing& t, float moved) {
    const Span span = SpanOf(t);
    papers_.push_back({t.box, span});
    const float top = span.Share(t.box.top), bottom = span.Share(t.box.bottom);
    const float moves = bottom + (top - bottom) * (t.at.y - t.box.bottom) / t.box.Height();
    parts_.push_back({t.object, moves - moved, top - bottom});
    if (!IsList(*t.object)) Read(*t.object, t.at, moves);
  }

  static bool Touch(const Thing& a, const Thing& b) {
    return Meet(a.box, b.box, kRim) || IsCaption(a, b) || IsCaption(b, a);
  }
  static bool IsCaption(const Thing& t, const Thing& picture) {
    constexpr float kNear = 16;
    const Box& p = picture.box;
    return picture.object->Get<UITexture>() && p.Height() > kGroup / 2 &&
           Holds({p.left, p.bottom - kNear, p.right, p.top}, {t.box.Center().x, t.box.top});
  }
  static void Group(std::vector<Thing>& things) {
    for (size_t i = 0; i < things.size(); ++i) {
      things[i].group = static_cast<int>(i);
      if (!things[i].object->ActiveSelf()) continue;
      for (size_t j = 0; j < i; ++j)
        if (things[j].object->ActiveSelf() && Touch(things[i], things[j]))
          for (const int old = things[j].group; Thing & t : things)
            if (t.group == old) t.group = static_cast<int>(i);
    }
  }

  static bool IsBookmark(const Thing& t) {
    return std::abs(t.box.Center().x) > kSide && t.object->GetInChildren<Toggle>(Hidden::Include);
  }
  float ShareOf(const SceneObject& o, const Box& box) const {
    if (auto lists = ListsInColumn(o, box)) return lists->Share(box);
    return o.Get<Grid>() ? 0 : Span{}.Share(box);
  }

  const SceneObject& page_;
  std::vector<TallPage::Part>& parts_;
  std::vector<List> lists_;
  std::vector<std::pair<Box, Span>> papers_;
};

static bool HasPaper(const SceneObject& page) {
  return std::ranges::any_of(page.GetAllInChildren<Sprite>(Hidden::Include),
                             [](const auto& sprite) { return sprite->Name() == "panel_sheet"; });
}

void TallPage::Fit(SceneObject& page, int frame, float canvasHeight) {
  const float more = canvasHeight - height_;
  if (more == 0) return;
  height_ = canvasHeight;
  if (parts_.empty() && HasPaper(page)) PageReader(page, frame, parts_);
  for (const Part& part : parts_) {
    if (!part.object) continue;
    part.object->SetLocalPosition(part.object->LocalPosition() + glm::vec3(0, part.moves * more, 0));
    if (part.grows == 0) continue;
    const glm::vec2 by(0, part.grows * more);
    if (auto panel = part.object->Get<Panel>()) panel->SetClipSize(panel->ClipSize() + by);
    else if (auto widget = part.object->Get<Widget>()) widget->SetSize(widget->Size() + by);
  }
}
