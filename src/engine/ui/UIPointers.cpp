#include "engine/ui/UIPointers.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/ui/UIRoot.h"

namespace UIPointers {
namespace {
struct Finger {
  Ref<TapArea> pressed;
  Ref<Component> taker;  // of its drag
  bool dragged = false;
  bool meant = true;  // false: it clicks nothing
};
struct State {
  std::vector<Pointer> pointers;
  std::vector<Finger> fingers;  // side by side with them
  Ref<TapArea> chosen;
  std::vector<const void*> blockers;
  double tappedAt = -1;  // the last time that a finger went down, and where
  glm::vec2 tapped{0};
};
PerRun<State> s;

// Whoever taps twice means what was there the first time, not a button that has come under the finger since.
bool IsMeant(const TapArea* area, glm::vec2 at) {
  constexpr double kTwice = 0.45;  // seconds
  constexpr float kThere = 24;     // units
  const double before = std::exchange(s->tappedAt, Clock::Real());
  const glm::vec2 there = std::exchange(s->tapped, at);
  return !area || before + kTwice < Clock::Real() || glm::distance(at, there) > kThere || area->Since() <= before;
}

// All tap areas of an object hear what happens to it: a toggle and a button, say.
template <class F>
void Tell(const Ref<TapArea>& area, const F& what) {
  if (!area) return;
  Keep<SceneObject> object(&area->Object());
  for (const auto& a : object->GetAll<TapArea>())
    if (a && a->ActiveAndEnabled()) {
      Keep<TapArea> hold(a.get());
      Guarded("tap", [&] { what(*hold); });
    }
}

// From an object upwards; `f` returns true to stop.
template <class F>
Component* FindTaker(SceneObject* from, const F& f) {
  for (SceneObject* o = from; o; o = o->Parent())
    for (const auto& c : o->Components())
      if (auto* taker = dynamic_cast<DragTaker*>(c.get()); taker && c->ActiveAndEnabled() && f(*taker)) return c.get();
  return nullptr;
}
DragTaker* TakerOf(const Finger& f) { return dynamic_cast<DragTaker*>(f.taker.get()); }

void Press(Pointer& p, Finger& f, TapArea* over) {
  f.pressed = over;
  Choose(over);
  if (!f.pressed) return;
  FindTaker(&f.pressed->Object(), [](DragTaker& t) { return t.PressedBelow(true), false; });
  Tell(f.pressed, [&](TapArea& a) { a.Pressed(true, p); });
}

void Move(Pointer& p, Finger& f) {
  if (!f.dragged && f.pressed && glm::distance(p.at, p.begin) >= kDragBegins) {
    f.dragged = true;
    f.taker = FindTaker(&f.pressed->Object(), [&](DragTaker& t) { return t.TakeDrag(p); });
  }
  if (DragTaker* taker = TakerOf(f); taker && p.moved != glm::vec2(0)) taker->Drag(p);
}

void Release(Pointer& p, Finger& f, TapArea* over) {
  const Ref<TapArea> pressed = f.pressed, below = over;
  const bool taken = f.taker.WasSet();
  if (pressed) FindTaker(&pressed->Object(), [](DragTaker& t) { return t.PressedBelow(false), false; });
  Tell(pressed, [&](TapArea& a) { a.Pressed(false, p); });
  if (DragTaker* taker = TakerOf(f)) taker->EndDrag(p);
  if (pressed && pressed == below && !taken && f.meant) Tell(pressed, [&](TapArea& a) { a.Clicked(p); });
}

void Follow(const Input::Touch& touch, UIRoot& root) {
  auto known = std::ranges::find_if(s->pointers, [&](const Pointer& p) { return p.id == touch.id; });
  if (known == s->pointers.end()) {
    if (!touch.pressed) return;  // it went down while the interface was blocked or not there
    s->pointers.push_back({touch.id});
    s->fingers.emplace_back();
    known = s->pointers.end() - 1;
  }
  const auto i = static_cast<size_t>(known - s->pointers.begin());
  Pointer p = *known;  // handlers may change the lists
  Finger f = s->fingers[i];
  const glm::vec2 at = root.ToCanvas(touch.position);
  p.moved = touch.pressed ? glm::vec2(0) : at - p.at;
  p.at = at;
  if (touch.pressed) p.begin = at;
  TapArea* over = root.Pick(at);
  p.over = over ? &over->Object() : nullptr;
  if (touch.pressed) f.meant = IsMeant(over, at), Press(p, f, over);
  else Move(p, f);
  if (touch.released) Release(p, f, root.Pick(at));
  if (i < s->pointers.size()) s->pointers[i] = p, s->fingers[i] = f;
}

void LetGo() {  // whatever was pressed is released and clicks nothing
  for (size_t i = 0; i < s->fingers.size(); ++i) Release(s->pointers[i], s->fingers[i], nullptr);
  s->fingers.clear(), s->pointers.clear();
}

void Frame() {
  UIRoot* root = UIRoot::Current().get();
  if (!root) return;
  for (size_t i = s->pointers.size(); i-- > 0;) {  // those that were released in the last frame
    auto same = [&](const Input::Touch& t) { return t.id == s->pointers[i].id && !t.pressed; };
    if (std::ranges::none_of(Input::Touches(), same))
      s->pointers.erase(s->pointers.begin() + static_cast<long>(i)),
          s->fingers.erase(s->fingers.begin() + static_cast<long>(i));
  }
  if (Blocked()) {
    if (!s->pointers.empty()) LetGo();
    return Input::SetOverWidget(true);
  }
  Keep<UIRoot> hold(root);
  if (!Input::Touches().empty() || Input::Wheel() != 0) {
    TapArea* over = root->Pick(root->ToCanvas(Input::Position()));
    Input::SetOverWidget(over);
    if (Input::Wheel() != 0 && over) FindTaker(&over->Object(), [](DragTaker& t) { return t.Wheel(Input::Wheel()); });
  }
  for (const Input::Touch& t : Input::Touches())
    if (root->ActiveAndEnabled()) Follow(t, *root);
}
const bool hooked = (Loop::AddToPhase(Loop::Input, Frame), true);
}  // namespace

const std::vector<Pointer>& All() { return s->pointers; }
Ref<TapArea> Chosen() { return s->chosen; }

void Choose(TapArea* area) {
  if (s->chosen == area) return;
  const Ref<TapArea> before = s->chosen;
  s->chosen = area;
  if (before) before->Chosen(false);
  if (s->chosen && s->chosen == area) s->chosen->Chosen(true);
}

void Block(const void* who, bool on) {
  std::erase(s->blockers, who);
  if (on) s->blockers.push_back(who);
}
bool Blocked() { return !s->blockers.empty(); }
}  // namespace UIPointers
