#pragma once
#include <string>
#include <string_view>

// Pictures and sounds for things that have none of their own. Which one follows from the thing's name and never changes,
// so that a player learns to know it. The build makes them (content/icons/pools, content/sounds).
namespace StandIns {
std::string For(std::string_view name);  // a path below the content folders; empty when nothing may stand for the name
}  // namespace StandIns
