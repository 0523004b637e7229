#pragma once
#include <span>
#include <string>

// Packing that is quick to undo, for what the build prepares.
namespace Lz4 {
std::string Pack(std::span<const char> bytes);
bool Unpack(std::string_view packed, std::span<char> bytes);  // into just so many; false when they are damaged
}  // namespace Lz4
