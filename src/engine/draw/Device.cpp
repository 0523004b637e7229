#include "engine/draw/Device.h"

#include <malloc.h>
#include <SDL.h>

#include <string_view>

#include "engine/draw/Screen.h"
#include "engine/draw/Target.h"
#include "engine/Report.h"

#if __has_feature(address_sanitizer)
// The graphics driver leaves a few things allocated. The leak checker can only tell that they are the driver's as long
// as its library stays loaded.
extern "C" int dlclose(void*) { return 0; }
#endif

namespace {
constexpr glm::ivec2 kSmallest(720, 540);  // texts can be read, and screens have their shape

struct {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  int number = 0;
  bool offscreen = false;
  int bar = 0;
  Target frame;
  bool drawn = false;         // since it was last shown
  void (*later)() = nullptr;  // draws what nobody has looked at yet
  bool drawUnseen = false;
} device;

bool Fail(const char* what) {
  Report(std::string(what) + ": " + SDL_GetError());
  Device::Close();
  return false;
}
}  // namespace

bool Device::Open(int width, int height, const char* title) {
  // Atlas pages and what a software renderer draws into go back as soon as they are freed. Smaller pictures come and go
  // too often for that.
  mallopt(M_MMAP_THRESHOLD, 8 << 20);
  Close();
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("no display");
  device.offscreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_Rect desk;
  if (!device.offscreen && SDL_GetDisplayUsableBounds(0, &desk) == 0)
    width = std::min(width, desk.w), height = std::min(height, desk.h);
  const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  device.window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!device.window) return Fail("no window");
  SDL_SetWindowMinimumSize(device.window, kSmallest.x, kSmallest.y);
  device.context = SDL_GL_CreateContext(device.window);
  if (!device.context) return Fail("no OpenGL ES 3");
  ++device.number;
  if (!device.offscreen) {
    SDL_GL_SetSwapInterval(1);
    SDL_GL_GetDrawableSize(device.window, &width, &height);
  }
  SetSize(width, height);
  return true;
}

void Device::Close() {
  device.frame = {};
  device.later = nullptr;
  device.drawUnseen = false;
  if (device.context) SDL_GL_DeleteContext(device.context);
  if (device.window) SDL_DestroyWindow(device.window);
  device.context = nullptr;
  device.window = nullptr;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Device::Ready() { return device.context; }
int Device::Number() { return device.number; }
SDL_Window* Device::Window() { return device.window; }

Target& Device::Frame() {
  device.later = nullptr;  // who draws onto it himself wants to see that
  if (device.frame.Width() != Screen::Width() || device.frame.Height() != Screen::Height())
    device.frame = Target(Screen::Width(), Screen::Height());
  return device.frame;
}

void Device::SetSize(int width, int height) {
  const int most = std::max(width * kSmallest.y / kSmallest.x, 1);
  const int shown = device.offscreen ? height : std::min(height, most);  // a picture is as large as was asked
  device.bar = (height - shown) / 2;
  device.drawn = true;
  Screen::SetSize(width, shown);
}
int Device::Bar() { return device.bar; }

bool Device::Present() {
  if (!Ready() || !std::exchange(device.drawn, false)) return false;
  if (!device.offscreen) {
    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(device.window, &w, &h);
    Frame().CopyToWindow(w, h, device.bar);
  }
  SDL_GL_SwapWindow(device.window);
  if (device.offscreen) glFinish();  // nothing waits for a display, and unfinished frames would pile up in memory
  return true;
}
void Device::PresentAgain() { device.drawn = true; }

Picture Device::Capture() {
  if (auto draw = device.later) draw();
  return Ready() ? Frame().Read() : Picture();
}

void Device::Draw(void (*frame)()) {
  device.drawn = true;
  if (Ready() && device.offscreen && !device.drawUnseen) device.later = frame;
  else frame();
}
void Device::DrawUnseen() { device.drawUnseen = true; }
