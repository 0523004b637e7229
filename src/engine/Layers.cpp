/*
 * Turns layer names or plain numbers from 0 to 31 into a layer number or a bit mask in which layer
 * n is bit n: "Default,fx" gives 1 + 256 = 257, and an unknown name adds no bit.
 */
#include "engine/Layers.h"

#include "engine/FromText.h"

int Layers::Number(std::string_view name) {
  if (name == "Default") return Default;
  if (name == "UI") return UI;
  if (name == "fx") return fx;
  int number = -1;
  return FromText(name, number) && number >= 0 && number < 32 ? number : -1;
}

uint32_t Layers::Mask(std::string_view names) {
  if (names == "all") return ~0u;
  uint32_t mask = 0;
  while (!names.empty()) {
    const size_t comma = std::min(names.find(','), names.size());
    if (const int layer = Number(names.substr(0, comma)); layer >= 0) mask |= 1u << layer;
    names.remove_prefix(std::min(comma + 1, names.size()));
  }
  return mask;
}
