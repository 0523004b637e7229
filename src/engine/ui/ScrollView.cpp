/*
 * Scrolls by moving its own object one way and the panel's clip offset the other, so the window
 * stands still while the content passes through it. Drags move it at once and leave a speed; wheel
 * steps and smooth calls leave a distance to glide. LateUpdate turns both into movement, draws the
 * content back to its edges and then refreshes the bar or the end marks. Each of these movements
 * ends in MoveBy, which keeps position and offset in step.
 */
#include "engine/ui/ScrollView.h"

#include "engine/Clock.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/UIPointers.h"

namespace {
COMPONENT(ScrollView, TapArea::DescribeArea(a); a("size", &ScrollView::SetSize), a("way", &ScrollView::way),
                                                a("edges", &ScrollView::SetEdges), a("depth", &ScrollView::SetDepth),
                                                a("bar", &ScrollView::bar), a("padding", &ScrollView::padding));
COMPONENT(DragLink, a("to", &DragLink::to));

constexpr float kSlowdown = 3.5f;  // the speed left after a second is e to the minus this
constexpr float kSpring = 14;      // the same for the way back to the content's edge, and for gliding
constexpr float kBeyond = .4f;     // how far a finger moves the content beyond its edge
constexpr float kStands = 12;      // units per second below which it stands
constexpr float kWheelStep = 60;   // units
constexpr float kEndInSight = 1;   // units

constexpr float kBarGap = 2, kBarEnds = 15, kShortestThumb = 24;  // units
constexpr int kBarDepth = 1000;

constexpr float kMoreInset = 13, kMoreHidden = 10;  // units: from the edge, and hidden before it is worth a mark
constexpr float kHolds = 40;                        // a lower or narrower view holds no marks

// Of a view without a bar: marks at the ends beyond which it goes on.
class ScrollEnds : public ScrollBar {
 public:
  void Show(const Box& view, float before, float after, bool across) {
    const bool less = before > kMoreHidden, more = after > kMoreHidden;
    // Centred on the view, so that Mark can measure from the middle.
    Object().SetLocalPosition(glm::vec3(view.Center(), 0));
    SetSize({view.Width(), view.Height()});
    if (less == less_ && more == more_) return;
    less_ = less, more_ = more, across_ = across;
    Changed();
  }
  void Paint(Painter& p) override {
    if (less_) Mark(p, across_ ? "more_left" : "more_up", across_ ? glm::vec2(-1, 0) : glm::vec2(0, 1));
    if (more_) Mark(p, across_ ? "more_right" : "more_down", across_ ? glm::vec2(1, 0) : glm::vec2(0, -1));
  }

 private:
  void Mark(Painter& p, const char* name, glm::vec2 side) const {
    const AtlasSprite* mark = Atlas::Find(name);
    if (!mark) return;
    // `side` is zero on one axis, so the mark is centred there; in a view 300 high the upper one
    // sits 137 above the middle.
    const glm::vec2 at = side * (Size() / 2.f - kMoreInset), half = mark->size / 2.f;
    p.Draw(*mark, {at.x - half.x, at.y - half.y, at.x + half.x, at.y + half.y}, Tint());
  }
  bool less_ = false, more_ = false, across_ = false;
};

void ShowEnds(Ref<ScrollBar>& ends, SceneObject& scrolled, const Box& view, const Box& c, bool across) {
  // Both are the units hidden at an end, negative where the content stops short of it: a content
  // top at 130 over a view top at 100 gives 30.
  const float before = across ? view.left - c.left : c.top - view.top;
  const float after = across ? c.right - view.right : view.bottom - c.bottom;
  if (!ends) {
    // Made only once there is something to mark; afterwards it stays and Show switches the marks.
    if (std::max(before, after) <= kMoreHidden || std::min(view.Width(), view.Height()) < kHolds) return;
    ends = SceneObject::Create("ScrollEnds", &scrolled)->Add<ScrollEnds>();
    ends->SetDepth(kBarDepth);
  }
  // The cast counts on `ends` having been made above, so no other kind of ScrollBar may be passed
  // in.
  static_cast<ScrollEnds&>(*ends).Show(view, before, after, across);
}

// The part of a value left after this frame. Being exponential, it makes two short frames slow
// things as much as one of their joint length.
float Kept(float rate) { return std::exp(-rate * Clock::RealDelta()); }
}  // namespace

bool FromText(std::string_view text, ScrollView::Way& way) {
  if (text == "vertical") way = ScrollView::Vertical;
  else if (text == "horizontal") way = ScrollView::Horizontal;
  else if (text == "both") way = ScrollView::Both;
  else return false;
  return true;
}

glm::vec2 ScrollView::Along(glm::vec2 v) const { return {way == Vertical ? 0 : v.x, way == Horizontal ? 0 : v.y}; }

// Without a clip region this is a default Box.
Box ScrollView::Area() const { return GetPanel()->Clip().value_or(Box{}); }

// Measured anew only when something in it changed: moving all of it changes no child.
Box ScrollView::Content() const {
  uint64_t now = 1;
  // Mixes ids and versions in the order of the children, so that a child added, removed, reordered
  // or changed gives a new number and a new measurement.
  for (const auto& child : Object().Children())
    if (IsContent(*child)) now = now * 1099511628211u + (static_cast<uint64_t>(child->Id()) << 32) + child->Version();
  if (now != measured_) {
    measured_ = now;
    content_.reset();
    for (const auto& child : Object().Children())
      if (auto box = IsContent(*child) ? BoundsOf(*child) : std::nullopt) content_ = Around(content_, *box);
  }
  // With nothing inside, the content counts as the view itself, so nothing lies past an edge or is
  // hidden.
  if (!content_) return Area();
  const Box& c = *content_;
  return {c.left - padding.x, c.bottom - padding.y, c.right + padding.x, c.top + padding.y};
}

void ScrollView::MoveBy(glm::vec2 by) {
  by = Along(by);
  if (by == glm::vec2(0)) return;
  // `by` is in the object's own units, while its position is in its parent's, hence the scale. At
  // scale 2, moving by 10 adds 20 to the position and takes 10 off the offset, which cancel out
  // for the window.
  Object().SetLocalPosition(Object().LocalPosition() + glm::vec3(by * glm::vec2(Object().LocalScale()), 0));
  GetPanel()->SetClipOffset(GetPanel()->ClipOffset() - by);
}

void ScrollView::Stop() { speed_ = glide_ = glm::vec2(0); }

void ScrollView::GlideBy(glm::vec2 by) {
  Stop();
  glide_ = Along(by);
}

// The way the content must move to be back at its edges, zero when it is in place. Content smaller
// than the view is held at the left and top. With a view from -100 to 100 and content from -80 to
// 320, x is -20.
glm::vec2 ScrollView::PastEdges() const {
  const Box view = Area(), c = Content();
  glm::vec2 by(0);
  if (c.Width() <= view.Width() || c.left > view.left) by.x = view.left - c.left;
  else if (c.right < view.right) by.x = view.right - c.right;
  if (c.Height() <= view.Height() || c.top < view.top) by.y = view.top - c.top;
  else if (c.bottom > view.bottom) by.y = view.bottom - c.bottom;
  return Along(by);
}

bool ScrollView::AtEnd() const {
  const Box view = Area(), c = Content();
  return way == Horizontal ? c.right <= view.right + kEndInSight : c.bottom >= view.bottom - kEndInSight;
}

void ScrollView::ResetPosition() {
  // Arrangements place their children first, otherwise the content would be measured at outdated
  // places.
  for (const auto& below : Object().GetAllInChildren<Arrangement>()) below->Settle();
  Stop();
  const Box view = Area(), c = Content();
  MoveBy({view.left - c.left, view.top - c.top});
  ShowBar();
}

float ScrollView::Value() const {
  const Box view = Area(), c = Content();
  const bool across = way == Horizontal;
  const float hidden = across ? c.Width() - view.Width() : c.Height() - view.Height();
  if (hidden <= 0) return 0;
  // Content 500 high in a view of 200 hides 300; with 75 of them above the view the value is .25.
  return std::clamp((across ? view.left - c.left : c.top - view.top) / hidden, 0.f, 1.f);
}

void ScrollView::SetValue(float value) {
  // The distance below is counted from the start, so the content has to be there first.
  ResetPosition();
  const Box view = Area(), c = Content();
  // Content goes left or up to show what follows, hence the minus for x only.
  MoveBy(glm::vec2(-std::max(0.f, c.Width() - view.Width()), std::max(0.f, c.Height() - view.Height())) *
         std::clamp(value, 0.f, 1.f));
  ShowBar();
}

void ScrollView::ScrollTo(const SceneObject& child, bool smoothly) {
  const auto found = BoundsOf(child);
  // Something without bounds or outside this view is ignored.
  if (!found || !child.IsUnder(&Object())) return;
  const glm::vec3 parent = Object().ToLocal(child.Parent()->Position());
  const Box view = Area();
  auto needed = [](float low, float high, float viewLow, float viewHigh) {
    // The shortest way into sight: in a view from 0 to 100, a child from 120 to 150 needs -50.
    // When it sticks out at both ends, the lower one wins.
    return low < viewLow ? viewLow - low : high > viewHigh ? viewHigh - high : 0;
  };
  const glm::vec2 by{needed(found->left + parent.x, found->right + parent.x, view.left, view.right),
                     needed(found->bottom + parent.y, found->top + parent.y, view.bottom, view.top)};
  smoothly ? GlideBy(by) : MoveBy(by);
}

// --- The finger

bool ScrollView::TakeDrag(const Pointer& p) {
  const glm::vec2 moved = glm::abs(p.at - p.begin);
  // A drag mostly across the view's way is refused: (30, 10) does not scroll a vertical view. An
  // even diagonal is accepted.
  if ((way == Vertical && moved.x > moved.y) || (way == Horizontal && moved.y > moved.x)) return false;
  Stop();
  dragged_ = true;
  onDragStarted();
  return true;
}

void ScrollView::Drag(const Pointer& p) {
  // Divided by the scale because MoveBy multiplies by it, which keeps the content under the
  // finger.
  glm::vec2 by = Along(p.moved) / glm::vec2(Object().LocalScale());
  const glm::vec2 past = PastEdges();
  for (int i = 0; i < 2; ++i)
    if (past[i] * by[i] < 0) by[i] *= kBeyond;  // it is pulled further out
  MoveBy(by);
  // Blending in the newest speed by .6 evens out jerky frames; a frame of no length would divide
  // by zero.
  if (Clock::RealDelta() > 0) speed_ = glm::mix(speed_, by / Clock::RealDelta(), .6f);
}

void ScrollView::EndDrag(const Pointer&) {
  dragged_ = false;
  onDragFinished();
}

void ScrollView::PressedBelow(bool down) {
  held_ = down;
  if (down) Stop();
}

bool ScrollView::Wheel(float steps) {
  const Box view = Area(), c = Content();
  const glm::vec2 room = Along({c.Width() - view.Width(), c.Height() - view.Height()});
  // False when everything fits, and then nothing moves.
  if (room.x <= 0 && room.y <= 0) return false;
  const float by = steps * kWheelStep;
  // The sum is formed before GlideBy clears glide_, so the remaining distance is kept.
  GlideBy(glide_ + (way == Horizontal ? glm::vec2(by, 0) : glm::vec2(0, -by)));  // quick steps add up
  return true;
}

// --- Going on by itself

void ScrollView::Slide() {
  const glm::vec2 past = PastEdges();
  // Takes a share of the glide and leaves the rest for later frames, so the whole distance is
  // covered: at .016 s, 60 gives about 12 now and 48 remain.
  glm::vec2 by = speed_ * Clock::RealDelta() + glide_ * (1 - Kept(kSpring));
  glide_ *= Kept(kSpring);
  speed_ *= Kept(kSlowdown);
  for (int i = 0; i < 2; ++i)
    if (std::abs(past[i]) > .01f) {  // the way back counts alone
      by[i] = std::abs(past[i]) < .5f ? past[i] : past[i] * (1 - Kept(kSpring));
      speed_[i] = glide_[i] = 0;
    }
  if (std::abs(speed_.x) + std::abs(speed_.y) < kStands) speed_ = glm::vec2(0);
  // The remainder of a glide is added at once, so it ends exactly where it was meant to.
  if (std::abs(glide_.x) + std::abs(glide_.y) < .5f) by += std::exchange(glide_, glm::vec2(0));
  if (by == glm::vec2(0)) {
    // moving_ makes onStopped fire once for each movement, not in every idle frame.
    if (std::exchange(moving_, false)) onStopped();
    return;
  }
  moving_ = true;
  MoveBy(by);
  onMomentumMove();
}

void ScrollView::LateUpdate() {
  // While held it stands still; with no pointers left it slides again even if held_ is still set.
  if (dragged_) speed_ *= Kept(kSpring);  // a finger that rests before it lets go throws nothing
  else if (!held_ || UIPointers::All().empty()) Slide();
  ShowBar();
}

// --- The bar

void ScrollView::ShowBar() {
  if (bar.empty()) {
    // A view that scrolls both ways and names no bar shows neither bar nor marks.
    if (way != Both) ShowEnds(bar_, Object(), Area(), Content(), way == Horizontal);
    return;
  }
  if (!bar_) {
    bar_ = SceneObject::Create("ScrollBar", &Object())->Add<ScrollBar>();
    bar_->SetTrack(bar);
    bar_->SetDepth(kBarDepth);
  }
  const Box view = Area(), c = Content();
  // The share in sight, 200 of 500 being .4, sets the thumb's length.
  bar_->Show(view, Value(), way == Horizontal ? view.Width() / c.Width() : view.Height() / c.Height());
}

void ScrollBar::SetTrack(std::string_view sprite) {
  track_ = sprite;
  // Puts the rest of the track's name behind the thumb's: "scroll_wide" gives "scroll_thumb_wide".
  // The minimum keeps substr from throwing on a name shorter than "scroll".
  thumb_ = "scroll_thumb" + track_.substr(std::min(track_.size(), std::string_view("scroll").size()));
}

// It lies inside the view's edge: at the right, or at the bottom when its sprite is wide.
void ScrollBar::Show(const Box& view, float value, float part) {
  const AtlasSprite* track = Atlas::Find(track_);
  if (!track) return;
  const bool upright = track->size.y > track->size.x;
  const float thin = upright ? track->size.x : track->size.y;
  const glm::vec2 middle = view.Center();
  const glm::vec3 at = upright ? glm::vec3(view.right - kBarGap - thin / 2, middle.y, 0)
                               : glm::vec3(middle.x, view.bottom + kBarGap + thin / 2, 0);
  if (at != Object().LocalPosition()) Object().SetLocalPosition(at);
  SetSize(upright ? glm::vec2(thin, view.Height() - 2 * kBarEnds) : glm::vec2(view.Width() - 2 * kBarEnds, thin));
  if (value == value_ && part == part_) return;
  value_ = value, part_ = part;
  Changed();
}

void ScrollBar::Paint(Painter& p) {
  const AtlasSprite *track = Atlas::Find(track_), *thumb = Atlas::Find(thumb_);
  if (part_ >= 1 || !track || !thumb) return;  // everything is in sight
  const Box box = GetBox();
  p.Draw(*track, box, Tint());
  const bool upright = box.Height() > box.Width();
  const float length = upright ? box.Height() : box.Width(), size = std::max(length * part_, kShortestThumb);
  // Only the track's free part is travelled, so value 1 ends flush: of 270 with a part of .05 the
  // thumb takes 24 instead of 13.5 and moves by up to 246.
  const float from = (length - size) * value_;
  p.Draw(*thumb,
         upright ? Box{box.left, box.top - from - size, box.right, box.top - from}
                 : Box{box.left + from, box.bottom, box.left + from + size, box.top},
         Tint());
}

Ref<ScrollView> DragLink::Find() {
  if (scrollView) return scrollView;
  // A named object found nearby decides, even if it has no ScrollView; otherwise the search goes
  // up from the parent. A view once found is kept, and a failed search is repeated at the next
  // call.
  if (SceneObject* named = Nearby(Object(), to)) scrollView = named->Get<ScrollView>();
  else if (Object().Parent()) scrollView = Object().Parent()->GetInParents<ScrollView>();
  return scrollView;
}
