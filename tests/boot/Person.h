#pragma once
#include <functional>
#include <optional>
#include <source_location>
#include <thread>

#include "Complain.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/UIRoot.h"
#include "Eyes.h"

// Somebody in front of the screen: waits until he sees a text, and taps where it stands. A tap that nothing takes fails
// the test, as does one on something that never shows. Whatever lies over it gets the tap, as with a real finger.
struct Person {
  using Where = std::source_location;

  // One frame; a program in real time brings its own.
  std::function<void()> frame = [] {
    Loop::Step(1 / 60.);
    std::this_thread::sleep_for(std::chrono::microseconds(300));  // the sockets' answers take real time
  };

  void Wait(double seconds) {
    for (const double end = Clock::Real() + seconds; Clock::Real() < end;) frame();
  }
  template <class Test>
  bool WaitFor(Test test, double seconds = 60) {
    for (const double end = Clock::Real() + seconds; !test();) {
      if (Clock::Real() >= end) return false;
      frame();
    }
    return true;
  }
  bool Sees(const std::string& text, double seconds = 60) {
    return WaitFor([&] { return static_cast<bool>(Find(text)); }, seconds);
  }
  // The frontmost text with these words that can be read now.
  static Ref<Label> Find(const std::string& text) { return Eyes::Find(text); }

  static bool CanTap(const std::string& text) {
    const auto label = Find(text);
    return label && Eyes::WhyNoTap(label->Object(), label->GetBox().Center()).empty();
  }
  bool Tap(const std::string& text, int times = 1, Where where = Where::current()) {
    return Tap(text, times, where, [&]() -> std::optional<Target> {
      if (auto label = Find(text)) return Target{&label->Object(), label->GetBox()};
      return {};
    });
  }
  // Something without a text, by its name in the template: the frontmost one.
  bool TapThing(const std::string& name, Where where = Where::current()) {
    return Tap(name, 1, where, [&]() -> std::optional<Target> {
      std::optional<Target> found;
      for (auto& tap : UIRoot::Current()->Object().GetAllInChildren<TapArea>())
        if (tap->Object().name == name) found = {&tap->Object(), tap->Area()};
      return found;
    });
  }
  void TapAt(glm::vec2 pixel) {
    Input::Down(0, pixel);
    Input::Up(0, pixel);
    Wait(0.1);
  }
  void Drag(glm::vec2 from, glm::vec2 to) {
    constexpr int kSteps = 12;
    Input::Down(0, from);
    frame();
    for (int i = 1; i <= kSteps; ++i) {
      Input::Move(0, from + (to - from) * (static_cast<float>(i) / kSteps));
      frame();
    }
    Wait(0.5);  // what he holds has arrived
    Input::Up(0, to);
    Wait(0.3);
  }
  void Type(const std::string& text) {
    Input::Type(text);
    Wait(0.1);
  }

  // Where a thing stands on the screen.
  static glm::vec2 Middle(const SceneObject& object, const Box& box) {
    return UIRoot::Current()->ToPixel(Eyes::OnCanvas(object, box.Center()));
  }

 private:
  struct Target {
    SceneObject* object;
    Box box;
  };
  template <class Look>
  bool Tap(const std::string& what, int times, const Where& where, Look look) {
    std::optional<Target> target;
    std::string why;
    const auto taken = [&] {
      target = look();
      if (target) why = Eyes::WhyNoTap(*target->object, target->box.Center());
      return target && why.empty();
    };
    if (!WaitFor(taken, 20)) {
      complain(where.file_name(), static_cast<int>(where.line()),
               "no tap on " + what + ": " + (target ? why : Eyes::WhyNot(what)));
      return false;
    }
    const glm::vec2 at = Middle(*target->object, target->box);
    for (; times > 0; --times) TapAt(at);
    return true;
  }
};
