/*
 * Feeds seeded random input into the running program for a fixed number of frames. Each frame
 * rolls for two fingers, keys, text, scrolling and screen changes, then advances the loop by one
 * step. All chance comes from one generator, so adding, removing or reordering a roll changes
 * everything that follows for a given seed.
 */
#include <random>

#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Texts.h"
#include "program/Pictures.h"
#include "ui/UIManager.h"

// Somebody who taps, drags and types anywhere, opens any screen and goes back: crashes show under the checkers.
//   SEED=7 build/checked/ivralan --picture monkey --size 480x270 --shot /tmp/monkey.png
namespace {
class Monkey {
 public:
  explicit Monkey(unsigned seed) : dice_(seed) {}

  void Play(int frames) {
    while (frames-- > 0) {
      for (int64_t finger : {0, 1}) Touch(finger, fingerDown_[finger]);
      // Below excludes its bound, so the + 1 lets Cut itself be drawn.
      if (OneIn(20)) Input::Press(static_cast<Input::Key>(Below(static_cast<int>(Input::Key::Cut) + 1)));
      if (OneIn(20)) Input::Type("糖a");
      if (OneIn(30)) Input::Scroll(OneIn(2) ? 1.f : -1.f);
      if (OneIn(200)) UIManager::NextMoudle(AnyScreen());
      if (OneIn(200)) UIManager::BackUIMainGameView();
      // The roll is made only while some controller is on top, as && stops early.
      if (auto top = UIManager::getCurrUIController(); top && OneIn(200)) UIManager::BackMoudle(top);
      Loop::Step(1 / 60.);
    }
  }

 private:
  // n must be above zero, because it is the divisor.
  int Below(int n) { return static_cast<int>(dice_() % static_cast<unsigned>(n)); }
  bool OneIn(int n) { return Below(n) == 0; }
  void Touch(int64_t finger, bool& down) {
    const glm::vec2 at(Below(Screen::Width()), Below(Screen::Height()));
    // Only a finger that is down moves, so events keep the order down, move, up.
    if (down && OneIn(3)) Input::Move(finger, at);
    if (!OneIn(6)) return;
    down ? Input::Up(finger, at) : Input::Down(finger, at);
    down = !down;
  }
  Rec<BaseController> AnyScreen() {
    const auto all = ScreenType::All();
    const ScreenType& screen = *all[static_cast<size_t>(Below(static_cast<int>(all.size())))];
    std::printf("opens %s\n", screen.name.c_str());
    return screen.make();
  }
  std::minstd_rand dice_;
  bool fingerDown_[2] = {false, false};
};
}  // namespace

PICTURE(monkey, "level60") {
  const char* seed = std::getenv("SEED");
  Device::DrawUnseen();
  // Without SEED the seed is 1. 3000 steps of 1/60 second make 50 seconds of program time.
  Monkey(seed ? Texts::ToInt(seed) : 1).Play(3000);
}
