/*
 * Collects raw input between frames and presents it as a state that holds still during a frame.
 * Down, Move and Up queue events, while keys, typed text and wheel steps gather in the next...
 * members; Frame then makes them current at the start of the input phase. The second button, the
 * text being composed and the widget flag skip this and change at once.
 */
#include "engine/Input.h"

#include <algorithm>
#include <deque>

#include "engine/Loop.h"
#include "engine/PerRun.h"

namespace Input {
namespace {
struct Event {
  enum Kind { Down, Move, Up } kind;
  int64_t id;
  glm::vec2 position;
};
struct State {
  std::deque<Event> events;
  std::vector<Touch> touches;
  glm::vec2 pointer{0};
  std::vector<Key> keys, nextKeys;
  std::string typed, nextTyped, composing;
  float wheel = 0, nextWheel = 0;
  bool second = false, over = false;
};
PerRun<State> s;

Touch* Find(int64_t id) {
  // Skips a released touch, which stays in the list until the next frame; Apply's check on a press
  // still counts it, so an id appears only once.
  for (auto& t : s->touches)
    if (t.id == id && !t.released) return &t;
  return nullptr;
}

// False when this event must wait for the next frame, as its touch began or ended in this one: whatever the finger does
// afterwards, in its first frame it is where it was put down. A press also waits for the field that it leaves to take what
// was typed.
bool Apply(const Event& e) {
  Touch* t = Find(e.id);
  if (e.kind == Event::Down) {
    if (!s->typed.empty() || std::ranges::count(s->touches, e.id, &Touch::id)) return false;
    s->touches.push_back({e.id, e.position, glm::vec2(0), true, true, false});
  } else if (t) {
    // A tap whose press and release arrive together is thus spread over two frames: pressed in the
    // first, released in the second.
    if (t->pressed) return false;
    // Adds up, as several moves can fall into one frame: 3 and then 4 pixels make 7.
    t->moved += e.position - t->position;
    t->position = e.position;
    if (e.kind == Event::Up) t->released = true, t->held = false;
  }
  // Also reached by a move without a touch, such as a mouse with no button down.
  s->pointer = e.position;
  return true;
}

void Frame() {
  // Touches released in the last frame have been seen for one whole frame and go now. Typed text
  // is swapped in before the events run, because Apply looks at it. The first event that must wait
  // holds back those behind it, which keeps their order.
  std::erase_if(s->touches, [](const Touch& t) { return t.released; });
  for (auto& t : s->touches) t.pressed = false, t.moved = glm::vec2(0);
  s->keys.clear(), std::swap(s->keys, s->nextKeys);
  s->typed.clear(), std::swap(s->typed, s->nextTyped);
  while (!s->events.empty() && Apply(s->events.front())) s->events.pop_front();
  s->wheel = std::exchange(s->nextWheel, 0.f);
}
const bool hooked = (Loop::AddToPhase(Loop::Input, Frame, -100), true);
}  // namespace

const std::vector<Touch>& Touches() { return s->touches; }
int TouchCount() {
  return static_cast<int>(std::count_if(s->touches.begin(), s->touches.end(), [](const Touch& t) { return t.held; }));
}
bool Pressed() { return !s->touches.empty() && s->touches[0].pressed; }
bool Held() { return !s->touches.empty() && s->touches[0].held; }
bool Released() { return !s->touches.empty() && s->touches[0].released; }
// A touch still counts in the frame of its release; after that the last known pointer position
// takes over.
glm::vec2 Position() { return s->touches.empty() ? s->pointer : s->touches[0].position; }
float Wheel() { return s->wheel; }
bool SecondButton() { return s->second; }
bool KeyPressed(Key key) { return std::find(s->keys.begin(), s->keys.end(), key) != s->keys.end(); }
const std::vector<Key>& Keys() { return s->keys; }
const std::string& Typed() { return s->typed; }
const std::string& Composing() { return s->composing; }
bool OverWidget() { return s->over; }
void SetOverWidget(bool over) { s->over = over; }

void Down(int64_t id, glm::vec2 p) { s->events.push_back({Event::Down, id, p}); }
void Move(int64_t id, glm::vec2 p) { s->events.push_back({Event::Move, id, p}); }
void Up(int64_t id, glm::vec2 p) { s->events.push_back({Event::Up, id, p}); }
void Press(Key key) { s->nextKeys.push_back(key); }
void Type(const std::string& text) {
  s->nextTyped += text;
  // Finished text replaces what was being composed.
  s->composing.clear();
}
void Compose(const std::string& text) { s->composing = text; }
void Scroll(float steps) { s->nextWheel += steps; }
void SetSecondButton(bool held) { s->second = held; }
}  // namespace Input
