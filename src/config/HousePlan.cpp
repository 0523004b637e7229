/*
 * Holds fixed plans whose rooms cover the floor without overlap; other addresses are clamped, 0 to
 * the first.
 */
#include "config/HousePlan.h"

#include <algorithm>

const HousePlan& HousePlan::Of(int address) {
  static const HousePlan plans[] = {
      {40, 30, {{0, 0, 40, 30}}},
      {60, 40, {{0, 0, 30, 40}, {30, 0, 30, 20}, {30, 20, 30, 20}}},
      {70, 50, {{0, 0, 29, 25}, {29, 0, 41, 25}, {0, 25, 43, 25}, {43, 25, 27, 25}}},
  };
  return plans[std::clamp(address, 1, 3) - 1];
}
