#pragma once
#include <cstdint>
#include <string_view>

// Names of the layers on which objects lie; cameras choose what they draw by them.
namespace Layers {
enum : int { Default = 0, UI = 5, fx = 8 };
int Number(std::string_view name);      // "fx" or "8"; -1 when there is none of that name
uint32_t Mask(std::string_view names);  // "Default,fx"; "all" is every layer
}  // namespace Layers
