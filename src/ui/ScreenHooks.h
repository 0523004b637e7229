#pragma once
#include <functional>
#include <string>

#include "ui/BaseController.h"

// What the screens ask of things that stand above or beside them. Each sets its own at start-up.
struct ScreenHooks {
  template <class... A>
  using Hook = std::function<void(A...)>;
  inline static Hook<const BaseController&> checkHideTop = [](auto&) {};  // the top bar, for this screen
  inline static Hook<> forgetTopBar = [] {};                              // the stack was emptied
  inline static Hook<> notAvailable = [] {};           // a button of a feature that is not available yet
  inline static Hook<bool> hubTweensIn = [](bool) {};  // how the hub comes in when it shows next
  inline static Hook<const std::string&> toast = [](auto&) {};
  inline static std::function<bool()> showCharge = [] { return true; };
  inline static std::function<Rec<BaseController>()> firstScreen = [] { return nullptr; };
};
