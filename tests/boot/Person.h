#pragma once
#include <functional>
#include <thread>

#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/ui/Label.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/UIRoot.h"

// Somebody in front of the screen: waits until a text shows, and taps where it stands. Whatever lies over it gets the
// tap, as with a real finger.
struct Person {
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

  bool Tap(const std::string& text, int times = 1) {
    if (!Sees(text)) return false;
    const glm::vec2 at = Middle(Find(text)->Object(), Find(text)->GetBox());
    for (; times > 0; --times) TapAt(at);
    return true;
  }
  // Something without a text, by its name in the template: the frontmost one.
  bool TapThing(const std::string& name) {
    Ref<TapArea> found;
    for (auto& tap : UIRoot::Current()->Object().GetAllInChildren<TapArea>())
      if (tap->Object().name == name) found = tap;
    if (found) TapAt(Middle(found->Object(), found->Area()));
    return static_cast<bool>(found);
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

  // The frontmost text that holds these words.
  static Ref<Label> Find(const std::string& text) {
    auto root = UIRoot::Current();
    Ref<Label> found;
    if (root)
      for (auto& label : root->Object().GetAllInChildren<Label>())
        if (label->Text().find(text) != std::string::npos) found = label;
    return found;
  }

  // Where a thing stands on the screen.
  static glm::vec2 Middle(const SceneObject& object, const Box& box) {
    const glm::vec3 at = UIRoot::Current()->Object().ToLocal(object.ToWorld(glm::vec3(box.Center(), 0)));
    return UIRoot::Current()->ToPixel(glm::vec2(at));
  }
};
