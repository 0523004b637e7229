/*
 * Connects the SDL window with the engine. Pump fetches SDL's events and Take turns them into
 * calls to Input, Device and Focus; Run repeats Pump, Loop::Step and Device::Present until the
 * closed flag is set. Positions are converted both ways between SDL's window units and the
 * engine's pixels. While the device is not ready, the keyboard functions do nothing and the
 * clipboard is a plain string.
 */
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>

#include "engine/Background.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Preferences.h"

namespace Window {
namespace {
constexpr double kLongestStep = 1 / 3.;  // game time never jumps further, however long the window was dragged

// The second flag is a wish to end text input, which Pump fulfils once no event waits any more.
bool closed = false, noFieldTypes = false;
int frameRate = 60;
PerRun<Event<bool>> focus;
PerRun<std::string> copied;  // in place of the system's clipboard while there is no window

// SDL counts window units from the upper left; Input takes pixels from the lower left.
glm::vec2 Pixels(float x, float y) {
  int w = 1, h = 1;
  SDL_GetWindowSize(Device::Window(), &w, &h);
  // Example: in a window of 800 by 600 units with a screen 1600 pixels wide and no bar, the scale
  // is 2 and the point (100, 500) becomes (200, 200).
  const float scale = static_cast<float>(Screen::Width()) / static_cast<float>(w);
  return {x * scale, (static_cast<float>(h) - y) * scale - static_cast<float>(Device::Bar())};
}

Input::Key KeyOf(const SDL_Keysym& k) {
  // Letters count as keys only together with Ctrl or the GUI key (Command on a Mac); as plain text
  // they arrive through SDL_TEXTINPUT.
  bool command = k.mod & (KMOD_CTRL | KMOD_GUI);
  switch (k.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Input::Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Input::Key::Enter;
    case SDLK_BACKSPACE: return Input::Key::Backspace;
    case SDLK_DELETE: return Input::Key::Delete;
    case SDLK_LEFT: return Input::Key::Left;
    case SDLK_RIGHT: return Input::Key::Right;
    case SDLK_UP: return Input::Key::Up;
    case SDLK_DOWN: return Input::Key::Down;
    case SDLK_HOME: return Input::Key::Home;
    case SDLK_END: return Input::Key::End;
    case SDLK_TAB: return Input::Key::Tab;
    case SDLK_a: return command ? Input::Key::SelectAll : Input::Key::None;
    case SDLK_c: return command ? Input::Key::Copy : Input::Key::None;
    case SDLK_v: return command ? Input::Key::Paste : Input::Key::None;
    case SDLK_x: return command ? Input::Key::Cut : Input::Key::None;
    default: return Input::Key::None;
  }
}

void Take(const SDL_Event& e) {
  int w = 1, h = 1;
  switch (e.type) {
    case SDL_QUIT: closed = true; break;
    case SDL_WINDOWEVENT:
      if (e.window.event == SDL_WINDOWEVENT_EXPOSED) Device::PresentAgain();
      if (e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Focus()(true);
      if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Focus()(false);
      if (e.window.event != SDL_WINDOWEVENT_SIZE_CHANGED) break;
      // The drawable's size is in pixels and can differ from the window's units on dense displays.
      // At least 1 is passed on, so no later division meets a zero from here.
      SDL_GL_GetDrawableSize(Device::Window(), &w, &h);
      Device::SetSize(std::max(1, w), std::max(1, h));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (e.button.which == SDL_TOUCH_MOUSEID) break;  // fingers come as fingers
      glm::vec2 at = Pixels(static_cast<float>(e.button.x), static_cast<float>(e.button.y));
      bool down = e.type == SDL_MOUSEBUTTONDOWN;
      if (e.button.button == SDL_BUTTON_RIGHT) Input::SetSecondButton(down);
      if (e.button.button == SDL_BUTTON_LEFT) down ? Input::Down(0, at) : Input::Up(0, at);
      break;
    }
    case SDL_MOUSEMOTION:
      if (e.motion.which != SDL_TOUCH_MOUSEID)
        Input::Move(0, Pixels(static_cast<float>(e.motion.x), static_cast<float>(e.motion.y)));
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: {
      // SDL gives finger positions as fractions of the window, so they are first made window
      // units, which Pixels expects.
      SDL_GetWindowSize(Device::Window(), &w, &h);
      const glm::vec2 at = Pixels(e.tfinger.x * static_cast<float>(w), e.tfinger.y * static_cast<float>(h));
      int64_t id = e.tfinger.fingerId + 1;  // 0 is the mouse
      e.type == SDL_FINGERDOWN ? Input::Down(id, at) : e.type == SDL_FINGERUP ? Input::Up(id, at) : Input::Move(id, at);
      break;
    }
    case SDL_MOUSEWHEEL: Input::Scroll(e.wheel.preciseY); break;
    case SDL_KEYDOWN:
      if (auto key = KeyOf(e.key.keysym); key != Input::Key::None) Input::Press(key);
      break;
    case SDL_TEXTINPUT: Input::Type(e.text.text); break;
    case SDL_TEXTEDITING: Input::Compose(e.edit.text); break;
    default: break;
  }
}
}  // namespace

void Pump() {
  const auto leavesField = [](const SDL_Event& e) {
    return e.type == SDL_KEYDOWN &&
           (KeyOf(e.key.keysym) == Input::Key::Tab || KeyOf(e.key.keysym) == Input::Key::Enter);
  };
  SDL_Event e;
  // After Tab or Enter the remaining events stay in SDL's queue for the next call. That early
  // return also passes over the end of text input below, which then waits for a call that empties
  // the queue.
  while (SDL_PollEvent(&e)) {
    Take(e);
    if (leavesField(e)) return;  // what follows is for the next field, which takes it in the next frame
  }
  if (std::exchange(noFieldTypes, false)) SDL_StopTextInput();  // it throws away letters that still wait
}
void Close() { closed = true; }
Event<bool>& Focus() { return *focus; }
void SetFrameRate(int frames) { frameRate = std::max(0, frames); }
void ShowKeyboard(bool on) {
  if (!Device::Ready()) return;
  // Only noted here. When one field hides the keyboard and the next shows it before Pump gets to
  // it, the wish is taken back and text input runs on without a break.
  noFieldTypes = !on;
  if (on) SDL_StartTextInput();
}

bool KeyboardShown() { return Device::Ready() && SDL_IsScreenKeyboardShown(Device::Window()); }

void PlaceComposing(glm::vec2 low, glm::vec2 high) {
  if (!Device::Ready()) return;
  int w = 1, h = 1;
  SDL_GetWindowSize(Device::Window(), &w, &h);
  // The way back from Pixels: the bar is added first, then pixels are scaled to window units.
  const float scale = static_cast<float>(w) / static_cast<float>(Screen::Width());
  const glm::vec2 bar(0, Device::Bar());
  const glm::ivec2 from((low + bar) * scale), to((high + bar) * scale);
  // SDL's rectangle starts at its upper edge, so the high corner gives y: in a window 600 units
  // high, a high y of 100 units becomes 500.
  const SDL_Rect rect{from.x, h - to.y, to.x - from.x, to.y - from.y};
  SDL_SetTextInputRect(&rect);
}

std::string Clipboard() {
  if (!Device::Ready()) return *copied;
  char* text = SDL_GetClipboardText();
  // Copied before SDL_free, since SDL leaves the returned text to the caller.
  std::string got = text ? text : "";
  SDL_free(text);
  return got;
}
void SetClipboard(const std::string& text) {
  if (Device::Ready()) SDL_SetClipboardText(text.c_str());
  else *copied = text;
}

void Run() {
  background::framesGoOn = true;
  const double tick = 1. / static_cast<double>(SDL_GetPerformanceFrequency());
  Uint64 last = SDL_GetPerformanceCounter();
  // Reset here, so Run can be called again after a window was closed; a Close from before the call
  // does not count.
  closed = false;
  while (!closed) {
    Pump();
    Uint64 now = SDL_GetPerformanceCounter();
    Loop::Step(static_cast<double>(now - last) * tick, kLongestStep);
    // The time read before the step, not a new reading, so what Step, Present and the delay take
    // is part of the next step.
    last = now;
    const bool shown = Device::Present();
    if (shown && frameRate <= 0) continue;  // the display has kept the time
    // Waits out the rest of the frame. At 60 frames a second, after 6 ms of work, about 10.7 ms
    // are left and 10 are slept. With the rate left to the display but nothing shown, 60 applies,
    // or the loop would spin.
    double left = 1. / (frameRate > 0 ? frameRate : 60) - static_cast<double>(SDL_GetPerformanceCounter() - now) * tick;
    if (left > 0.001) SDL_Delay(static_cast<Uint32>(left * 1000));
  }
  background::framesGoOn = false;
  Preferences::Save();  // what was set in the last second
}
}  // namespace Window
