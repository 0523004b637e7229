#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <string>
#include <vector>

// What fingers, mouse and keyboard do, readable in every phase of a frame. Positions are screen pixels from the lower
// left. A press and its release never fall into the same frame, however quick the tap was.
namespace Input {
struct Touch {
  int64_t id = 0;                   // the mouse is 0
  glm::vec2 position{0}, moved{0};  // `moved` since the last frame
  bool pressed = false, held = false, released = false;
};
const std::vector<Touch>& Touches();  // the first one that came first; released ones for their last frame
int TouchCount();                     // still down

// The first touch, as most code wants it.
bool Pressed();
bool Held();
bool Released();
glm::vec2 Position();  // where it is, or the mouse pointer
float Wheel();         // this frame's steps, up is positive
bool SecondButton();   // the mouse's right button is held

enum class Key {
  None,
  Back,
  Enter,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Tab,
  SelectAll,
  Copy,
  Paste,
  Cut
};
bool KeyPressed(Key key);        // in this frame; the keyboard's Escape and a phone's back button are Back
const std::vector<Key>& Keys();  // all of this frame, in order
const std::string& Typed();      // text entered in this frame, composed Chinese too
const std::string& Composing();  // text that is still being composed: shown, but not yet entered

bool OverWidget();  // the pointer is over a widget: set by whoever picks widgets
void SetOverWidget(bool over);

// Fed by the window, or by a test.
void Down(int64_t id, glm::vec2 position);
void Move(int64_t id, glm::vec2 position);
void Up(int64_t id, glm::vec2 position);
void Press(Key key);
void Type(const std::string& text);
void Compose(const std::string& text);
void Scroll(float steps);
void SetSecondButton(bool held);
}  // namespace Input
