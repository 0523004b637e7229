#pragma once
#include <any>

#include "ui/BaseController.h"

// Opens a screen by its name, for callers that cannot include its header: it stands in a higher layer, or in another
// feature that may not be there yet. Fields can be set that the screen names in its line of registration by PARAM.
//   ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0).Open();       after a tap: a toast if it isn't there
//   if (!ScreenNamed("SevenDaysController").OpenIfThere()) ShowNextNotice();  nobody tapped: silent
class ScreenNamed {
 public:
  explicit ScreenNamed(std::string name) : controller_(ScreenType::Make(name)), name_(std::move(name)) {}

  template <class T>
  ScreenNamed& With(const char* field, T value) {
    if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) Set(field, static_cast<int64_t>(value));
    else if constexpr (std::is_floating_point_v<T>) Set(field, static_cast<double>(value));
    else if constexpr (std::is_convertible_v<T, std::string>) Set(field, std::string(value));
    else Set(field, std::any(std::move(value)));
    return *this;
  }
  ScreenNamed& AsWindow();

  bool Open();         // false: it isn't there, or refuses; the player was told
  bool OpenIfThere();  // says nothing
  const Rec<BaseController>& Controller() const { return controller_; }  // none: there is no such screen

 private:
  void Set(const char* field, std::any value);
  Rec<BaseController> controller_;
  std::string name_;
};
