#pragma once
#include <algorithm>
#include <vector>

#include "engine/Random.h"

namespace RandomHepler {
// So many different numbers from 1 to max - 1, in random order; all of them when there are not more.
inline std::vector<int> getNoRepeateNumList(int count, int max) {
  std::vector<int> numbers;
  for (int n = 1; n < max; ++n) numbers.push_back(n);
  count = std::clamp(count, 0, static_cast<int>(numbers.size()));
  for (int i = 0; i < count; ++i)
    std::swap(numbers[static_cast<size_t>(i)],
              numbers[static_cast<size_t>(Random::Int(i, static_cast<int>(numbers.size())))]);
  numbers.resize(static_cast<size_t>(count));
  return numbers;
}
}  // namespace RandomHepler
