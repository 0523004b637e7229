#pragma once
#include "ui/BaseController.h"

// Opens a screen, also of another feature, by its type. What is set on it comes before it opens; whether it is a window
// says its line of registration.
//   Open<EmailController>();
//   Open<SingleRoleInfoController>([&](auto& card) { card.roleType = SingleRoleType::OTHER, card.rIds = team; });
// The few that are a full screen in one place and a window in another are opened as a window by OpenWindow<…>.
// The wait mask covers everything until it shows, and a second tap opens no second one, also when both answers come late.
// They return the screen, or none if it refuses; it has told the player then. In a class with an Open of its own: ::Open.
bool OpenScreen(const Rec<BaseController>& screen, bool window);

namespace detail {
template <class C, class Set>
Rec<C> OpenSet(const Set& set, bool window) {
  Rec<C> screen = New<C>();
  set(*screen);
  return OpenScreen(screen, window) ? screen : nullptr;
}
inline constexpr auto kAsItIs = [](auto&) {};
}  // namespace detail

template <class C, class Set = decltype(detail::kAsItIs)>
Rec<C> Open(const Set& set = detail::kAsItIs) {
  return detail::OpenSet<C>(set, false);
}
template <class C, class Set = decltype(detail::kAsItIs)>
Rec<C> OpenWindow(const Set& set = detail::kAsItIs) {
  return detail::OpenSet<C>(set, true);
}
