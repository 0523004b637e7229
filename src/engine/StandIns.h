#pragma once
#include <string>
#include <string_view>

// Pictures for things that have none of their own. Which one follows from the thing's name and never changes, so that a
// player learns to know it. The build draws them (content/icons/pools).
namespace StandIns {
std::string For(std::string_view name);  // a path below the content folders; empty when nothing may stand for the name
}  // namespace StandIns
