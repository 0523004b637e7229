#pragma once
#include "ui/BaseController.h"

// Opens a screen by its name, for tables and for callers that stand below it; all others use Open<…>. Fields can be set
// that the screen names in its line of registration by PARAM. `ivralan --missing` finds misspelt names.
//   ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0).Open();        after a tap: a toast if it isn't there
//   if (!ScreenNamed("SevenDaysController").OpenIfThere()) ShowNextNotice();  nobody tapped: silent
class ScreenNamed {
 public:
  explicit ScreenNamed(std::string name) : name_(std::move(name)) {}

  template <class T>
  ScreenNamed& With(const char* field, T value) {
    if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) fields_.emplace_back(field, static_cast<int64_t>(value));
    else if constexpr (std::is_floating_point_v<T>) fields_.emplace_back(field, static_cast<double>(value));
    else if constexpr (std::is_convertible_v<T, std::string>) fields_.emplace_back(field, std::string(value));
    else fields_.emplace_back(field, std::move(value));
    return *this;
  }
  ScreenNamed& AsWindow() { return window_ = true, *this; }  // as OpenWindow<…> does

  bool Open() const;         // false: it isn't there, or refuses; the player was told
  bool OpenIfThere() const;  // says nothing
  // The controller with its fields, for whoever opens it in another way; or none.
  Rec<BaseController> Make() const;
  Rec<BaseController> MakeAfterTap() const;  // and tells the player if there is none

 private:
  std::string name_;
  std::vector<std::pair<std::string, std::any>> fields_;
  bool window_ = false;
};
