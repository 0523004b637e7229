#pragma once
#include <string>

// What the buttons of a thing in the bag are called, by their code in the table of items.
namespace PropsActions {
constexpr const char *kUse = "USE", *kSell = "SELL", *kCombine = "COMBINE";
std::string CaptionOf(const std::string& code);  // empty: no button
}  // namespace PropsActions
